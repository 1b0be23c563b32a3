/** The part of a WebSocket that both ends use. */
export interface Socket {
  send(text: string): void
  close(): void
  addEventListener(type: 'message', listener: (event: { data: unknown }) => void): void
  addEventListener(type: 'open' | 'close', listener: () => void): void
}

interface Hooks {
  open: () => Socket
  onOpen: (socket: Socket) => void
  onMessage: (text: string, socket: Socket) => void
  onLost: () => void
  /** Asks the service for a sign of life; one that stays silent until the next beat is given up. */
  ping: () => void
  beatMs: number
}

const FIRST_PAUSE_MS = 500
const LONGEST_PAUSE_MS = 15_000

/** A connection that comes back by itself until it is closed. */
export function keepConnected({ open, onOpen, onMessage, onLost, ping, beatMs }: Hooks) {
  let socket: Socket | undefined
  let isSilent = false
  let attempts = 0
  let retry: ReturnType<typeof setTimeout> | undefined

  function connect() {
    clearTimeout(retry)
    const opened = open()
    socket = opened
    isSilent = false
    opened.addEventListener('open', () => onOpen(opened))
    opened.addEventListener('message', ({ data }) => {
      if (opened !== socket) return
      isSilent = false
      onMessage(String(data), opened)
    })
    opened.addEventListener('close', () => lose(opened))
  }

  function lose(lost: Socket) {
    if (lost !== socket) return
    socket = undefined
    onLost()
    const pause = Math.min(FIRST_PAUSE_MS * 2 ** attempts++, LONGEST_PAUSE_MS)
    // Not all phones at once after an outage.
    retry = setTimeout(connect, pause * (0.5 + Math.random() / 2))
  }

  /** A connection can die without a word. */
  const heartbeat = setInterval(() => {
    const asked = socket
    if (!asked) return
    if (isSilent) {
      lose(asked)
      asked.close()
    } else {
      isSilent = true
      ping()
    }
  }, beatMs)

  /** The phone is back in the hand or on the network: no need to sit out the pause. */
  const hurry = () => {
    if (!socket && !document.hidden) connect()
  }
  addEventListener('online', hurry)
  document.addEventListener('visibilitychange', hurry)

  connect()
  return {
    isCurrent: (other: Socket) => other === socket,
    /** The service has taken the user in: after the next loss the pauses start short again. */
    settle: () => void (attempts = 0),
    close() {
      clearInterval(heartbeat)
      clearTimeout(retry)
      removeEventListener('online', hurry)
      document.removeEventListener('visibilitychange', hurry)
      const closed = socket
      socket = undefined
      closed?.close()
    },
  }
}
