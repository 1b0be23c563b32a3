export const isOnline = () => navigator.onLine

/** Calls the listener when the connection goes or comes back; returns the unsubscribe function. */
export function onNetworkChange(listener: (isOnline: boolean) => unknown) {
  const controller = new AbortController()
  for (const name of ['online', 'offline'])
    addEventListener(name, () => listener(isOnline()), { signal: controller.signal })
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
