/** For screens that tell of a failure in their own words, never in the gateway's. */
import type { ApiEnvelope } from '@/api/envelope'
import { RequestFailure } from '@/api/http'
import { showToast } from '@/shell/feedback'

type Request<Result> = Promise<ApiEnvelope<Result>>

/**
 * The answer with `refused` as its message (without one the gateway's own), for the form, record or list that shows it.
 * `failed` is shown when no answer comes.
 */
export async function withTexts<Result>(request: Request<Result>, refused?: string, failed?: string) {
  try {
    const answer = await request
    return { ...answer, message: refused ?? answer.message }
  } catch (error) {
    // A 401 has its own toast about the expired login, which must stay.
    if (failed && error instanceof RequestFailure && error.status !== 401) showToast(failed)
    throw error
  }
}

/** The answer when the gateway accepted. Otherwise nothing, and the user has read one of the two texts. */
export async function accepted<Result>(request: Request<Result>, refused: string, failed?: string) {
  try {
    const answer = await withTexts(request, refused, failed)
    if (answer.code === 200) return answer
    showToast(refused)
  } catch (error) {
    if (!(error instanceof RequestFailure)) throw error
  }
}
