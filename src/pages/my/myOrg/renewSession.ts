import { refreshToken } from '@/api/http'
import { reloadUser } from '@/pages/login/utils/login'
import { isExpected } from '@/shell/expected'
import { useUserInfo } from '@/store/modules/userInfo'
import { repeatUntilDone } from '@/utils/retry'

const renewTokens = repeatUntilDone(async () => {
  try {
    await refreshToken()
    return true
  } catch (error) {
    if (!isExpected(error)) throw error
    // Until the new tokens come, the old ones read what they can.
    await reloadUser()
    return false
  }
})

/** After the user has founded or dissolved an organisation: new tokens, menus and rights. False when the login has ended. */
export async function renewSession() {
  await renewTokens()
  return Boolean(useUserInfo().userId)
}
