import type { WebSocket } from 'ws'
import { createLink } from '../../src/plugins/calling/webrtc/link.ts'
import type { Order, Packet, SignIn, Welcome } from '../../src/plugins/calling/webrtc/protocol.ts'
import { readSignature } from '../im/signature.ts'
import { parseRecord } from '../json.ts'
import { readValue } from '../requests/read.ts'
import { requestShapes } from '../requests/shapes.ts'
import type { State } from '../state.ts'
import { addPhone, handleOrder, removePhone } from './calls.ts'
import type { Line } from './state.ts'

/** How long a phone that lost its connection stays in its call. */
const RECONNECT_GRACE_MS = 15_000
const HEARTBEAT_MS = 10_000

const { callSignIn, callPacket } = requestShapes.frames

function openLine(state: State, userId: string) {
  const line: Line = {
    userId,
    link: createLink(order => handleOrder(state, line, order)),
    send: notice => line.link.send(notice),
  }
  return line
}

/** One connection of a phone. */
export function connectCalls(socket: WebSocket, state: State) {
  const { lines } = state.calls
  const send = (packet: object) => socket.send(JSON.stringify(packet))
  let line: Line | undefined
  let key = ''

  function signIn({ userId, userSig, phoneId, seen }: SignIn) {
    if (!userId || readSignature(state.im, userSig) !== userId) {
      send({ code: 70_003, errMsg: '登录签名无效' } satisfies Welcome)
      return socket.close()
    }
    key = `${userId} ${phoneId}`
    const known = lines.get(key)
    line = known ?? openLine(state, userId)
    lines.set(key, line)
    clearTimeout(line.dropTimer)
    line.socket?.close()
    line.socket = socket
    const iceServers = JSON.parse(process.env.ICE_SERVERS ?? '[]') as RTCIceServer[]
    send({ code: 0, seen: known?.link.seen(), iceServers } satisfies Welcome)
    line.link.resume(send, seen)
    if (!known) addPhone(state, line)
  }

  socket.addEventListener('message', ({ data }) => {
    try {
      const packet = parseRecord(String(data))
      if (!packet) return socket.close()
      if (!line) return signIn(readValue(packet, callSignIn, ['signIn']) as SignIn)
      line.link.receive(readValue(packet, callPacket, ['packet']) as Packet<Order>)
      line.link.confirm()
    } catch (error) {
      // A malformed packet: the app never sends one.
      console.warn('calls refused a packet:', (error as Error).message)
      socket.close()
    }
  })

  // Heartbeat: a phone that loses power or network sends no close frame.
  let isAlive = true
  socket.on('pong', () => (isAlive = true))
  const heartbeat = setInterval(() => {
    if (!isAlive) return socket.terminate()
    isAlive = false
    socket.ping()
  }, HEARTBEAT_MS)

  socket.addEventListener('close', () => {
    clearInterval(heartbeat)
    const left = line
    if (left?.socket !== socket) return
    left.link.pause()
    left.dropTimer = setTimeout(() => {
      lines.delete(key)
      removePhone(state, left)
    }, RECONNECT_GRACE_MS)
  })
}
