import { inject, onUnmounted, watch } from 'vue'
import type { BackSource } from '@/shell/navigation'
import { PAGE } from '@/shell/page'

/** While `isOpen`, the back key calls `close` and the page stays. What opened last closes first. */
export function useBackKey(isOpen: () => boolean, close: () => unknown) {
  const hooks = inject(PAGE, undefined)?.hooks.back
  const hook = (from: BackSource) => {
    if (from !== 'backbutton') return false
    close()
    return true
  }
  watch(isOpen, open => (open ? hooks?.add(hook) : hooks?.delete(hook)), { immediate: true, flush: 'sync' })
  onUnmounted(() => hooks?.delete(hook))
}
