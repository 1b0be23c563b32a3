import { computed, shallowReactive } from 'vue'
import { feedback, showToast } from '@/shell/feedback'

/** A tap this soon after the first is the same tap twice, and needs no answer of its own. */
const DOUBLE_TAP_MS = 400

/**
 * Stops an action from running twice: from the tap to its last answer, however it ends. The key tells the actions of a
 * page apart, so that they run side by side: run(() => remove(row), `remove ${row.id}`). Those that must wait for each
 * other share a key, and the user reads that the page is busy.
 */
export function useGuard() {
  const startTimes = shallowReactive(new Map<string, number>())

  async function run(work: () => Promise<unknown>, key = '') {
    const startTime = startTimes.get(key)
    if (startTime !== undefined) {
      if (performance.now() - startTime > DOUBLE_TAP_MS && !feedback.notice)
        showToast('正在处理，请稍候', 1500, false)
      return
    }
    startTimes.set(key, performance.now())
    try {
      await work()
    } finally {
      startTimes.delete(key)
    }
  }
  return { isBusy: computed(() => startTimes.size > 0), run }
}
