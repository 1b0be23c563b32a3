/** What happens once when the app starts. */
import { keepSessionWith } from '@/api/http'
import { on } from '@/shell/events'
import { navigateTo, openLogin, reLaunch } from '@/shell/navigation'
import { useChat } from '@/store/modules/chat'
import { useUserInfo } from '@/store/modules/userInfo'
import { getItem } from '@/utils/storage'

const loadSession = () => import('@/pages/login/utils/login')

const isSignedIn = () => ['access_token', 'userId', 'userSig'].every(key => getItem(key))

async function openFirstPage() {
  const opened = __DEV_PAGES__ && location.hash.startsWith('#/pages/') ? location.hash.slice(1) : ''
  if (opened) return reLaunch(opened)
  if (!isSignedIn()) return useUserInfo().logOut()
  return loadSession().then(({ loginAfter }) => loginAfter(), openLogin)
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
  if (__DEV_PAGES__) Object.assign(window, { navigateTo })
  on('goChat', params => useChat().goChat(params))
  keepSessionWith({
    keepTokens: tokens => useUserInfo().setUserInfo(tokens),
    loadUser: async () => (await loadSession()).getUserInfo(),
    openLogin,
  })
  await openFirstPage()
  await installListeners()
}
