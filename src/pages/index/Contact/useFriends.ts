import { shallowRef } from 'vue'
import { isAccepted } from '@/api/envelope'
import { listFriends, type Friend, type NewFriend } from '@/api/uac/friend'
import type { LoadState } from '@/hooks/useRecord'
import { createLatest } from '@/utils/latest'

/** The gateway's friends and friend applications. A refusal takes both away; without an answer they stay. */
export function useFriends() {
  const friends = shallowRef<Friend[]>([])
  const applications = shallowRef<NewFriend[]>([])
  const state = shallowRef<LoadState>('loading')
  const latest = createLatest()

  /** `dropped`: friends who have just left, and whom the gateway may still list. */
  async function load(dropped: string[] = []) {
    const isLatest = latest.start()
    if (state.value === 'failed') state.value = 'loading'
    const answer = await listFriends({ keyword: '' }).catch(() => undefined)
    if (!isLatest() || (!answer && state.value === 'ready')) return
    const { friendVOS = [], newFriendVOS = [] } = (isAccepted(answer) && answer.result) || {}
    friends.value = friendVOS.filter(({ friendId }) => !dropped.includes(friendId))
    applications.value = newFriendVOS
    state.value = isAccepted(answer) ? 'ready' : 'failed'
  }

  return { friends, applications, state, load }
}
