import { onUnmounted } from 'vue'

/** A reload or a closed window asks first while `isAtRisk`. */
export function useUnloadWarning(isAtRisk: () => boolean) {
  const warn = (event: BeforeUnloadEvent) => {
    if (!isAtRisk()) return
    event.preventDefault()
    // Older browsers ask only when this is set.
    event.returnValue = true
  }
  addEventListener('beforeunload', warn)
  onUnmounted(() => removeEventListener('beforeunload', warn))
}
