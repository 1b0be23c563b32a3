/** The one way to tell a refusal: a toast with the answer's message, unless the caller says `isSilent`. */
import { isAccepted, type Accepted, type ApiEnvelope } from '@/api/envelope'
import { RequestFailure } from '@/api/http'
import { showToast } from '@/shell/feedback'

export interface RefusalOptions {
  /** No toast for a refusal: the page shows it itself, or can do without the answer. */
  isSilent?: boolean
}

export interface WriteOptions extends RefusalOptions {
  /**
   * Reads again what the request is about. After a refusal somebody else may have changed it; without an answer the
   * request may have arrived, and a toggle would take it back.
   */
  readAgain?: () => unknown
}

/** Without the gateway's own answer nobody knows what became of a request; a 4xx turned it away. */
export const mayHaveArrived = ({ status }: RequestFailure) => status < 400 || status >= 500

type Request<Result> = Promise<ApiEnvelope<Result>>

/** Whether the gateway accepted. If not, the user reads why. */
export function checkAnswer<Result>(
  answer: ApiEnvelope<Result>,
  { isSilent = false }: RefusalOptions = {},
): answer is Accepted<Result> {
  if (isAccepted(answer)) return true
  if (!isSilent) showToast(answer.message || '操作失败')
  return false
}

/** For a request outside the hooks: the answer when the gateway accepted. Otherwise `undefined`, and the user has read why. */
export async function accepted<Result>(request: Request<Result>, options?: WriteOptions) {
  try {
    const answer = await request
    if (checkAnswer(answer, options)) return answer
    void options?.readAgain?.()
  } catch (error) {
    if (!(error instanceof RequestFailure)) throw error
    if (mayHaveArrived(error)) void options?.readAgain?.()
  }
}

/** For a screen with words of its own: `refused` becomes the answer's message, and `failed` is shown when none comes. */
export async function withTexts<Result>(request: Request<Result>, refused?: string, failed?: string) {
  const answer = await withReason(request, '', failed)
  return refused === undefined ? answer : { ...answer, message: refused, reason: answer.message }
}

/** The same for a change. Its user can only mend what he knows: `refused` stands in for a reason that is missing. */
export async function withReason<Result>(request: Request<Result>, refused: string, failed?: string) {
  try {
    const answer = await request
    return { ...answer, message: answer.message || refused }
  } catch (error) {
    // A 401 has its own toast about the expired login, which must stay.
    if (failed && error instanceof RequestFailure && error.status !== 401) showToast(failed)
    throw error
  }
}
