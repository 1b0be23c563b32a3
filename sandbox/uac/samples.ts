/** The sample organisations: who founded them, who works there, and what waits for a decision. */
import { AttachmentType, IDENTITY_SETS } from '../../src/api/uac/certification.ts'
import { DAY_MS } from '../durations.ts'
import { timeOf } from '../lists.ts'
import { companies, people, type Company } from '../people.ts'
import { apply, createCompany, giveRole, type Certification } from './companies.ts'

const FOUNDED_AT = Date.parse('2024-03-18T10:20:00')

/** The first sample person of each organisation has founded it; the others hold these roles. */
const staff: Record<string, string> = {
  20002: '销售员',
  20003: '采购员',
  20004: '财务',
  20006: '销售员',
  20008: '销售员',
  20015: '普通成员',
}

const introductions: Record<string, string> = {
  601: '主营巴西、阿根廷、乌拉圭冻牛肉，洋山港现货常年不断，可接整柜期货。',
  602: '天津港一级进口商，牛羊肉整柜期货、清关与仓储一站办理。',
  603: '为华南火锅、烤肉连锁供应冻品食材，广深两地冷库当日配送。',
  604: '锡林郭勒草饲牛羊，清真屠宰分割，自有五千吨冷库。',
  606: '川渝火锅食材批发，主营肥牛、毛肚与牛腩。',
}

/** A made-up number that passes the checks of form. */
export const sampleIdCard = (userId: string) => `3101011980010${userId}`

const pictures: Record<number, string> = {
  [AttachmentType.licence]: 'sale',
  [AttachmentType.idCardFront]: 'idCardHeader',
  [AttachmentType.idCardBack]: 'idCardFoot',
}

/** The papers that have earned the grade. */
function certify(grade: number, creator: { userId: string; nickName: string }, at: number): Certification {
  const supplements = { 40: 1, 50: 3, 60: 6 }[grade] ?? 0
  const types = [
    AttachmentType.licence,
    ...IDENTITY_SETS.idcard,
    ...Array.from({ length: supplements }, (_, slot) => AttachmentType.firstSupplement + 10 * slot),
  ]
  const attachments = types.map(attachmentType => {
    const name = `${pictures[attachmentType] ?? 'company'}.png`
    const file = {
      name,
      url: `/static/icon/user/${name}`,
      fileType: 1,
      fileSize: 24_000,
      attachmentSource: 1,
    }
    return { attachmentType, baseAttachmentVOList: [{ ...file, createdTime: timeOf(at) }] }
  })
  return {
    status: 'approved',
    identifyType: 1,
    attachments,
    ...(grade > 10 && {
      legalName: creator.nickName,
      legalIdentityNo: sampleIdCard(creator.userId),
      legalIdentify: true,
    }),
    submittedAt: at,
    reviewedAt: at + 2 * DAY_MS,
    version: 2,
  }
}

function createSample(sample: Company, place: number, now: number) {
  const { groupId, groupGrade } = sample
  const [creator, ...others] = people.filter(person => person.groupId === groupId)
  const foundedAt = FOUNDED_AT + place * 23 * DAY_MS
  const company = createCompany(sample, creator!.userId, foundedAt)
  company.groupFaceUrl = `/oss/portraits/companies/${groupId}`
  company.memo = introductions[groupId] ?? null
  for (const { userId } of others)
    giveRole(
      company,
      userId,
      company.roles.find(({ roleName }) => roleName === staff[userId]),
    )
  if (groupGrade) company.certification = certify(groupGrade, creator!, foundedAt)
  if (groupId === '601') apply(company, 'join', '20014', now - DAY_MS)
  if (groupId === '602') apply(company, 'quit', '20015', now - 2 * DAY_MS)
  if (groupId === '606')
    company.certification = { ...certify(30, creator!, now - DAY_MS), status: 'reviewing' }
  return company
}

export const createSampleCompanies = (now: number) =>
  companies.map((sample, place) => createSample(sample, place, now))
