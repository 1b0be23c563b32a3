import { shallowRef } from 'vue'
import { acceptedWith, type ApiEnvelope } from '@/api/envelope'
import { useRecord } from '@/hooks/useRecord'

/** People by keyword. Those of an earlier keyword go at once; before the first search there are none. */
export function useUserSearch<User>(find: (keyword: string) => Promise<ApiEnvelope<User[]>>) {
  const users = shallowRef<User[]>([])
  /** Undefined while nothing is searched for. */
  const keyword = shallowRef<string>()

  const { state, load } = useRecord(
    async () => (keyword.value === undefined ? acceptedWith<User[]>([]) : find(keyword.value)),
    found => (users.value = found),
    { isSilent: true, empty: [] },
  )
  state.value = 'ready'

  function search(wanted: string | undefined) {
    keyword.value = wanted
    users.value = []
    state.value = 'loading'
    return load()
  }

  return { users, keyword, state, search, retry: load }
}
