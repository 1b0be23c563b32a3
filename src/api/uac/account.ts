/** The user's own account: profile, phone number, real name, and closing it. */
import { get, post, postQuery } from '../endpoint'
import type { Id } from '../envelope'

export interface BasicFields {
  nickName?: string
  faceUrl?: string
  groupPosition?: string
  selfSignature?: string
  isShowMobile?: boolean
  addressProvince?: string
  addressProvinceId?: Id
  addressCity?: string
  addressCityId?: Id
  allowType?: number
}

export const ProfilePart = { basics: 1, identities: 2, products: 3 } as const

/** Changes only what it carries. The lists are the whole new sets of dictionary keys. */
export type ModifyUserInfoRequest =
  | ({ type: typeof ProfilePart.basics } & BasicFields)
  | { type: typeof ProfilePart.identities; userTags: number[] }
  | { type: typeof ProfilePart.products; goodsCategoryList: number[] }

export const modify = post<[ModifyUserInfoRequest], null>('/uac/modifyUserInfo')

/** Good together with the header `deviceId` that the code was asked for with. */
export interface SmsProof {
  mobile: string
  smsCode: string
}

export const changeMobile = postQuery<[SmsProof], null>('/uac/changeMobile')

/** The proof travels in the query: `close.withQuery(proof, headers)(body)`. */
export const close = post<[{ cancelReason: string }], null>('/uac/cancelUser')

export interface Identity {
  name: string
  idCard: string
}

/** The token starts the face check on the phone. */
export const openFaceCheck = post<[Identity], { bizToken: string }>('/uac/tencent/detectAuth')

export const confirmIdentity = post<[Identity], null>('/uac/detectAuthByTencent')

export const loadIdentity = get<[], Identity>('/uac/getFaceDetectAuth')
