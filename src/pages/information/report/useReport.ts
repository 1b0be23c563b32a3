import type { ApiEnvelope } from '@/api/envelope'
import { useStatistic, type QueryFor, type StatisticOptions } from '@/hooks/useStatistic'
import { withTexts } from '@/utils/refusals'

export type Request<Query, Result> = (query: Query) => Promise<ApiEnvelope<Result | null>>

/**
 * The answer to a report's query, asked again whenever the query changes; the newest wins.
 * A refusal is told in the gateway's words, or in `refusedText`.
 */
export const useReport = <Query extends object, Result, Asked extends Query>(
  request: Request<Query, Result>,
  query: () => QueryFor<Query, Asked>,
  { refusedText, ...options }: StatisticOptions & { refusedText?: string } = {},
) => useStatistic((asked: Query) => withTexts(request(asked), refusedText), query, options)
