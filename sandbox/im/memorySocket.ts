import type { Socket } from '../../src/plugins/keepConnected.ts'

type Listener = (event: { data: unknown }) => void

/** A connection without a network: what one end sends, the other hears a moment later. `later` is as long as that. */
export function connectInMemory(later: (arrive: () => void) => unknown = queueMicrotask) {
  let isOpen = true
  const listeners = [new Map<string, Listener[]>(), new Map<string, Listener[]>()] as const
  const tell = (end: 0 | 1, type: string, data?: unknown) =>
    listeners[end].get(type)?.forEach(listener => listener({ data }))

  const createEnd = (own: 0 | 1): Socket => ({
    send(text) {
      if (isOpen) later(() => isOpen && tell(own === 0 ? 1 : 0, 'message', text))
    },
    // What was said before still arrives.
    close: () => void later(cut),
    addEventListener(type: string, listener: Listener) {
      listeners[own].set(type, [...(listeners[own].get(type) ?? []), listener])
    },
  })

  /** The connection is lost; both ends hear it. */
  function cut() {
    if (!isOpen) return
    isOpen = false
    queueMicrotask(() => ([0, 1] as const).forEach(end => tell(end, 'close')))
  }

  later(() => tell(0, 'open'))
  return { phone: createEnd(0), service: createEnd(1), cut }
}
