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
  const latest = createLatest()

  async function load() {
    const isLatest = latest.start()
    const answer = await loadGroupMembers(groupId)
    // Without an answer the members that are shown stay.
    if (isLatest() && answer.code !== TimCode.noConnection) members.value = inDisplayOrder(answer.members)
  }

  void load()
  useEvent('updateGroupInfo', load)
  onUnmounted(timKit.onGroup(event => event.groupId === groupId && load()))
  return { members, ownRole }
}
