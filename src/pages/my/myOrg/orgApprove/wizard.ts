/**
 * The certification wizard: its pages, what they hand each other through the storage, and what each one submits.
 * The storage holds an identity number and the addresses of documents, so it is emptied as soon as it can be.
 */
import {
  AttachmentType,
  IDENTITY_SETS,
  UNDER_REVIEW,
  type ApproveFile,
  type GroupAttachment,
  type GroupIdentifyDetail,
  type GroupIdentifyRequest,
  type IdentifyType,
  type LegalData,
} from '@/api/uac/certification'
import { IMAGE } from '@/components/pictures/mediaItems'
import { delItem, getItem, setItem } from '@/shell/storage'

export const wizardPages = {
  status: '/pages/my/myOrg/orgApprove/startApprove',
  type: '/pages/my/myOrg/orgApprove/submitApprove',
  basicData: '/pages/my/myOrg/orgApprove/basicData',
  legalPerson: '/pages/my/myOrg/orgApprove/scanFace',
  supplements: '/pages/my/myOrg/orgApprove/replenishData',
} as const

const BASIC_GRADE = 10
const TOP_GRADE = 60

/** What an organisation can still do for its grade; `undefined` at the top. */
export function nextStepOf({
  groupGrade,
  groupGradeDesc,
}: {
  groupGrade: number | null
  groupGradeDesc: string | null
}) {
  const grade = Number(groupGrade)
  if (grade >= TOP_GRADE || groupGradeDesc === 'AAA') return undefined
  if (grade > BASIC_GRADE) return { open: '“补充资料”', button: '继续认证', page: wizardPages.supplements }
  if (grade === BASIC_GRADE)
    return { open: '“实名认证”“补充资料”', button: '继续认证', page: wizardPages.legalPerson }
  return {
    open: '“基本信息”“实名认证”“补充资料”',
    button: grade ? '继续认证' : '开始认证',
    page: wizardPages.type,
  }
}

// The storage

interface Stored {
  identifyType: IdentifyType
  legalData: LegalData
  /** The licence and the legal person's document, the sealed letter, and the supplements. */
  groupAttachmentVOS1: GroupAttachment[]
  groupAttachmentVOS2: GroupAttachment[]
  groupAttachmentVOS3: GroupAttachment[]
  /** The two letters of the older page; no step reads them. */
  groupAttachmentDTOS: GroupAttachment[]
}

const KEYS = [
  'identifyType',
  'legalData',
  'groupAttachmentVOS1',
  'groupAttachmentVOS2',
  'groupAttachmentVOS3',
  'groupAttachmentDTOS',
]

export const keep = <Key extends keyof Stored>(key: Key, value: Stored[Key]) => setItem(key, value)

export const recall = <Key extends keyof Stored>(key: Key) => getItem<Stored[Key]>(key) || undefined

export const forget = () => KEYS.forEach(key => delItem(key))

/** An earlier submission is where the steps go on from. One under review can't be continued. */
export function startFrom(record: GroupIdentifyDetail | null) {
  forget()
  if (!record || record.auditStatus === UNDER_REVIEW) return
  const { identifyType, legalName, legalIdentityNo, legalIdentify } = record
  const between = (first: number, last: number) =>
    record.groupAttachmentVOS.filter(({ attachmentType: type }) => type >= first && type <= last)
  if (identifyType) keep('identifyType', identifyType)
  keep('legalData', { legalName, legalIdentityNo, legalIdentify })
  keep('groupAttachmentVOS1', between(0, AttachmentType.permitBack))
  keep('groupAttachmentVOS2', between(AttachmentType.sealedLetter, AttachmentType.sealedLetter))
  keep('groupAttachmentVOS3', between(AttachmentType.firstSupplement, Infinity))
}

// Slots of one picture

/** The picture of each category, by its `attachmentType`. */
export type Slots = Record<number, ApproveFile | undefined>

export const toSlots = (groups: GroupAttachment[] = []): Slots =>
  Object.fromEntries(groups.map(group => [group.attachmentType, group.baseAttachmentVOList[0]]))

/** The groups of these categories; none unless every one has its picture. */
export function wholeSet(slots: Slots, types: readonly number[]): GroupAttachment[] {
  if (!types.every(type => slots[type]?.fileType)) return []
  return types.map(attachmentType => ({ attachmentType, baseAttachmentVOList: [slots[attachmentType]!] }))
}

/** The licence, then every whole document of the legal person; none without a licence and one such document. */
export function basicGroups(slots: Slots) {
  const licence = wholeSet(slots, [AttachmentType.licence])
  const documents = Object.values(IDENTITY_SETS).flatMap(types => wholeSet(slots, types))
  return licence.length && documents.length ? [...licence, ...documents] : []
}

export const INCOMPLETE = '请上传完整相关证件'

// Slots of several pictures

export interface Supplement {
  attachmentType: number
  /** Stored files, and pictures that are still on the phone: their `url` is their path. */
  files: ApproveFile[]
  isChanged: boolean
}

export const recallSupplement = (attachmentType: number): Supplement => ({
  attachmentType,
  files:
    recall('groupAttachmentVOS3')?.find(group => group.attachmentType === attachmentType)
      ?.baseAttachmentVOList ?? [],
  isChanged: false,
})

type Upload = (path: string) => Promise<{ url: string }>

/** The slots that hold files, one after another; the new pictures of a slot go up side by side. */
export async function uploadSupplements(supplements: Supplement[], upload: Upload) {
  const groups: GroupAttachment[] = []
  for (const { attachmentType, files, isChanged } of supplements) {
    const records = files.map(
      async ({ createdTime, attachmentSource, fileSize, fileType, size, name, url }) =>
        createdTime
          ? { isChange: isChanged, attachmentSource, fileSize, fileType, name, url }
          : {
              isChange: false,
              attachmentSource: 1,
              fileSize: size,
              fileType: IMAGE,
              name,
              url: (await upload(url)).url,
            },
    )
    if (files.length) groups.push({ attachmentType, baseAttachmentVOList: await Promise.all(records) })
  }
  return groups
}

// What each step submits

export const firstStepRequest = (groupAttachmentDTOS: GroupAttachment[]): GroupIdentifyRequest => ({
  groupAttachmentDTOS,
  identifyType: recall('identifyType') ?? '',
})

/** `letter` is empty when the face check was chosen. One that has passed is sent either way. */
export function secondStepRequest(letter: GroupAttachment[]): GroupIdentifyRequest {
  const legal = recall('legalData')
  return {
    ...firstStepRequest([...(recall('groupAttachmentVOS1') ?? []), ...letter]),
    ...(legal?.legalIdentify && legal),
  }
}

/** The storage is read before the uploads: the user may leave the wizard meanwhile, which empties it. */
export async function thirdStepRequest(
  supplements: Supplement[],
  upload: Upload,
): Promise<GroupIdentifyRequest> {
  const earlier = [
    ...(recall('groupAttachmentVOS1') ?? []),
    ...(recall('groupAttachmentVOS2') ?? []).slice(0, 1),
  ]
  const request = { ...firstStepRequest(earlier), ...recall('legalData') }
  return { ...request, groupAttachmentDTOS: [...(await uploadSupplements(supplements, upload)), ...earlier] }
}
