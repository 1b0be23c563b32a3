/** What happens once when the app starts. */
import { keepSessionWith } from '@/api/http'
import type { Route } from '@/pages'
import { on } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { loadCode } from '@/shell/loadScreen'
import { navigateTo, reLaunch } from '@/shell/navigation'
import { onStorageChange, setStorage } from '@/shell/storage'
import { store } from '@/store'
import { useChat } from '@/store/modules/chat'
import { useUserInfo } from '@/store/modules/userInfo'

const loadSession = () => import('@/pages/login/utils/login')

async function openFirstPage() {
  const isSignedIn = useUserInfo().resume()
  const opened = __DEV_PAGES__ && location.hash.startsWith('#/pages/') ? location.hash.slice(1) : ''
  if (opened) return reLaunch(opened as Route)
  if (!isSignedIn) return useUserInfo().logOut()
  const { resumeSession } = await loadCode(loadSession, true)
  return resumeSession()
}

function leaveReplacedSession() {
  const user = useUserInfo()
  if (!user.userId || user.ownsLogin()) return
  showToast('已在其他窗口退出或切换账号')
  void user.leaveSession()
}

/** What nobody needs before the first page stands. */
async function installListeners() {
  const [{ initAndroidPermission }, { createPushEventListener }] = await Promise.all([
    import('@/hooks/usePremission'),
    import('@/utils/push'),
  ])
  createPushEventListener()
  initAndroidPermission()
}

export async function launch() {
  // For journeys and the developer's console.
  if (__DEV_PAGES__) Object.assign(window, { navigateTo, reLaunch, setStorage, showToast, store })
  on('goChat', params => useChat().goChat(params))
  keepSessionWith({
    ownsLogin: () => useUserInfo().ownsLogin(),
    keepTokens: tokens => useUserInfo().setUserInfo(tokens),
    loadUser: async () => (await loadSession()).getUserInfo(),
    logOut: () => useUserInfo().logOut(),
  })
  onStorageChange(leaveReplacedSession)
  await openFirstPage()
  await installListeners()
}
