import { computed, onUnmounted, shallowRef } from 'vue'
import { TimCode, timKit, type TimGroupMember } from '@/plugins/im'
import { useEvent } from '@/shell/events'
import { loadGroupMembers } from '@/utils/groupMembers'
import { createLatest } from '@/utils/latest'
import { inDisplayOrder } from './members'

/** All members of a group in display order, as they change. */
export function useGroupMembers(groupId: string) {
  const members = shallowRef<TimGroupMember[]>([])
  const ownRole = computed(
    () => members.value.find(({ userId }) => userId === timKit.getLoginUser())?.role ?? 0,
  )
  /** The group was dismissed, or the user is no member any more. */
  const isOutside = shallowRef(false)
  const latest = createLatest()

  async function load() {
    const isLatest = latest.start()
    const answer = await loadGroupMembers(groupId)
    // Without an answer the members that are shown stay.
    if (!isLatest() || answer.code === TimCode.noConnection) return
    members.value = inDisplayOrder(answer.members)
    isOutside.value = answer.code === TimCode.groupDissolved || answer.code === TimCode.noRight
  }

  void load()
  useEvent('updateGroupInfo', load)
  onUnmounted(timKit.onGroup(event => event.groupId === groupId && load()))
  return { members, ownRole, isOutside }
}
