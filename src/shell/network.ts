export const isOnline = () => navigator.onLine

/** The first requests over a line that has just come back may still fail. */
const SETTLE_MS = 3000

/**
 * Calls the listener when the connection goes or comes back, and once more when it has settled; returns the unsubscribe
 * function.
 */
export function onNetworkChange(listener: (isOnline: boolean) => unknown) {
  const controller = new AbortController()
  const { signal } = controller
  const tell = () => signal.aborted || listener(isOnline())
  for (const name of ['online', 'offline']) addEventListener(name, tell, { signal })
  addEventListener('online', () => setTimeout(tell, SETTLE_MS), { signal })
  return () => controller.abort()
}

/** Ends early when the network comes back. */
export function waitForRetry(pauseMs: number) {
  return new Promise<void>(resolve => {
    const timer = setTimeout(finish, pauseMs)
    const stopListening = onNetworkChange(isBack => isBack && finish())
    function finish() {
      clearTimeout(timer)
      stopListening()
      resolve()
    }
  })
}

let transfers = 0
/** Whether loading the page anew would cut something off. */
export const isTransferring = () => transfers > 0

export function countTransfer<T>(transfer: Promise<T>) {
  transfers++
  return transfer.finally(() => transfers--)
}
