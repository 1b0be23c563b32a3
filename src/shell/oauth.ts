import { getSimulated } from './answers'
import { PlatformRefusal } from './refusal'

export interface WechatUser {
  openId: string
  nickName: string
  avatarUrl: string
}

/** A refusal's `code` is what the user reads. */
export async function loginWithWechat(): Promise<WechatUser> {
  const user = await getSimulated('wechat')
  if (!user)
    throw new PlatformRefusal('login:fail', user === null ? '已取消微信登录' : '当前设备不支持微信登录')
  return user
}
