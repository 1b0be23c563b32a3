import { getCurrentScope, nextTick, onScopeDispose } from 'vue'

/**
 * The newest answer wins: `const isLatest = latest.start()` before a request, `if (!isLatest()) return` after it.
 * Made in a component, it also outdates what is under way when the component goes.
 */
export function createLatest() {
  let count = 0
  let isNew = false
  const cancel = () => void count++
  if (getCurrentScope()) onScopeDispose(cancel)
  return {
    start() {
      const mine = ++count
      isNew = true
      void nextTick(() => (isNew = false))
      return () => mine === count
    },
    /** True in the tick of a request: a page that opens asks, hears that it is shown, and need not ask again. */
    hasJustStarted: () => isNew,
    /** Outdates every request that is under way. */
    cancel,
  }
}
