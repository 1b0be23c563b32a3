/** Signs the user in to messages and calls. */
import { refreshToken } from '@/api/http'
import getConfig, { environmentKey } from '@/config'
import { LoginStatus, TimCode, timKit, type TimSdkEvent } from '@/plugins/im'
import { TrtCall } from '@/plugins/calling'
import { emit } from '@/shell/events'
import { showModal, showToast } from '@/shell/feedback'
import { getSystemInfo } from '@/shell/phone'
import { onSessionEnd, watchSession } from '@/shell/sessionEnd'
import { useUserInfo } from '@/store/modules/userInfo'
import { summaryOf } from '@/utils/messages/preview'
import { getItem } from '@/shell/storage'
import { startCallRouter } from './callRouter'

export { timKit }

const LOGIN_FAILED = '即时通讯登录超时,请重新登录'
/** For a login that got no answer: a new login would not help, and a logout would lose unsent messages. */
const LOGIN_LATE = '即时通讯登录超时,正在重新连接'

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
  await timKit.initSDK({ sdkAppID: getConfig().SDKAPPID, logLevel: 3 }, event => {
    const { type } = event
    startedFor = environmentKey
    const isWaiting = timKit.getLoginStatus().loginStatus === LoginStatus.loggedOut
    if (type === 'loginTxIm' || (type === 'onConnectSuccess' && isWaiting)) onReady?.()
    onServiceEvent(event)
  })
}

const RENEW_RETRY_MS = 15_000

/** The signature was renewed, and the service has not accepted the new one yet. */
let isSignatureUntried = false
let renewTimer: ReturnType<typeof setTimeout> | undefined

onSessionEnd(() => {
  clearTimeout(renewTimer)
  isSignatureUntried = false
})

async function askForNewLogin() {
  await useUserInfo().expire()
  showToast(LOGIN_FAILED)
}

/** A new signature comes with new tokens. When that one is refused too, only a new login helps. */
async function renewSignature() {
  if (isSignatureUntried) return askForNewLogin()
  const hasEnded = watchSession()
  try {
    // A refused refresh opens the login page by itself.
    if (!(await refreshToken())) return
  } catch {
    if (!hasEnded()) renewTimer = setTimeout(renewSignature, RENEW_RETRY_MS)
    return
  }
  if (hasEnded()) return
  isSignatureUntried = true
  TUIKitLogin(String(getItem('userId')), String(getItem('userSig')), () => undefined)
}

async function onServiceEvent(event: TimSdkEvent) {
  if (event.type === 'onConnectSuccess') isSignatureUntried = false
  if (event.type === 'onUserSigExpired') return renewSignature()
  if (event.type === 'onDeletionRefused')
    return showModal('对方已收到删除的消息', `“${summaryOf(event.msg)}”已超过撤回时限，重新显示在聊天中。`)
  if (event.type !== 'onKickedOffline') return
  const hasUnsent = (await timKit.listUnsent()).some(({ isDeleted }) => !isDeleted)
  await useUserInfo().expire()
  // It stays until it is read: the phone may lie in a pocket.
  const title = event.isByAdministrator ? '账号已被管理员下线' : '账号已在其他设备登录'
  void showModal(title, hasUnsent ? '未发出的消息留在本机，重新登录后会继续发送。' : '')
}

async function loginToMessages(userId: string, userSig: string) {
  await (start ?? initTim())
  const { SDKAPPID, PUSH_IOS, PUSH_ANDROID, EXPIRETIME } = getConfig()
  const { code, errMsg } = await timKit.login({
    sdkAppID: SDKAPPID,
    userId,
    userSig,
    expireTime: EXPIRETIME,
    filePath: '_doc',
  })
  if (getSystemInfo().platform === 'ios') void timKit.setAPNS({ businessId: PUSH_IOS })
  else void timKit.setOfflinePushConfig({ businessId: PUSH_ANDROID, token: '' })
  if (code === TimCode.ok) emit('loginFinish')
  // A refused signature is renewed; the user hears of it only when that fails.
  else if (code === TimCode.noConnection) showToast(LOGIN_LATE)
  else if (code !== TimCode.badSignature) showToast(errMsg || LOGIN_FAILED)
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
