import type { ApiEnvelope } from '@/api/envelope'
import { useStatistic } from '@/hooks/useStatistic'
import { showToast } from '@/shell/feedback'

export type Request<Query, Result> = (query: Query) => Promise<ApiEnvelope<Result | null>>

/**
 * The answer to a report's query, asked again whenever the query changes; the newest wins.
 * A refusal is told in the gateway's words, in `refusedText`, or with false only by the page.
 */
export const useReport = <Query extends object, Result>(
  request: Request<Query, Result>,
  query: () => Query,
  refusedText?: string | false,
) => useStatistic(request, query, message => refusedText !== false && showToast(refusedText ?? message))

/** The answer in the shape that twin reports share. */
export async function reshape<Given, Result>(
  request: Promise<ApiEnvelope<Given>>,
  read: (result: Given & {}) => Result,
): Promise<ApiEnvelope<Result | null>> {
  const answer = await request
  return { ...answer, result: answer.code === 200 && answer.result ? read(answer.result) : null }
}
