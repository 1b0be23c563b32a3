import { computed, onUnmounted, shallowRef } from 'vue'
import { acceptedWith } from '@/api/envelope'
import { useRecord } from '@/hooks/useRecord'
import { TimCode, timKit, type TimGroupMember } from '@/plugins/im'
import { useEvent } from '@/shell/events'
import { asEnvelope } from '@/utils/asEnvelope'
import { forgetGroupMembers, loadGroupMembers } from '@/utils/listedPeople'
import { inDisplayOrder } from './members'

const exclusions: Record<number, string> = {
  [TimCode.groupDissolved]: '群组已解散',
  [TimCode.noRight]: '你已不在该群聊中',
}

/** All members of a group in display order, as they change. */
export function useGroupMembers(groupId: string) {
  const members = shallowRef<TimGroupMember[]>([])
  const ownRole = computed(
    () => members.value.find(({ userId }) => userId === timKit.getLoginUser())?.role ?? 0,
  )
  /** Why the user is no member any more, in words; undefined for a member. */
  const exclusion = shallowRef<string>()

  async function request() {
    const answer = await asEnvelope(loadGroupMembers(groupId))
    // That the user is out is an answer, and no failure.
    return answer.code in exclusions ? acceptedWith(answer.result) : answer
  }

  const { state, load } = useRecord(
    request,
    answer => {
      members.value = inDisplayOrder(answer.members)
      exclusion.value = exclusions[answer.code]
    },
    { isSilent: true },
  )

  /** After a change that this phone has made: not every service tells of it. */
  function reload() {
    forgetGroupMembers()
    return load()
  }

  void load()
  useEvent('updateGroupInfo', reload)
  onUnmounted(timKit.onGroup(event => event.groupId === groupId && load()))

  return { members, ownRole, exclusion, state, reload }
}
