/** The certification of an organisation, which gives it a grade. */
import { get, post } from '../endpoint'

export const UNDER_REVIEW = 0

/** 1 a private company that is not listed; 2 a state-owned or listed one. */
export type IdentifyType = 1 | 2

export const AttachmentType = {
  licence: 10,
  idCardFront: 20,
  idCardBack: 30,
  passportFirst: 40,
  passportVisa: 50,
  passportLast: 60,
  permitFront: 70,
  permitBack: 80,
  legalLetter: 90,
  sealedLetter: 100,
  /** The six kinds of supplement follow in tens. */
  firstSupplement: 110,
} as const

/** Each document of the legal person, with the pictures that make it whole. */
export const IDENTITY_SETS = {
  idcard: [AttachmentType.idCardFront, AttachmentType.idCardBack],
  passport: [AttachmentType.passportFirst, AttachmentType.passportVisa, AttachmentType.passportLast],
  HkIdcard: [AttachmentType.permitFront, AttachmentType.permitBack],
}

export interface ApproveFile {
  url: string
  name?: string
  /** 1 is a picture. */
  fileType?: number
  fileSize?: number
  size?: number
  attachmentSource?: number
  /** Its slot held stored files, and the user has changed it. */
  isChange?: boolean
  /** Only of files that the gateway has stored. */
  createdTime?: string
}

export interface GroupAttachment {
  attachmentType: number
  baseAttachmentVOList: ApproveFile[]
}

export interface LegalData {
  legalName?: string | null
  legalIdentityNo?: string | null
  /** The legal person has passed the face check. */
  legalIdentify?: boolean | null
}

export interface GroupIdentifyDetail extends LegalData {
  auditStatus: number | null
  auditStatusDesc: string
  identifyType: IdentifyType | null
  identifyTypeDesc: string
  auditApplyTime: string | null
  auditTime: string | null
  groupAttachmentVOS: GroupAttachment[]
  groupGrade?: number | null
  version: number | null
}

export interface GroupIdentifyRequest extends LegalData {
  groupAttachmentDTOS: GroupAttachment[]
  identifyType: IdentifyType | ''
}

/** Null when the organisation has never submitted. */
export const load = get<[], GroupIdentifyDetail | null>('/uac/group/groupIdentifyDetail')

export const submit = post<[GroupIdentifyRequest], null>('/uac/group/groupIdentify')

export const cancel = post<[{ version: number | null }], null>('/uac/group/cancelIdentify')
