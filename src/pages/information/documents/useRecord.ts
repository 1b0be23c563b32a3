import { ref } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { showToast } from '@/shell/feedback'

/**
 * The record that a screen is about. It is `failed` when it never came; one that stands already stays when it can't be
 * read anew. A slow earlier answer never replaces a newer one.
 */
export function useRecord<Result>(
  ask: () => Promise<ApiEnvelope<Result>>,
  take: (result: Result & {}) => unknown,
) {
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  let newest = 0

  async function load() {
    const mine = ++newest
    if (state.value === 'failed') state.value = 'loading'
    try {
      const { code, message, result } = await ask()
      if (mine !== newest) return
      if (code !== 200 || !result) return showToast(message || '获取信息失败')
      take(result)
      state.value = 'ready'
    } finally {
      if (mine === newest && state.value === 'loading') state.value = 'failed'
    }
  }
  return { state, load }
}
