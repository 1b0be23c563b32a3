import { ajax, gatewayPath, httpGet, httpPost, type RequestOptions, type TokenRecord } from '../http'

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
  addressProvinceId: string
  addressCity: string
  addressCityId: string
  /** 0: anybody may add the user as a friend; 1: the user decides. */
  allowType: number
  isSpecialGuest: boolean
  isOverThreeDay: boolean
  isCompleteInfo: boolean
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

export const loadProfile = (userId: string | number) =>
  httpGet<UserProfile>(gatewayPath`/uac/getUserInfoByUserId/${userId}`)

export const loginAfter = () => httpPost<LoginAfterRecord>('/uac/user/loginAfter/1')

export const saveLocation = (place: {
  appVersion: string
  codeVersion: string
  latitude: number
  longitude: number
  os: string
}) => httpPost('/uac/user/saveUserLocation', place)

/** Whether the number is known, and whether a new user needs an invite code. */
export const checkMobile = (mobile: string) =>
  httpGet<{ isInviteCheck: boolean; isRegistered: boolean }>(
    gatewayPath`/uac/noAuth/mobileRegisterCheck/${mobile}`,
  )

/** The code is good together with the device id that it was asked for with. */
export const sendCode = (mobile: string, deviceId: number) =>
  ajax('/uac/auth/code/sms', {}, { params: { mobile }, headers: { deviceId } })

export type Grant =
  | { grant_type: 'sms_code'; mobile: string; smsCode: string; invite_code?: string }
  | { grant_type: 'wx_openid'; openId: string }

export const requestTokens = (grant: Grant, headers: RequestOptions['headers']) =>
  ajax<TokenRecord>('/uac/oauth/token', {}, { params: grant, headers })

export const bindWechat = (openId: string) => httpGet(gatewayPath`/uac/wechat/bindOpenId/${openId}`)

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

export const finishBootstrap = (profile: BootstrapRequest) => httpPost('/uac/finishBootstrap', profile)

export const loadRecommended = (goodsCategoryList: string[]) =>
  httpPost<(UserProfile & { id: string })[]>('/uac/queryRecommendUser', { goodsCategoryList })

/** A constant of the gateway, such as the address of the default portrait. */
export const loadConstant = (key: string) =>
  httpGet<string>('/uac/simple/noAuth/getConsInCacheNoAuth', { key })
