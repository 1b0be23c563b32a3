/**
 * Notifications. A browser has none for an app that is closed: a native build dispatches the window event `push-tap`,
 * with the notification as its `detail`, when the user taps one.
 */

export interface Notification {
  /** The text that the sender attached. */
  payload?: string
}

/** Returns the unsubscribe function. */
export function onPushTap(listener: (notification: Notification) => unknown) {
  const hear = (event: Event) => void listener((event as CustomEvent<Notification | null>).detail ?? {})
  addEventListener('push-tap', hear)
  return () => removeEventListener('push-tap', hear)
}
