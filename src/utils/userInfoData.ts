import { isAccepted } from '@/api/envelope'
import { loadProfile } from '@/api/uac/user'
import { useUserInfo } from '@/store/modules/userInfo'

/** Reads the followed goods categories anew; a failure leaves them as they are. */
export async function setUserInfoCache() {
  const user = useUserInfo()
  const answer = await loadProfile(user.userId).catch(() => undefined)
  if (isAccepted(answer)) user.setGoodsCategory(answer.result)
}
