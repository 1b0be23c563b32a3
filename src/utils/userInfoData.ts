import { isAccepted } from '@/api/envelope'
import { RequestFailure } from '@/api/http'
import { loadProfile } from '@/api/uac/user'
import { useUserInfo } from '@/store/modules/userInfo'
import { repeatUntilDone } from './retry'

/** Reads the followed goods categories anew. Without them no topic can be published. */
export const setUserInfoCache = repeatUntilDone(async () => {
  const user = useUserInfo()
  try {
    const answer = await loadProfile.quietly(user.userId)
    if (isAccepted(answer)) user.setGoodsCategory(answer.result)
    return isAccepted(answer)
  } catch (error) {
    // The user reads each refusal, so one must do.
    return error instanceof RequestFailure && error.isRefusal
  }
})
