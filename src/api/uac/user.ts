import { get, post, postQuery, postRead } from '../endpoint'
import type { Id } from '../envelope'

export interface UserProfile {
  userId: string
  nickName: string
  faceUrl: string
  mobileNo: string
  isShowMobile: boolean
  isIdentification: boolean
  groupId: string
  groupName: string
  groupPosition: string
  /** 10 to 60; 0 when the organisation is not certified. */
  groupGrade: number
  groupGradeDesc: string
  isGroupIdentification: boolean
  hasApplyJoinGroup: boolean
  /** Keys of `user_tag`, joined by "、"; `tag` holds their names. */
  tags: string
  tag: string
  goodsCategory: string
  goodsCategoryDesc: string
  selfSignature: string
  addressProvince: string
  addressProvinceId: Id
  addressCity: string
  addressCityId: Id
  /** 0: anybody may add the user as a friend; 1: the user decides. */
  allowType: number
  isSpecialGuest: boolean
  isOverThreeDay: boolean
  isCompleteInfo: boolean | null
  createdTime: string
}

export interface LoginAuthDto {
  loginName: string
  nickName: string
  mobileNo: string
  userId: string
  isIdentification: boolean
  /** The user's organisation; empty when there is none. */
  groupId: string
  /** The customer-service account. */
  serviceUserId: string
  isFinishBootstrap: boolean
}

export interface MenuNode {
  /** A page route. */
  url: string
  name?: string
  subMenu?: MenuNode[]
}

export interface LoginAfterRecord {
  loginAuthDto: LoginAuthDto
  menuList: MenuNode[]
  authCodeSet: string[]
}

export const loadProfile = get<[userId: Id], UserProfile>('/uac/getUserInfoByUserId/:userId')

export const loginAfter = post<[], LoginAfterRecord>('/uac/user/loginAfter/1', {
  isQuiet: true,
  timeoutMs: 15_000,
})

export const saveLocation = post<
  [
    {
      appVersion: string
      codeVersion: string
      latitude: number
      longitude: number
      os: string
    },
  ],
  null
>('/uac/user/saveUserLocation')

/** Whether the number is known, and whether a new user needs an invite code. */
export const checkMobile = get<[mobile: string], { isInviteCheck: boolean; isRegistered: boolean }>(
  '/uac/noAuth/mobileRegisterCheck/:mobile',
)

/** The code is good together with the header `deviceId` that it was asked for with. */
export const sendCode = postQuery<[{ mobile: string }], null>('/uac/auth/code/sms')

export interface TokenRecord {
  access_token: string
  refresh_token: string
  userId: string
  /** Signs the user in to messages and calls. */
  userSig: string
}

export type Grant =
  | { grant_type: 'sms_code'; mobile: string; smsCode: string; invite_code?: string }
  | { grant_type: 'wx_openid'; openId: string }

export const requestTokens = postQuery<[Grant], TokenRecord>('/uac/oauth/token', { timeoutMs: 30_000 })

/** The client sends it by itself, when a request has met an expired login. */
export const renewTokens = get<[{ refreshToken: string; accessToken: string }], { result: TokenRecord }>(
  '/uac/auth/user/refreshToken',
  { isWrite: true },
)

export const bindWechat = get<[openId: string], null>('/uac/wechat/bindOpenId/:openId', { isWrite: true })

export interface BootstrapRequest {
  faceUrl: string
  nickName: string
  userTags: (string | number)[]
  goodsCategoryList: (string | number)[]
  allowType: number
  type: number
  addressProvince: null
  addressProvinceId: null
  addressCity: null
  addressCityId: null
  groupPosition: null
  mobileNo: null
  selfSignature: null
}

export const finishBootstrap = post<[BootstrapRequest], null>('/uac/finishBootstrap')

export const loadRecommended = postRead<[{ goodsCategoryList: string[] }], UserProfile[]>(
  '/uac/queryRecommendUser',
)

/** A constant of the gateway, such as the address of the default portrait. */
export const loadConstant = get<[{ key: string }], string>('/uac/simple/noAuth/getConsInCacheNoAuth')
