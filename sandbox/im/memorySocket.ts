import type { Socket } from '../../src/plugins/keepConnected.ts'

type Listener = (event: { data: unknown }) => void

/** A connection without a network: what one end sends, the other hears a moment later. */
export function connectInMemory() {
  let isOpen = true
  const listeners = [new Map<string, Listener[]>(), new Map<string, Listener[]>()] as const
  const tell = (end: 0 | 1, type: string, data?: unknown) =>
    listeners[end].get(type)?.forEach(listener => listener({ data }))

  const createEnd = (own: 0 | 1): Socket => ({
    send(text) {
      if (isOpen) queueMicrotask(() => isOpen && tell(own === 0 ? 1 : 0, 'message', text))
    },
    // What was said before still arrives.
    close: () => queueMicrotask(cut),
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

  queueMicrotask(() => tell(0, 'open'))
  return { phone: createEnd(0), service: createEnd(1), cut }
}
