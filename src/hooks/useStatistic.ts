import { shallowReactive, watch } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import type { LoadState } from './useRecord'
import { createLatest } from '@/utils/latest'

/** The answer to a query that the user's filters change. Until `state` is `ready`, `result` belongs to an earlier one. */
export function useStatistic<Query extends object, Result>(
  request: (query: Query) => Promise<ApiEnvelope<Result | null>>,
  query: () => Query,
  /** Hears why the newest question was refused. */
  onRefused?: (message: string) => unknown,
) {
  const latest = createLatest()
  const statistic = shallowReactive({ state: 'loading' as LoadState, result: null as Result | null, load })

  async function load() {
    const isLatest = latest.start()
    statistic.state = 'loading'
    const answer = await request(query()).catch(() => undefined)
    if (!isLatest()) return
    if (answer?.code === 200) statistic.result = answer.result
    else if (answer) onRefused?.(answer.message)
    statistic.state = answer?.code === 200 ? 'ready' : 'failed'
  }
  watch(query, load, { immediate: true })
  return statistic
}
