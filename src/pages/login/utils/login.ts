/** From stored tokens to a session: what every screen needs to know about the user, then messages and calls. */
import * as user from '@/api/uac/user'
import { isExpected } from '@/shell/expected'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { getLocation } from '@/shell/location'
import { isOnTop, navigateTo, openLogin, switchTab } from '@/shell/navigation'
import { getSystemInfo } from '@/shell/phone'
import { useMenu } from '@/store/modules/menu'
import { useUserInfo } from '@/store/modules/userInfo'
import { loginPage, socialPage } from '@/pages'
import { getItem } from '@/utils/storage'
import { setUserInfoCache } from '@/utils/userInfoData'

/** Loads the user, the menu and the rights; false when the gateway gives none. */
export async function getUserInfo() {
  const answer = await user.loginAfter().catch(() => undefined)
  if (answer?.code !== 200) return false
  const { loginAuthDto, menuList, authCodeSet } = answer.result
  useUserInfo().setAfterUserInfo(loginAuthDto)
  useMenu().setMenuList(menuList)
  useMenu().setAuthCodeSet(authCodeSet)
  void setUserInfoCache()
  return answer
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

/** Runs after every login and when a stored session is resumed. True: the next page opens by itself. */
export async function loginAfter() {
  showLoading('获取登录信息')
  // The largest piece of code that a session needs loads while the gateway answers.
  const messaging = import('@/libs/tim/tuikit')
  messaging.catch(() => undefined)
  try {
    const answer = await getUserInfo()
    if (!answer) return fail()
    const { isFinishBootstrap } = answer.result.loginAuthDto
    reportLocation().catch(() => undefined)
    const { TUIKitLogin } = await messaging
    TUIKitLogin(String(getItem('userId')), String(getItem('userSig')), () => {
      hideLoading()
      void (isFinishBootstrap ? switchTab(socialPage) : navigateTo('/pages/login/registerInfo'))
    })
    return true
  } catch (error) {
    if (!isExpected(error)) reportError(error)
    return fail()
  }
}

function fail() {
  showToast('用户信息获取失败，请重新登录')
  if (!isOnTop(loginPage)) void openLogin()
  return false
}
