import { ref } from 'vue'
import { isAccepted, noResult, type ApiEnvelope } from '@/api/envelope'
import { createLatest } from '@/utils/latest'
import { checkAnswer, type RefusalOptions } from '@/utils/refusals'

export type LoadState = 'loading' | 'failed' | 'ready'

/**
 * The record that a screen is about. It is `failed` when it never came; one that is shown already stays when it can't be
 * read anew. A slow earlier answer never replaces a newer one.
 */
export function useRecord<Result>(
  request: () => Promise<ApiEnvelope<Result>>,
  take: (result: Result & {}) => unknown,
  {
    isSilent,
    empty,
  }: RefusalOptions & {
    /** Stands for an accepted answer without a result, which otherwise counts as a failure. */
    empty?: Result & {}
  } = {},
) {
  const state = ref<LoadState>('loading')
  const latest = createLatest()

  async function load() {
    const isLatest = latest.start()
    if (state.value === 'failed') state.value = 'loading'
    try {
      const answer = await request()
      if (!isLatest()) return
      const result = isAccepted(answer) ? (answer.result ?? empty) : undefined
      if (result) {
        take(result)
        state.value = 'ready'
      } else checkAnswer(isAccepted(answer) ? noResult : answer, { isSilent })
    } finally {
      if (isLatest() && state.value === 'loading') state.value = 'failed'
    }
  }
  return { state, load }
}
