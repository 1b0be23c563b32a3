import { inject, onUnmounted, watch } from 'vue'
import { keepHistory, type BackSource, type PageWindow } from '@/shell/navigation'
import { PAGE } from '@/shell/page'

/** From now on the back key calls `close`, and the page stays, until the returned function is called. */
export function takeBackKey(page: PageWindow | undefined, close: () => unknown) {
  const hook = (from: BackSource) => {
    if (from !== 'backbutton') return false
    close()
    return true
  }
  page?.hooks.back.add(hook)
  void keepHistory()
  return () => void page?.hooks.back.delete(hook)
}

/** For what opens and closes on a page: while `isOpen`, the back key closes it. What opened last closes first. */
export function useBackKey(isOpen: () => boolean, close: () => unknown) {
  const page = inject(PAGE, undefined)
  let giveBack: (() => void) | undefined
  const follow = (open: boolean) => {
    giveBack?.()
    giveBack = open ? takeBackKey(page, close) : undefined
  }
  watch(isOpen, follow, { immediate: true, flush: 'sync' })
  onUnmounted(() => follow(false))
}
