/** From stored tokens to a session: what every screen needs to know about the user, then messages and calls. */
import { isAccepted } from '@/api/envelope'
import { RequestFailure } from '@/api/http'
import * as user from '@/api/uac/user'
import { Handled, reportUnexpected } from '@/shell/expected'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { loadCode, loadQuietly } from '@/shell/lateCode'
import { getLocation } from '@/shell/location'
import { isOnTop, navigateTo, openLogin, switchTab, topPage } from '@/shell/navigation'
import { waitForRetry } from '@/shell/network'
import { getSystemInfo } from '@/shell/phone'
import { onSessionEnd } from '@/shell/sessionEnd'
import { useMenu } from '@/store/modules/menu'
import { useUserInfo } from '@/store/modules/userInfo'
import { loginPage, socialPage } from '@/pages'
import { repeatUntilDone } from '@/utils/retry'
import { getItem } from '@/utils/storage'
import { setUserInfoCache } from '@/utils/userInfoData'

/** How long the start waits for the gateway when the phone doesn't know whether the profile is complete. */
const START_WAIT_MS = 3000
const RETRY_MS = 5000
const profilePage = '/pages/login/registerInfo'

let loads = 0
/** The number of the load whose answer counts: a slow earlier one does not replace it. */
let taken = 0

/** Loads the user, the menu and the rights; false when the gateway refuses. */
async function loadUser() {
  const mine = ++loads
  const answer = await user.loginAfter()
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

/** The same, and false also when the request fails. */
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

/** No answer is no refusal: asks again until the gateway answers. Rejects when the session ends first. */
async function loadUserPatiently(onUnanswered: () => void) {
  let hasEnded = false
  const stopListening = onSessionEnd(() => (hasEnded = true))
  try {
    for (;;) {
      try {
        return await loadUser()
      } catch (error) {
        if (hasEnded) throw error
        reportUnexpected(error)
        if (!(error instanceof RequestFailure && error.isUnanswered)) return false
      }
      onUnanswered()
      await waitForRetry(RETRY_MS)
      if (hasEnded) throw new Handled('the session ended before the gateway answered')
    }
  } finally {
    stopListening()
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

/** The login was given up while it was under way. */
const hasNoUser = () => !useUserInfo().userId

/** Signs in to messages and calls, then opens the first page. */
async function enter(isProfileComplete: boolean) {
  const { TUIKitLogin } = await loadCode(() => import('@/libs/tim/tuikit'), !topPage())
  await new Promise<void>(done => TUIKitLogin(String(getItem('userId')), String(getItem('userSig')), done))
  hideLoading()
  if (hasNoUser()) return
  await (isProfileComplete ? switchTab(socialPage) : navigateTo(profilePage))
}

function begin() {
  showLoading('获取登录信息')
  // The code of the conversations comes while the gateway answers.
  loadQuietly(() => import('@/libs/tim/tuikit')).catch(() => undefined)
}

/** Runs after every login. True: the next page has opened. */
export async function loginAfter() {
  begin()
  const answer = await getUserInfo()
  if (hasNoUser()) return false
  if (!answer) return fail()
  reportLocation().catch(() => undefined)
  return enter(answer.result.loginAuthDto.isFinishBootstrap).then(() => true, fail)
}

/** Starts with the stored login. The phone's own conversations stand at once, and the load finishes later. */
export async function resumeSession() {
  begin()
  let stopWaiting = () => {}
  const late = new Promise<'late'>(resolve => (stopWaiting = () => resolve('late')))
  const loading = loadUserPatiently(stopWaiting)
  // Whoever has a name has completed the profile.
  if (useUserInfo().nickName) stopWaiting()
  else setTimeout(stopWaiting, START_WAIT_MS)
  const answer = await Promise.race([loading, late])
  if (!answer) return void fail()
  void loading.then(loaded => (loaded ? reportLocation() : undefined)).catch(() => undefined)
  if (answer !== 'late') return enter(answer.result.loginAuthDto.isFinishBootstrap)
  await enter(true)
  void loading.then(finishLateStart)
}

async function finishLateStart(loaded: Awaited<ReturnType<typeof loadUser>>) {
  if (!loaded) {
    // Messages and calls have been started, and must not go on behind the login page.
    await useUserInfo().leaveSession()
    fail()
  } else if (!loaded.result.loginAuthDto.isFinishBootstrap) await navigateTo(profilePage)
}

/** The tokens stay, so that the next start tries again; the next to sign in here may be somebody else. */
function fail(error?: unknown) {
  reportUnexpected(error)
  useUserInfo().setWechatInfo({ avatarUrl: '', nickName: '' })
  showToast('用户信息获取失败，请重新登录')
  if (!isOnTop(loginPage)) void openLogin()
  return false
}
