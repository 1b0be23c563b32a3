import { keepConnected, type Socket } from '../../keepConnected'
import type { TrtAnswer } from '../types'
import { createLink } from './link'
import type { Notice, Order, Packet, SignIn, Welcome } from './protocol'

const BEAT_MS = 10_000
/** After so long without a connection the service takes the phone out of its call. */
const GRACE_MS = 15_000

export const notLoggedIn: TrtAnswer = { code: 6014, errMsg: '通话服务未登录' }

/** A random name. Unlike `randomUUID` it also works where the app is served without encryption. */
export const makeId = () =>
  Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(36)).join('')

interface LineHooks {
  open: () => Socket
  signature: () => Pick<SignIn, 'userId' | 'userSig'>
  onNotice: (notice: Notice) => void
  onWelcome: (welcome: Welcome) => void
  /** The phone has been without a connection for so long that it is no longer in its call. */
  onDropped: () => void
  /** It is back, and the service has dropped its state meanwhile. */
  onForgotten: () => void
}

/** The connection of one signed-in user; it comes back by itself. */
export function openLine({ open, signature, onNotice, onWelcome, onDropped, onForgotten }: LineHooks) {
  const phoneId = makeId()
  let link = createLink<Order, Notice>(onNotice)
  let isWelcome = false
  let isKnown = false
  let grace: ReturnType<typeof setTimeout> | undefined
  let report: (answer: TrtAnswer) => void
  const ready = new Promise<TrtAnswer>(resolve => (report = resolve))

  function signIn(socket: Socket) {
    isWelcome = false
    socket.send(JSON.stringify({ ...signature(), phoneId, seen: link.seen() } satisfies SignIn))
  }

  function receive(text: string, socket: Socket) {
    const packet: unknown = JSON.parse(text)
    if (isWelcome) return link.receive(packet as Packet<Notice>)
    isWelcome = true
    greet(socket, packet as Welcome)
  }

  function greet(socket: Socket, welcome: Welcome) {
    onWelcome(welcome)
    if (welcome.code !== 0) return close(welcome)
    connection.resetPause()
    clearTimeout(grace)
    grace = undefined
    const isForgotten = isKnown && welcome.seen === undefined
    if (isForgotten) link = createLink(onNotice)
    isKnown = true
    link.resume(packet => socket.send(JSON.stringify(packet)), welcome.seen ?? 0)
    if (isForgotten) onForgotten()
    report({ code: 0 })
  }

  const connection = keepConnected({
    open,
    onOpen: signIn,
    onMessage: receive,
    onLost() {
      link.pause()
      // Attempts to reconnect are lost, too.
      grace ??= setTimeout(onDropped, GRACE_MS)
    },
    ping: () => link.confirm(),
    beatMs: BEAT_MS,
  })

  function close(reason: TrtAnswer = notLoggedIn) {
    clearTimeout(grace)
    connection.close()
    report(reason)
  }

  return { ready, close: () => close(), send: (order: Order) => link.send(order) }
}
