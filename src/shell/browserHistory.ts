/**
 * The browser's history has one entry for each page of the stack, so that its back button is the phone's back key.
 */

let depth = 0
let arrived: (() => void) | undefined
const ARRIVAL_MS = 1000

/**
 * Links in an embedded web page add history entries that the app does not count. Where the browser can list the app's
 * own entries (`navigation`), it goes back by those.
 */
function goBack(steps: number) {
  const { navigation } = window
  const target = navigation?.entries()[navigation.currentEntry!.index - steps]
  if (!target) return history.go(-steps)
  // The user's own press may be quicker.
  navigation.traverseTo(target.key).committed?.catch(() => undefined)
}

/** Makes the history as deep as the stack is now. */
export async function setHistoryDepth(wanted: number) {
  while (depth < wanted) history.pushState({ depth: ++depth }, '')
  if (depth === wanted) return
  const steps = depth - wanted
  depth = wanted
  await new Promise<void>(resolve => {
    const timer = setTimeout(resolve, ARRIVAL_MS)
    arrived = () => {
      clearTimeout(timer)
      resolve()
    }
    goBack(steps)
  })
  arrived = undefined
}

/** Calls `back` when the user presses the browser's back button. */
export function listenToBackButton(back: () => void) {
  // After a reload the browser still stands where the old stack ended.
  depth = (history.state as { depth?: number } | null)?.depth ?? 0
  addEventListener('popstate', event => {
    if (arrived) return arrived()
    const now = (event.state as { depth?: number } | null)?.depth ?? 0
    const isBack = now < depth
    depth = now
    if (isBack) back()
  })
}
