/** Notifications. Whatever receives them (a service worker, a native build, the sandbox) delivers them here. */

export interface Notification {
  /** The text that the sender attached. */
  payload?: string
}

const nameOf = (kind: 'tap' | 'receive') => `push-${kind}`

const listen = (kind: 'tap' | 'receive') => (listener: (notification: Notification) => unknown) => {
  const hear = (event: Event) => void listener((event as CustomEvent<Notification>).detail)
  addEventListener(nameOf(kind), hear)
  return () => removeEventListener(nameOf(kind), hear)
}

export const onPushTap = listen('tap')
export const onPushReceive = listen('receive')

export const deliverPush = (kind: 'tap' | 'receive', notification: Notification = {}) =>
  void dispatchEvent(new CustomEvent(nameOf(kind), { detail: notification }))
