import type { TrtAnswer } from '../types'
import { createLink } from './link'
import type { Notice, Order, Packet, SignIn, Socket, Welcome } from './protocol'

const HEARTBEAT_MS = 10_000
const LONGEST_PAUSE_MS = 15_000

export const notLoggedIn: TrtAnswer = { code: 6014, errMsg: '通话服务未登录' }

/** A random name. Unlike `randomUUID` it also works where the app is served without encryption. */
export const makeId = () =>
  Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(36)).join('')

interface LineHooks {
  open: () => Socket
  signature: () => Pick<SignIn, 'userId' | 'userSig'>
  onNotice: (notice: Notice) => void
  onWelcome: (welcome: Welcome) => void
  /** The service was without this phone for too long: what it was told is gone, and so is the call. */
  onForgotten: () => void
}

/** The connection of one signed-in user; it comes back by itself. */
export function openLine({ open, signature, onNotice, onWelcome, onForgotten }: LineHooks) {
  const phoneId = makeId()
  let link = createLink<Order, Notice>(onNotice)
  let socket: Socket | undefined
  let isKnown = false
  let isSilent = false
  let attempts = 0
  let retry: ReturnType<typeof setTimeout> | undefined
  let settle: (answer: TrtAnswer) => void
  const ready = new Promise<TrtAnswer>(resolve => (settle = resolve))

  function connect() {
    clearTimeout(retry)
    const opened = open()
    let isWelcome = false
    socket = opened
    isSilent = false
    opened.addEventListener('open', () =>
      opened.send(JSON.stringify({ ...signature(), phoneId, seen: link.seen() } satisfies SignIn)),
    )
    opened.addEventListener('message', ({ data }) => {
      if (opened !== socket) return
      isSilent = false
      const packet: unknown = JSON.parse(String(data))
      if (isWelcome) return link.receive(packet as Packet<Notice>)
      isWelcome = true
      greet(opened, packet as Welcome)
    })
    opened.addEventListener('close', () => lose(opened))
  }

  function greet(opened: Socket, welcome: Welcome) {
    onWelcome(welcome)
    if (welcome.code !== 0) return close(welcome)
    attempts = 0
    const isForgotten = isKnown && welcome.seen === undefined
    if (isForgotten) link = createLink(onNotice)
    isKnown = true
    link.resume(packet => opened.send(JSON.stringify(packet)), welcome.seen ?? 0)
    if (isForgotten) onForgotten()
    settle({ code: 0 })
  }

  function lose(lost: Socket) {
    if (lost !== socket) return
    socket = undefined
    link.pause()
    retry = setTimeout(connect, Math.min(500 * 2 ** attempts++, LONGEST_PAUSE_MS))
  }

  /** A connection can die without a word. */
  const heartbeat = setInterval(() => {
    const asked = socket
    if (asked && isSilent) {
      lose(asked)
      asked.close()
    } else {
      isSilent = true
      link.confirm()
    }
  }, HEARTBEAT_MS)

  /** The phone is back in the hand or on the network: no need to sit out the pause. */
  const hurry = () => {
    if (!socket && !document.hidden) connect()
  }
  addEventListener('online', hurry)
  document.addEventListener('visibilitychange', hurry)

  function close(reason: TrtAnswer = notLoggedIn) {
    clearInterval(heartbeat)
    clearTimeout(retry)
    removeEventListener('online', hurry)
    document.removeEventListener('visibilitychange', hurry)
    const closed = socket
    socket = undefined
    closed?.close()
    settle(reason)
  }

  connect()
  return { ready, close: () => close(), send: (order: Order) => link.send(order) }
}
