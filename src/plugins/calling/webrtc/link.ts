import type { Packet } from './protocol'

/** A reliable channel across reconnects: messages are numbered, acknowledged and resent, and arrive once. */
export function createLink<Out, In>(deliver: (body: In) => void) {
  let sent = 0
  let seen = 0
  let write: ((packet: Packet<Out>) => void) | undefined
  /** Not confirmed by the other end yet. */
  let waiting: { number: number; body: Out }[] = []

  return {
    seen: () => seen,
    send(body: Out) {
      const message = { number: ++sent, body }
      waiting.push(message)
      write?.({ ...message, seen })
    },
    /** Goes on over a new connection, with what the other end has not seen. */
    resume(next: (packet: Packet<Out>) => void, seenThere: number) {
      write = next
      waiting = waiting.filter(({ number }) => number > seenThere)
      for (const message of waiting) next({ ...message, seen })
    },
    pause: () => void (write = undefined),
    /** Sends an acknowledgement, which is also the heartbeat. */
    confirm: () => write?.({ seen }),
    receive({ number, body, seen: seenThere }: Packet<In>) {
      waiting = waiting.filter(message => message.number > seenThere)
      if (number !== seen + 1) return
      seen = number
      deliver(body!)
    },
  }
}

export type Link<Out, In> = ReturnType<typeof createLink<Out, In>>
