/** What happens once when the app starts. */
import { reLaunch } from '@/shell/navigation'
import { useUserInfo } from '@/store/modules/userInfo'
import { getItem } from '@/utils/storage'

export async function launch() {
  const opened = __DEV_PAGES__ && location.hash.startsWith('#/pages/') ? location.hash.slice(1) : ''
  if (opened) return reLaunch(opened)
  const isSignedIn = ['access_token', 'userId', 'userSig'].every(key => getItem(key))
  if (!isSignedIn) await useUserInfo().logOut()
}
