import { keepConnected, type Socket } from '../../keepConnected'
import { readAnswer, readPush } from '../incoming'
import type { Answer, Args, Operation } from '../protocol'
import { answerMs, lost, type CallOptions, type Connection, type ConnectionHooks } from '../service'
import { TimCode, type TimAnswer } from '../types'
import { addHost, dropHost } from './files'
import type { Frame } from './frames'
import type { Address } from './service'

const BEAT_MS = 20_000

interface Waiting {
  op: Operation
  text: string
  isSent: boolean
  /** Idempotent: it is sent again after a reconnect. */
  isRepeatable: boolean
  isWanted?: () => boolean
  reply: (answer: TimAnswer) => unknown
}

export function createConnection({ open, root }: Address, hooks: ConnectionHooks): Connection {
  const waiting = new Map<number, Waiting>()
  let line: ReturnType<typeof keepConnected> | undefined
  let transmitNow: ((text: string) => void) | undefined
  let lastId = 0
  let inbox: Promise<unknown> = Promise.resolve()

  function signIn(socket: Socket) {
    const [, login] = prepare('login', hooks.signIn(), answer => onLogin(socket, answer as Answer<'login'>))
    socket.send(login.text)
  }

  function receive(text: string, socket: Socket) {
    inbox = inbox
      .then(() => line?.isCurrent(socket) && take(JSON.parse(addHost(text, root)) as Frame))
      .catch(error => reportError(error))
  }

  async function take(frame: Frame) {
    if ('push' in frame) return hooks.onPush(readPush(frame.push))
    if ('kicked' in frame) {
      stop()
      hooks.onEvent({ type: 'onKickedOffline' })
      return
    }
    const call = waiting.get(frame.id)
    waiting.delete(frame.id)
    await call?.reply(readAnswer(call.op, frame.answer))
  }

  async function onLogin(socket: Socket, answer: Answer<'login'>) {
    if (!line?.isCurrent(socket)) return
    if (answer.code !== TimCode.ok) stop()
    await hooks.onAnswer(answer)
    if (!line?.isCurrent(socket)) return
    line.resetPause()
    transmitNow = text => socket.send(text)
    for (const [id, call] of waiting)
      if (call.isWanted?.() === false) {
        waiting.delete(id)
        void call.reply(lost)
      } else transmit(call)
    hooks.onEvent({ type: 'onConnectSuccess' })
  }

  function pause() {
    transmitNow = undefined
    hooks.onLost()
    for (const [id, call] of waiting)
      if (call.isSent && !call.isRepeatable) {
        waiting.delete(id)
        void call.reply(lost)
      } else call.isSent = false
  }

  function transmit(call: Waiting) {
    if (!transmitNow || call.isSent) return
    call.isSent = true
    transmitNow(call.text)
  }

  function prepare(op: Operation, args: unknown, reply: Waiting['reply']): [id: number, call: Waiting] {
    const id = ++lastId
    const call: Waiting = {
      op,
      text: dropHost(JSON.stringify({ id, op, args }), root),
      isSent: op === 'login',
      isRepeatable: /^(get|check|search|download|sendMessage|withdraw|markRead)/.test(op),
      reply,
    }
    waiting.set(id, call)
    return [id, call]
  }

  function call<Name extends Operation>(
    op: Name,
    args: Args<Name>,
    { isPatient, isWanted, take }: CallOptions<Name> = {},
  ): Promise<Answer<Name>> {
    if (!line) return Promise.resolve({ code: TimCode.notLoggedIn, errMsg: '未登录' } as Answer<Name>)
    return new Promise(resolve => {
      let deadline: ReturnType<typeof setTimeout> | undefined
      const [id, call] = prepare(op, args, async answer => {
        clearTimeout(deadline)
        await take?.(answer as Answer<Name>)
        resolve(answer as Answer<Name>)
      })
      call.isWanted = isWanted
      if (!isPatient)
        deadline = setTimeout(() => {
          waiting.delete(id)
          resolve(lost as Answer<Name>)
        }, answerMs())
      transmit(call)
    })
  }

  function start() {
    line ??= keepConnected({
      open,
      onOpen: signIn,
      onMessage: receive,
      onLost: pause,
      ping: () => void (transmitNow && call('ping', undefined)),
      beatMs: BEAT_MS,
    })
  }

  function stop() {
    line?.close()
    line = undefined
    transmitNow = undefined
    hooks.onLost()
    for (const { reply } of waiting.values()) void reply(lost)
    waiting.clear()
  }

  return { start, stop, call, check: () => line?.check(), isReady: () => !!transmitNow }
}
