import { onUnmounted } from 'vue'
import type { Route } from '@/pages'
import { once } from '@/shell/events'
import { onShow } from '@/shell/page'
import { jump } from '@/utils/navigate'

/** Gives the function that opens a search page. The wait for its keyword ends with that page, however it is left. */
export function useSearchPage(route: Route, take: (keyword: string) => unknown) {
  let stopWaiting: (() => void) | undefined
  const stop = () => stopWaiting?.()
  onShow(stop)
  onUnmounted(stop)

  return function openSearch() {
    stop()
    stopWaiting = once('search', take)
    jump(route)
  }
}
