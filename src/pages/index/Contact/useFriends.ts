import { shallowRef } from 'vue'
import { isAccepted } from '@/api/envelope'
import { listFriends, type Friend, type NewFriend } from '@/api/uac/friend'
import { createLatest } from '@/utils/latest'

/** The gateway's friends and friend applications. The newest question wins; a refusal empties both without a message. */
export function useFriends() {
  const friends = shallowRef<Friend[]>([])
  const applications = shallowRef<NewFriend[]>([])
  /** The gateway has answered, so an empty list means that there is nobody. */
  const isLoaded = shallowRef(false)
  const latest = createLatest()

  /** `dropped`: friends who have just left, and whom the gateway may still list. */
  async function load(keyword = '', dropped: string[] = []) {
    const isLatest = latest.start()
    const answer = await listFriends({ keyword })
    if (!isLatest()) return
    const lists = isAccepted(answer) ? answer.result : undefined
    friends.value = (lists?.friendVOS ?? []).filter(({ friendId }) => !dropped.includes(String(friendId)))
    applications.value = lists?.newFriendVOS ?? []
    isLoaded.value = true
  }

  function clear() {
    latest.cancel()
    friends.value = []
    isLoaded.value = false
  }

  return { friends, applications, isLoaded, load, clear }
}
