import { ref } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { showToast } from '@/shell/feedback'
import { createLatest } from '@/utils/latest'

export type LoadState = 'loading' | 'failed' | 'ready'

/**
 * The record that a screen is about. It is `failed` when it never came; one that is shown already stays when it can't be
 * read anew. A slow earlier answer never replaces a newer one.
 */
export function useRecord<Result>(
  request: () => Promise<ApiEnvelope<Result>>,
  take: (result: Result & {}) => unknown,
  {
    isLoud = true,
    empty,
  }: {
    isLoud?: boolean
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
      const { code, message, result: given } = await request()
      const result = given ?? empty
      if (!isLatest()) return
      if (code === 200 && result) {
        take(result)
        state.value = 'ready'
      } else if (isLoud) showToast(message || '获取信息失败')
    } finally {
      if (isLatest() && state.value === 'loading') state.value = 'failed'
    }
  }
  return { state, load }
}
