/** From stored tokens to a session: what every screen needs to know about the user, then messages and calls. */
import { isAccepted, noResult, type Accepted } from '@/api/envelope'
import { RequestFailure } from '@/api/http'
import * as user from '@/api/uac/user'
import { Handled, reportUnexpected } from '@/shell/expected'
import { holdLoading, showToast } from '@/shell/feedback'
import { loadCode, loadQuietly } from '@/shell/lateCode'
import { getLocation } from '@/shell/location'
import { isOnTop, navigateTo, openLogin, switchTab, topPage } from '@/shell/navigation'
import { waitForRetry } from '@/shell/network'
import { getSystemInfo } from '@/shell/phone'
import { onSessionEnd, watchSession } from '@/shell/sessionEnd'
import { useMenu } from '@/store/modules/menu'
import { useUserInfo } from '@/store/modules/userInfo'
import { loginPage, socialPage } from '@/pages'
import { repeatUntilDone } from '@/utils/retry'
import { getItem } from '@/shell/storage'
import { setUserInfoCache } from '@/utils/userInfoData'

/** How long the first page waits for the gateway when the phone doesn't know whether the profile is complete. */
const START_WAIT_MS = 3000
/** How long it waits for the messages. The books need none, and the chats say themselves what is missing. */
const MESSAGES_WAIT_MS = 1000
const RETRY_MS = 5000
const profilePage = '/pages/login/registerInfo'

let loads = 0
/** The number of the load whose answer counts: a slow earlier one does not replace it. */
let taken = 0

/** Loads the user, the menu and the rights; false when the gateway refuses. */
async function loadUser() {
  const mine = ++loads
  const answer = await user.loginAfter()
  if (answer === noResult) throw new RequestFailure(200, noResult.message)
  // A gateway that is busy says so in an answer, too.
  if (/^(429|5..)$/.test(String(answer.code))) throw new RequestFailure(answer.code, answer.message)
  if (!isAccepted(answer)) return false
  if (mine < taken) return answer
  taken = mine
  const { loginAuthDto, menuList, authCodeSet } = answer.result
  useUserInfo().setAfterUserInfo(loginAuthDto)
  useMenu().setMenuList(menuList)
  useMenu().setAuthCodeSet(authCodeSet)
  void setUserInfoCache()
  return answer
}

/** `loadUser`, with false also when the request fails. */
export const getUserInfo = () =>
  loadUser().catch(error => {
    reportUnexpected(error)
    return false as const
  })

/** After a change of the user, the organisation or the rights: the stored ones are wrong until this has succeeded. */
export const reloadUser = repeatUntilDone(async () => Boolean(await getUserInfo()))

/** An administrator may have let the user into an organisation, or out of one: the menus and rights are others then. */
export async function followGroup({ groupId }: Pick<user.UserProfile, 'groupId'>) {
  if (groupId !== useUserInfo().groupId) await reloadUser()
}

/** Only a refusal ends a login: asks again until the gateway answers. Rejects when the session ends first. */
async function loadUserPatiently(onStumble: () => void) {
  const hasEnded = watchSession()
  for (;;) {
    try {
      return await loadUser()
    } catch (error) {
      if (hasEnded()) throw error
      reportUnexpected(error)
      if (!(error instanceof RequestFailure) || error.isRefusal) return false
    }
    onStumble()
    await waitForRetry(RETRY_MS)
    if (hasEnded()) throw new Handled('the session ended before the gateway answered')
  }
}

async function reportLocation() {
  const { latitude, longitude } = await getLocation()
  const { osName: os } = getSystemInfo()
  await user.saveLocation({
    appVersion: '1.0.0',
    codeVersion: 'erp-1.0.0',
    latitude,
    longitude,
    os,
  })
}

const wait = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms))

/** The gateway's answer and the code may come after a logout. */
async function startMessages(hasEnded: () => boolean) {
  const { TUIKitLogin } = await loadCode(() => import('@/libs/tim/tuikit'), !topPage())
  if (hasEnded()) return
  const answered = new Promise<void>(done =>
    TUIKitLogin(String(getItem('userId')), String(getItem('userSig')), done),
  )
  await Promise.race([answered, wait(MESSAGES_WAIT_MS)])
}

const isProfileComplete = ({ result }: Accepted<user.LoginAfterRecord>) =>
  result.loginAuthDto.isFinishBootstrap

/**
 * Runs after every login, and at the start with a stored one. A gateway that is slow or stumbles is asked on behind the
 * phone's own conversations. True: the next page has opened. False: the login was given up or refused.
 */
export async function loginAfter() {
  const hasEnded = watchSession()
  const hideNotice = holdLoading('获取登录信息')
  const stopListening = onSessionEnd(hideNotice)
  // The code of the conversations comes while the gateway answers.
  loadQuietly(() => import('@/libs/tim/tuikit')).catch(() => undefined)
  let stopWaiting = () => {}
  const late = new Promise<'late'>(resolve => (stopWaiting = () => resolve('late')))
  const loading = loadUserPatiently(stopWaiting)
  loading.then(loaded => (loaded ? reportLocation() : undefined)).catch(() => undefined)
  // Whoever has a name has completed the profile.
  if (useUserInfo().nickName) stopWaiting()
  else setTimeout(stopWaiting, START_WAIT_MS)
  try {
    const answer = await Promise.race([loading, late])
    if (!answer) return fail()
    await startMessages(hasEnded)
    if (hasEnded()) return false
    hideNotice()
    await (answer === 'late' || isProfileComplete(answer) ? switchTab(socialPage) : navigateTo(profilePage))
    if (answer === 'late') void loading.then(finishLateStart).catch(reportUnexpected)
    return true
  } catch (error) {
    return !hasEnded() && fail(error)
  } finally {
    hideNotice()
    stopListening()
  }
}

async function finishLateStart(loaded: Awaited<ReturnType<typeof loadUser>>) {
  if (!loaded) {
    // Messages and calls have been started, and must not go on behind the login page.
    await useUserInfo().leaveSession()
    fail()
  } else if (!isProfileComplete(loaded)) await navigateTo(profilePage)
}

/** The tokens stay, so that the next start tries again; the next to sign in here may be somebody else. */
function fail(error?: unknown) {
  reportUnexpected(error)
  useUserInfo().setWechatInfo({ avatarUrl: '', nickName: '' })
  showToast('用户信息获取失败，请重新登录')
  if (!isOnTop(loginPage)) void openLogin()
  return false
}
