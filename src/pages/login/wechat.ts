import { FOR_CALLER } from '@/api/envelope'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { loginWithWechat } from '@/shell/oauth'
import { PlatformRefusal } from '@/shell/refusal'
import { useUserInfo } from '@/store/modules/userInfo'
import { checkAnswer } from '@/utils/refusals'
import { askForTokens } from './tokens'
import { loginAfter } from './utils/login'

/** Signs in; `bind` is asked for a phone number when the account has none yet. */
export async function signInWithWechat(bind: (openId: string) => unknown) {
  try {
    const account = await loginWithWechat()
    useUserInfo().setWechatInfo(account)
    showLoading('正在登录')
    const { openId } = account
    const answer = await askForTokens({ grant_type: 'wx_openid', openId })
    if (answer.code === FOR_CALLER) return bind(openId)
    if (!checkAnswer(answer)) return
    useUserInfo().setUserInfo(answer.result)
    await loginAfter()
  } catch (error) {
    if (!(error instanceof PlatformRefusal)) throw error
    hideLoading()
    showToast(error.code)
  }
}
