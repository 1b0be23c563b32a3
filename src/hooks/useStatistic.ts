import { shallowReactive, watch } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { reportUnexpected } from '@/shell/expected'
import { onReturn, onVisit } from '@/shell/page'
import { createLatest } from '@/utils/latest'
import { checkAnswer, type RefusalOptions } from '@/utils/refusals'
import { retryOnline } from './retryOnline'
import type { LoadState } from './loadState'
import { useSeen } from './useSeen'

/** Refuses a field that the request does not know: a misspelt filter would not be sent. */
export type QueryFor<Query, Asked> = Asked & { [Field in Exclude<keyof Asked, keyof Query>]: never }

export interface StatisticOptions extends RefusalOptions {
  /** The figures of the last query go when the next one is refused. */
  dropsRefused?: boolean
}

/** The answer to a query that the user's filters change. Until `state` is `ready`, `result` is outdated. */
export interface Statistic<Result> {
  state: LoadState
  result: Result | null
  isStale: boolean
  load: () => Promise<void>
}

export function useStatistic<Query extends object, Result, Asked extends Query>(
  request: (query: Query) => Promise<ApiEnvelope<Result | null>>,
  query: () => QueryFor<Query, Asked>,
  { dropsRefused = false, ...options }: StatisticOptions = {},
) {
  const latest = createLatest()
  const ask = useSeen<Result>()
  const load = () => read(false)
  const statistic: Statistic<Result> = shallowReactive({
    state: 'loading',
    result: null,
    isStale: false,
    load,
  })

  /** `isAgain`: the same query, whose figures stay when they can't be read anew. */
  async function read(isAgain: boolean) {
    const isLatest = latest.start()
    if (!isAgain) Object.assign(statistic, { state: 'loading', isStale: false })
    const { answer: coming, seen, keep } = ask(() => request(query()))
    if (seen) statistic.result = seen
    const answer = await coming.catch(reportUnexpected)
    if (!isLatest()) return
    if (answer && checkAnswer(answer, options)) {
      keep(answer.result)
      Object.assign(statistic, { result: answer.result, state: 'ready', isStale: false })
      return
    }
    if (answer) keep()
    if (isAgain || (seen && !answer)) {
      Object.assign(statistic, { state: 'ready', isStale: true })
      return
    }
    statistic.state = 'failed'
    if (answer && (seen || dropsRefused)) statistic.result = null
  }
  watch(query, load, { immediate: true })

  const readAgain = () => read(statistic.state === 'ready')
  // The user may come back from a document that the figures led to, and have changed it.
  onVisit(() => latest.hasJustStarted() || readAgain())
  onReturn(readAgain)
  retryOnline(() => statistic.isStale || statistic.state === 'failed', readAgain)
  return statistic
}
