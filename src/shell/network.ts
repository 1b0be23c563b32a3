export const isOnline = () => navigator.onLine

/** Calls the listener when the connection goes or comes back; returns the unsubscribe function. */
export function onNetworkChange(listener: (isOnline: boolean) => unknown) {
  const controller = new AbortController()
  for (const name of ['online', 'offline'])
    addEventListener(name, () => listener(isOnline()), { signal: controller.signal })
  return () => controller.abort()
}
