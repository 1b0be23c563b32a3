/** The certification of an organisation. Nobody reads the papers here: after a short while they earn their grade. */
import * as certificationApi from '../../src/api/uac/certification.ts'
import { timeOf } from '../lists.ts'
import { pick } from '../records.ts'
import { Refusal } from '../router.ts'
import type { State } from '../state.ts'
import { hasOpenedFaceCheck } from './account.ts'
import { CERTIFICATION_PAGE } from './catalog.ts'
import type { Certification, MemberContext, MemberRouter } from './companies.ts'
import { demandMenu } from './rights.ts'

const { AttachmentType, IDENTITY_SETS, UNDER_REVIEW } = certificationApi

export const REVIEW_MS = 30_000

const LEGAL_FIELDS = ['legalName', 'legalIdentityNo', 'legalIdentify'] as const
const TYPE_NAMES = { 1: '民营企业（未上市）', 2: '国企、央企、上市企业' }
const STATUSES = {
  reviewing: [UNDER_REVIEW, '认证审核中'],
  approved: [1, '审核通过'],
  cancelled: [3, '已取消'],
} as const

export const auditStatusOf = ({ status }: Certification) => STATUSES[status][0]

function gradeOf({ attachments, legalIdentify }: Certification): [grade: number, letters: string] {
  const types = attachments.map(({ attachmentType }) => attachmentType)
  if (!legalIdentify && !types.includes(AttachmentType.sealedLetter)) return [10, 'B']
  const supplements = types.filter(type => type >= AttachmentType.firstSupplement).length
  if (supplements >= 6) return [60, 'AAA']
  if (supplements >= 3) return [50, 'AA']
  return supplements ? [40, 'A'] : [30, 'BBB']
}

/** Ends the reviews whose time has come. A grade once earned stays. */
export function finishReviews({ uac, now }: State) {
  for (const company of uac.companies) {
    const { certification } = company
    if (certification?.status !== 'reviewing' || now() < certification.reviewedAt) continue
    certification.status = 'approved'
    certification.version++
    const [groupGrade, groupGradeDesc] = gradeOf(certification)
    if (groupGrade > company.groupGrade) Object.assign(company, { groupGrade, groupGradeDesc })
  }
}

function demandBasicPapers(attachments: certificationApi.GroupAttachment[]) {
  const has = (type: number) => attachments.some(({ attachmentType }) => attachmentType === type)
  if (!has(AttachmentType.licence) || !Object.values(IDENTITY_SETS).some(set => set.every(has)))
    throw new Refusal('请上传营业执照和法人证件')
}

/** A submission holds all papers. Only the page of the two letters sends them alone: they join those on record. */
function withPapersOnRecord(record: Certification | null, sent: certificationApi.GroupAttachment[] = []) {
  const letters: number[] = [AttachmentType.legalLetter, AttachmentType.sealedLetter]
  const isLetter = ({ attachmentType }: certificationApi.GroupAttachment) => letters.includes(attachmentType)
  if (!record || !sent.length || !sent.every(isLetter)) return sent
  return [...record.attachments.filter(group => !isLetter(group)), ...sent]
}

/** The legal person as the record will hold him: one who has passed earlier stays. */
function demandLegalPerson(context: MemberContext, sent: certificationApi.LegalData) {
  const known = pick<certificationApi.LegalData, (typeof LEGAL_FIELDS)[number]>(
    context.company.certification ?? {},
    LEGAL_FIELDS,
  )
  if (!sent.legalIdentify || LEGAL_FIELDS.every(field => sent[field] === known[field])) return known
  if (!hasOpenedFaceCheck(context, { name: sent.legalName ?? '', idCard: sent.legalIdentityNo ?? '' }))
    throw new Refusal('法人未通过人脸认证')
  return pick(sent, LEGAL_FIELDS)
}

export function serveCertification(member: MemberRouter) {
  const { serve } = member.within(context => {
    demandMenu(context, CERTIFICATION_PAGE)
    return context
  })

  serve(certificationApi.load, ({ company: { certification, groupGrade } }) => {
    if (!certification) return null
    const { status, identifyType, submittedAt, reviewedAt } = certification
    return {
      ...pick(certification, [...LEGAL_FIELDS, 'identifyType', 'version']),
      auditStatus: auditStatusOf(certification),
      auditStatusDesc: STATUSES[status][1],
      identifyTypeDesc: TYPE_NAMES[identifyType],
      auditApplyTime: timeOf(submittedAt),
      auditTime: status === 'approved' ? timeOf(reviewedAt) : null,
      groupAttachmentVOS: certification.attachments,
      groupGrade,
    }
  })

  serve(certificationApi.submit, (context, request) => {
    const { company, now } = context
    const identifyType = request.identifyType || company.certification?.identifyType
    if (company.certification?.status === 'reviewing') throw new Refusal('认证正在审核中，请勿重复提交')
    if (identifyType !== 1 && identifyType !== 2) throw new Refusal('请选择企业类型')
    const attachments = withPapersOnRecord(company.certification, request.groupAttachmentDTOS)
      .filter(({ baseAttachmentVOList }) => baseAttachmentVOList.some(({ url }) => url))
      .map(({ attachmentType, baseAttachmentVOList }) => ({
        attachmentType,
        baseAttachmentVOList: baseAttachmentVOList.map(file => ({
          ...pick(file, ['url', 'name', 'fileType', 'fileSize', 'attachmentSource']),
          createdTime: file.createdTime ?? timeOf(now),
        })),
      }))
    demandBasicPapers(attachments)
    company.certification = {
      ...demandLegalPerson(context, request),
      status: 'reviewing',
      identifyType,
      attachments,
      submittedAt: now,
      reviewedAt: now + REVIEW_MS,
      version: (company.certification?.version ?? 0) + 1,
    }
    return null
  })

  serve(certificationApi.cancel, ({ company: { certification } }, { version }) => {
    if (certification?.status !== 'reviewing' || certification.version !== version)
      throw new Refusal('审核状态已变化，请刷新后重试')
    certification.status = 'cancelled'
    certification.version++
    return null
  })
}
