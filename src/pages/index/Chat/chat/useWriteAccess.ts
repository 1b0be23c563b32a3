import { onUnmounted, ref, watch } from 'vue'
import { Relation, TimCode, timKit } from '@/plugins/im'
import { useEvent } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { onShow, usePage } from '@/shell/page'
import { useUserInfo } from '@/store/modules/userInfo'
import { isFriend } from '@/utils/goChat'
import { forgetGroupMembers, loadGroupMembers } from '@/utils/listedPeople'
import { createLatest } from '@/utils/latest'
import type { Conversation } from '../conversation'

/**
 * Whether the user may write here: to friends, and in groups as a member. It is true until the service says no, so
 * that nobody waits for the input bar, and a message can be written without a connection.
 */
export function useWriteAccess({ userId, groupId, isSystem }: Conversation) {
  const page = usePage()
  const isFriendShip = ref(!isSystem)
  /** The title bar offers the chat's details. */
  const hasDetails = ref(!isSystem)
  const isDissolved = ref(false)
  const latest = createLatest()

  async function checkFriendship(id: string) {
    const isLatest = latest.start()
    const relations = await isFriend([id]).catch(() => undefined)
    if (!relations || !isLatest()) return
    isFriendShip.value = hasDetails.value = relations.some(
      ({ relationType }) => relationType === Relation.mutual,
    )
  }

  async function checkMembership(id: string) {
    const isLatest = latest.start()
    const { code, members } = await loadGroupMembers(id)
    if (code === TimCode.noConnection || !isLatest()) return
    isDissolved.value = code === TimCode.groupDissolved
    isFriendShip.value = members.some(member => member.userId === timKit.getLoginUser())
    hasDetails.value = code === TimCode.ok
  }

  async function check() {
    if (isSystem || userId === useUserInfo().serviceUserId) return
    if (userId) await checkFriendship(userId)
    else if (groupId) await checkMembership(groupId)
  }

  // It may happen while the details lie on top.
  const tellIfDissolved = () => isDissolved.value && page.isShown() && showToast('群组已解散')
  watch(isDissolved, tellIfDissolved)
  onShow(tellIfDissolved)

  // Members' names and portraits change without an event: each visit reads them anew.
  forgetGroupMembers()
  void check()
  useEvent('refreshFriend', check)
  onUnmounted(userId ? timKit.onFriend(check) : timKit.onGroup(event => event.groupId === groupId && check()))
  return { isFriendShip, hasDetails }
}
