import { getCurrentScope, onScopeDispose } from 'vue'

/**
 * The newest answer wins: `const isLatest = latest.start()` before a request, `if (!isLatest()) return` after it.
 * Made in a component, it also outdates what is under way when the component goes.
 */
export function createLatest() {
  let count = 0
  const cancel = () => void count++
  if (getCurrentScope()) onScopeDispose(cancel)
  return {
    start() {
      const mine = ++count
      return () => mine === count
    },
    /** Outdates every request that is under way. */
    cancel,
  }
}
