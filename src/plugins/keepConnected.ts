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
  /** Asks the service for a sign of life; a connection that stays silent is replaced. */
  ping: () => void
  beatMs: number
}

const FIRST_PAUSE_MS = 500
const LONGEST_PAUSE_MS = 15_000
/** How long an urgent check waits for a sign of life. */
const CHECK_MS = 3000

/** A socket that reconnects by itself until it is closed. */
export function keepConnected({ open, onOpen, onMessage, onLost, ping, beatMs }: Hooks) {
  let socket: Socket | undefined
  /** When the connection is given up, unless it says something before. */
  let deadline: { at: number; timer: ReturnType<typeof setTimeout> } | undefined
  let attempts = 0
  let retry: ReturnType<typeof setTimeout> | undefined

  function connect() {
    clearTimeout(retry)
    const opened = open()
    socket = opened
    opened.addEventListener('open', () => onOpen(opened))
    opened.addEventListener('message', ({ data }) => {
      if (opened !== socket) return
      clearDeadline()
      onMessage(String(data), opened)
    })
    opened.addEventListener('close', () => lose(opened))
  }

  function lose(lost: Socket) {
    if (lost !== socket) return
    socket = undefined
    clearDeadline()
    onLost()
    const pause = Math.min(FIRST_PAUSE_MS * 2 ** attempts++, LONGEST_PAUSE_MS)
    // Jitter, so that phones don't all reconnect at once after an outage.
    retry = setTimeout(connect, pause * (0.5 + Math.random() / 2))
  }

  function clearDeadline() {
    clearTimeout(deadline?.timer)
    deadline = undefined
  }

  /** A connection can die without a close event: only an unanswered ping shows it. */
  function expectAnswer(withinMs: number) {
    const asked = socket
    const at = performance.now() + withinMs
    if (!asked || (deadline && deadline.at <= at)) return
    clearDeadline()
    const giveUp = () => {
      lose(asked)
      asked.close()
    }
    deadline = { at, timer: setTimeout(giveUp, withinMs) }
    ping()
  }

  const heartbeat = setInterval(() => expectAnswer(beatMs), beatMs)

  /** Tests the connection now, or reconnects without sitting out the pause. */
  const check = () => (socket ? expectAnswer(CHECK_MS) : connect())
  const checkIfVisible = () => void (document.hidden || check())
  addEventListener('online', checkIfVisible)
  document.addEventListener('visibilitychange', checkIfVisible)

  connect()
  return {
    check,
    isCurrent: (other: Socket) => other === socket,
    /** After a successful login: the next reconnection begins with a short pause again. */
    resetPause: () => void (attempts = 0),
    close() {
      clearInterval(heartbeat)
      clearDeadline()
      clearTimeout(retry)
      removeEventListener('online', checkIfVisible)
      document.removeEventListener('visibilitychange', checkIfVisible)
      const closed = socket
      socket = undefined
      closed?.close()
    },
  }
}
