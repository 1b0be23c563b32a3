import { ref, shallowRef } from 'vue'
import { isAccepted } from '@/api/envelope'
import type { findFriends, FoundUser } from '@/api/uac/friend'
import { createLatest } from '@/utils/latest'

/** People by keyword. The newest keyword wins; a refusal empties the list without a message. */
export function useUserSearch(find: typeof findFriends) {
  const users = shallowRef<FoundUser[]>([])
  /** The last search was answered, so an empty list means that nobody matches. */
  const isFinished = ref(false)
  const latest = createLatest()

  async function search(keywords: string) {
    const isLatest = latest.start()
    isFinished.value = false
    const answer = await find({ keywords })
    if (!isLatest()) return
    isFinished.value = isAccepted(answer)
    users.value = (isAccepted(answer) && answer.result) || []
  }

  function clear() {
    latest.cancel()
    users.value = []
  }

  return { users, isFinished, search, clear }
}
