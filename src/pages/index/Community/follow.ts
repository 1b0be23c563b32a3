import type { ApiEnvelope } from '@/api/envelope'
import { DO, toggleFrom, type OperateType } from '@/api/social/shared'
import { emit } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { accepted, withReason } from '@/utils/refusals'

/** Follows somebody, or stops following him. True when it is done. */
export async function toggleFollow(
  isFollowed: boolean,
  request: (operateType: OperateType) => Promise<ApiEnvelope>,
) {
  const operateType = toggleFrom(isFollowed)
  if (!(await accepted(withReason(request(operateType), '操作失败', '关注接口报错')))) return false
  showToast(operateType === DO ? '关注成功' : '取关成功')
  emit('refreshFollow')
  return true
}
