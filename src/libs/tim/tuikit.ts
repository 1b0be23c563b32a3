/** Signs the user in to messages and calls. */
import getConfig, { environmentKey } from '@/config'
import { LoginStatus, timKit, type TimSdkEvent } from '@/plugins/im'
import { TrtCall } from '@/plugins/calling'
import { emit } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { getSystemInfo } from '@/shell/phone'
import { useUserInfo } from '@/store/modules/userInfo'
import { startCallRouter } from './callRouter'

export { timKit }

const LOGIN_FAILED = '即时通讯登录超时,请重新登录'

/** The environment for which the service was started. */
let startedFor = ''
let start: Promise<unknown> | undefined

/** Starts the messaging service; a login waits for it, and starts it when nobody has. `onReady` runs whenever it is ready for one. */
export function initTim(onReady?: () => void) {
  start = startService(onReady)
  return start
}

async function startService(onReady?: () => void) {
  if (startedFor !== environmentKey) await timKit.unInitSDK()
  await timKit.initSDK({ sdkAppID: getConfig().SDKAPPID, logLevel: 3 }, ({ type }) => {
    startedFor = environmentKey
    const isWaiting = timKit.getLoginStatus().loginStatus === LoginStatus.loggedOut
    if (type === 'loginTxIm' || (type === 'onConnectSuccess' && isWaiting)) onReady?.()
    onServiceEvent(type)
  })
}

async function onServiceEvent(type: TimSdkEvent['type']) {
  if (type === 'onUserSigExpired') showToast(LOGIN_FAILED)
  if (type !== 'onKickedOffline') return
  await timKit.logout()
  await useUserInfo().logOut()
}

async function loginToMessages(userId: string, userSig: string) {
  await (start ?? initTim())
  const { SDKAPPID, PUSH_IOS, PUSH_ANDROID, EXPIRETIME } = getConfig()
  const { code } = await timKit.login({
    sdkAppID: SDKAPPID,
    userId,
    userSig,
    expireTime: EXPIRETIME,
    filePath: '_doc',
  })
  if (getSystemInfo().platform === 'ios') void timKit.setAPNS({ businessId: PUSH_IOS })
  else void timKit.setOfflinePushConfig({ businessId: PUSH_ANDROID, token: '' })
  if (code === 0) emit('loginFinish')
  else showToast(LOGIN_FAILED)
}

async function loginToCalls(userId: string, userSig: string, firstPage: Promise<unknown>) {
  if (!TrtCall) return
  const { code } = await TrtCall.login({ sdkAppId: getConfig().SDKAPPID, userId, userSig })
  if (code !== 0) return showToast('语音插件登录失败')
  startCallRouter(TrtCall, firstPage)
}

/** `done` runs once, when messaging has answered, whatever it says. */
export function TUIKitLogin(userId: string, userSig: string, done: () => void) {
  const firstPage = loginToMessages(userId, userSig).finally(done)
  void loginToCalls(userId, userSig, firstPage)
}
