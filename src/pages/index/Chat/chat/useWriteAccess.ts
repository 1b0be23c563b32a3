import { ref } from 'vue'
import { getAllGroupMembers, TimCode, timKit } from '@/plugins/im'
import { useEvent } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { useUserInfo } from '@/store/modules/userInfo'
import { isFriend } from '@/utils/goChat'
import type { Conversation } from '../conversation'

const FRIENDS = 3

/**
 * Whether the user may write here: to friends, and in groups that he is in. Until the service says no he may, so
 * that nobody waits for the input bar, and a message can be written without a connection.
 */
export function useWriteAccess({ userId, groupId, isSystem }: Conversation) {
  const isFriendShip = ref(!isSystem)
  /** The details of a chat are for those who take part. */
  const hasDetails = ref(!isSystem)

  async function judgeFriend(id: string) {
    const relations = await isFriend([id]).catch(() => undefined)
    if (!relations) return
    isFriendShip.value = hasDetails.value = relations.some(({ relationType }) => relationType === FRIENDS)
  }

  async function judgeMember(id: string) {
    const { code, members } = await getAllGroupMembers(id)
    if (code === TimCode.noConnection) return
    if (code === TimCode.groupDissolved) showToast('群组已解散')
    isFriendShip.value = members.some(member => member.userId === timKit.getLoginUser())
    hasDetails.value = code === 0
  }

  async function judge() {
    if (isSystem || userId === String(useUserInfo().serviceUserId)) return
    if (userId) await judgeFriend(userId)
    else if (groupId) await judgeMember(groupId)
  }

  void judge()
  useEvent('refreshFriend', judge)
  return { isFriendShip, hasDetails }
}
