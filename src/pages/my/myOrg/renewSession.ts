import { refreshToken } from '@/api/http'
import { isExpected } from '@/shell/expected'
import { getUserInfo } from '@/pages/login/utils/login'

/**
 * After the user has founded or dissolved an organisation: new tokens, menus and rights. False when the login has
 * ended instead. A refresh without an answer undoes nothing, so the old tokens then read what they can.
 */
export async function renewSession() {
  try {
    return await refreshToken()
  } catch (error) {
    if (!isExpected(error)) throw error
    await getUserInfo()
    return true
  }
}
