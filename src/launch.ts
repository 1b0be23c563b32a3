/** What happens once when the app starts. */
import { watch } from 'vue'
import { features } from 'virtual:screens'
import { keepSessionWith } from '@/api/http'
import { endLeftTokens } from '@/api/renewal'
import { initAndroidPermission } from '@/hooks/usePremission'
import type { Route } from '@/pages'
import { loginAfter, reloadUser } from '@/pages/login/utils/login'
import { forgetDatabases } from '@/shell/databases'
import { on } from '@/shell/events'
import { reportUnexpected } from '@/shell/expected'
import { showToast } from '@/shell/feedback'
import { whenIdle } from '@/shell/idle'
import { keepApp, leaveForeignAddress } from '@/shell/keptApp'
import { loadAhead, loadQuietly } from '@/shell/lateCode'
import { navigateTo, openLogin, reLaunch, topPage } from '@/shell/navigation'
import { isOnline } from '@/shell/network'
import { watchPictures } from '@/shell/pictures'
import { onSessionEnd } from '@/shell/sessionEnd'
import { getItem, onStorageChange, setStorage } from '@/shell/storage'
import { store } from '@/store'
import { useChat } from '@/store/modules/chat'
import { useMenu } from '@/store/modules/menu'
import { useUserInfo } from '@/store/modules/userInfo'
import { openWith } from '@/utils/choosers'
import { createPushEventListener } from '@/utils/push'

async function openFirstPage() {
  const isSignedIn = useUserInfo().resume()
  const opened = __DEV_PAGES__ && location.hash.startsWith('#/pages/') ? location.hash.slice(1) : ''
  if (opened) return reLaunch(opened as Route)
  // An expired login leaves the user's id and his unsent entries, which `logOut` would delete.
  if (!isSignedIn) return getItem('userId') ? openLogin() : useUserInfo().logOut()
  return loginAfter()
}

function leaveReplacedSession() {
  const user = useUserInfo()
  if (!user.userId || user.ownsLogin()) return
  showToast('已在其他窗口退出或切换账号')
  void user.leaveSession()
}

/** Once after each login or start, as soon as the user has arrived and his company, whose books they are for, is known. */
function offerUnsavedForms() {
  let offeredTo = ''
  onSessionEnd(() => (offeredTo = ''))
  const offer = () => loadAhead(() => import('@/shell/drafts')).then(drafts => drafts.offerDrafts(openWith))
  watch(
    () => (topPage()?.entry.isTabBar && (useMenu().isKnown || !isOnline()) ? useUserInfo().userId : ''),
    userId => {
      if (!userId || userId === offeredTo) return
      offeredTo = userId
      whenIdle(offer)
    },
    { immediate: true },
  )
}

/** From then on every screen opens at once, and the next start needs no network. */
async function loadFeatures() {
  for (const feature of features) await loadAhead(feature)
  await keepApp()
}

export async function launch() {
  void leaveForeignAddress()
  // For journeys and the developer's console.
  if (__DEV_PAGES__)
    Object.assign(window, {
      loadMessaging: () => loadQuietly(() => import('@/plugins/im')),
      navigateTo,
      openWith,
      reLaunch,
      setStorage,
      showToast,
      store,
    })
  on('goChat', params => useChat().goChat(params))
  keepSessionWith({
    ownsLogin: () => useUserInfo().ownsLogin(),
    keepTokens: tokens => useUserInfo().setUserInfo(tokens),
    loadUser: reloadUser,
    expire: () => useUserInfo().expire(),
  })
  watchPictures()
  onStorageChange(leaveReplacedSession)
  // A login that has ended meanwhile has opened its page already.
  await openFirstPage().catch(reportUnexpected)
  createPushEventListener()
  initAndroidPermission()
  whenIdle(forgetDatabases)
  whenIdle(endLeftTokens)
  offerUnsavedForms()
  whenIdle(loadFeatures)
}
