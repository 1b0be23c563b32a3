/** The service may let only one page of an account be online: then the newest tab is, and the others rest. */
import { getItem, setItem } from '@/shell/storage'

const KEY = 'im_tab'
const own = Math.random().toString(36).slice(2)

export const openTab = () => ({
  takeOver: () => setItem(KEY, own),
  /** Whether another tab of this browser has signed in since. Another phone has not: it can't write here. */
  isOtherOnline: () => !['', own].includes(getItem<string>(KEY)),
  whenVisited,
})

/** Resolves when the user turns to this tab again. */
const whenVisited = () =>
  new Promise<void>(resolve => {
    const controller = new AbortController()
    function finish() {
      if (document.visibilityState === 'hidden') return
      controller.abort()
      resolve()
    }
    addEventListener('focus', finish, { signal: controller.signal })
    document.addEventListener('visibilitychange', finish, { signal: controller.signal })
  })
