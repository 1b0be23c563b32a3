import type { ApiEnvelope, Id } from '@/api/envelope'
import { emit } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { accepted, withReason } from '@/utils/refusals'

/** Tells the user and the lists how the deletion of a moment ended, or of a comment under the moment `momentId`. */
export async function announceRemoval(request: Promise<ApiEnvelope>, momentId?: Id) {
  const readAgain = () => emit('refreshFriendShip', momentId)
  if (!(await accepted(withReason(request, '删除失败！'), { readAgain }))) return
  showToast('删除成功！')
  readAgain()
}
