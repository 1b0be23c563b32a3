import { ref, shallowRef } from 'vue'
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
    const { code, result } = await find({ keywords })
    if (!isLatest()) return
    isFinished.value = code === 200
    users.value = (code === 200 && result) || []
  }

  function clear() {
    latest.cancel()
    users.value = []
  }

  return { users, isFinished, search, clear }
}
