import { shallowRef } from 'vue'
import { isAccepted } from '@/api/envelope'
import { listFriends, type Friend, type NewFriend } from '@/api/uac/friend'
import type { ShownState } from '@/hooks/loadState'
import { useSeen } from '@/hooks/useSeen'
import { createLatest } from '@/utils/latest'

const NOBODY = { friendVOS: [] as Friend[], newFriendVOS: [] as NewFriend[] }

/** The gateway's friends and friend applications. A refusal takes both away; without an answer they stay. */
export function useFriends() {
  const friends = shallowRef<Friend[]>([])
  const applications = shallowRef<NewFriend[]>([])
  const state = shallowRef<ShownState>('loading')
  const latest = createLatest()
  const ask = useSeen<typeof NOBODY>()

  function show({ friendVOS, newFriendVOS }: typeof NOBODY) {
    friends.value = friendVOS
    applications.value = newFriendVOS
  }

  /** `dropped`: friends who have just left, and whom the gateway may still list. */
  async function load(dropped: string[] = []) {
    const isLatest = latest.start()
    if (state.value === 'failed') state.value = 'loading'
    const { answer: coming, seen, keep } = ask(() => listFriends({ keyword: '' }))
    if (seen && state.value !== 'ready') {
      show(seen)
      state.value = 'seen'
    }
    const answer = await coming.catch(() => undefined)
    if (!isLatest()) return
    if (!answer && state.value === 'seen') state.value = 'stale'
    if (!answer && state.value !== 'loading') return
    const { friendVOS, newFriendVOS } = (isAccepted(answer) && answer.result) || NOBODY
    const people = {
      friendVOS: friendVOS.filter(({ friendId }) => !dropped.includes(friendId)),
      newFriendVOS,
    }
    show(people)
    keep(isAccepted(answer) ? people : undefined)
    state.value = isAccepted(answer) ? 'ready' : 'failed'
  }

  return { friends, applications, state, load }
}
