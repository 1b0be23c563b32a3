import type { ApiEnvelope, Id } from '@/api/envelope'
import { emit } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { accepted, withTexts } from '@/utils/refusals'

/** Tells the user and the lists how the deletion of a moment ended, or of a comment under the moment `momentId`. */
export async function announceRemoval(request: Promise<ApiEnvelope>, momentId?: Id) {
  if (!(await accepted(withTexts(request, '删除失败！')))) return
  showToast('删除成功！')
  emit('refreshFriendShip', momentId)
}
