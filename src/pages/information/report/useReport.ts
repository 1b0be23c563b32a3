import { isAccepted, type ApiEnvelope } from '@/api/envelope'
import { useStatistic } from '@/hooks/useStatistic'
import { withTexts, type RefusalOptions } from '@/utils/refusals'

export type Request<Query, Result> = (query: Query) => Promise<ApiEnvelope<Result | null>>

/**
 * The answer to a report's query, asked again whenever the query changes; the newest wins.
 * A refusal is told in the gateway's words, or in `refusedText`.
 */
export const useReport = <Query extends object, Result>(
  request: Request<Query, Result>,
  query: () => Query,
  { refusedText, isSilent }: RefusalOptions & { refusedText?: string } = {},
) => useStatistic(asked => withTexts(request(asked), refusedText), query, { isSilent })

/** The answer in the shape that twin reports share. */
export async function reshape<Given, Result>(
  request: Promise<ApiEnvelope<Given>>,
  read: (result: Given & {}) => Result,
): Promise<ApiEnvelope<Result | null>> {
  const answer = await request
  return { ...answer, result: isAccepted(answer) && answer.result ? read(answer.result) : null }
}
