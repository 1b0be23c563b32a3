import type { ApiEnvelope } from '@/api/envelope'
import { emit } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { accepted } from '@/utils/fixedTexts'

/** Tells the user and the lists how the deletion of a moment or of a comment ended. */
export async function announceRemoval(request: Promise<ApiEnvelope>) {
  if (!(await accepted(request, '删除失败！'))) return
  showToast('删除成功！')
  emit('refreshFriendShip')
}
