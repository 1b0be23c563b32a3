import { openFaceCheck, type Identity } from '@/api/uac/account'
import type { Submitter } from '@/hooks/useSubmit'
import { findFacePlugin } from '@/shell/faceCheck'
import { showToast } from '@/shell/feedback'

/** Whether the person before the camera has this identity. When not, the user has read why. */
export async function passFaceCheck(identity: Identity, { send }: Pick<Submitter, 'send'>) {
  const opened = await send(() => openFaceCheck(identity), { waitText: '正在认证' })
  if (!opened) return false
  const plugin = await findFacePlugin()
  const outcome = await plugin?.start({ bizToken: opened.result.bizToken })
  if (String(outcome?.errorCode) === '0') return true
  showToast(plugin ? '用户认证信息不通过,请确认后重试' : '认证插件初始化失败,请联系客服')
  return false
}
