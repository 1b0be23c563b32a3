import { shallowReactive, watch } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { reportUnexpected } from '@/shell/expected'
import { onReturn } from '@/shell/page'
import { createLatest } from '@/utils/latest'
import { checkAnswer, type RefusalOptions } from '@/utils/refusals'
import type { LoadState } from './useRecord'
import { useSeen } from './useSeen'

/** Refuses a field that the request does not know: a misspelt filter would not be sent. */
export type QueryFor<Query, Asked> = Asked & { [Field in Exclude<keyof Asked, keyof Query>]: never }

/** The answer to a query that the user's filters change. Until `state` is `ready`, `result` belongs to an earlier one. */
export function useStatistic<Query extends object, Result, Asked extends Query>(
  request: (query: Query) => Promise<ApiEnvelope<Result | null>>,
  query: () => QueryFor<Query, Asked>,
  options?: RefusalOptions,
) {
  const latest = createLatest()
  const ask = useSeen<Result>()
  const load = () => read(false)
  const statistic = shallowReactive({ state: 'loading' as LoadState, result: null as Result | null, load })

  /** `isAgain`: the same query, whose figures stay when they can't be read anew. */
  async function read(isAgain: boolean) {
    const isLatest = latest.start()
    if (!isAgain) statistic.state = 'loading'
    const { answer: coming, seen, keep } = ask(() => request(query()))
    if (seen) statistic.result = seen
    const answer = await coming.catch(reportUnexpected)
    if (!isLatest()) return
    if (answer && checkAnswer(answer, options)) {
      keep(answer.result)
      statistic.result = answer.result
      statistic.state = 'ready'
      return
    }
    if (answer) keep()
    if (isAgain) return
    statistic.state = 'failed'
    if (answer && seen) statistic.result = null
  }
  watch(query, load, { immediate: true })
  onReturn(() => read(statistic.state === 'ready'))
  return statistic
}
