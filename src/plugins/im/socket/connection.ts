import { TimCode, type TimAnswer, type TimSdkEvent } from '../types'
import { addHost, dropHost } from './files'
import type { Answer, Args, Frame, Operation, Push, SignIn, Socket } from './protocol'

const ANSWER_MS = 15_000
const SILENCE_MS = 20_000
const LONGEST_PAUSE_MS = 30_000

/** What a call that got no answer is told. */
export const lost = { code: TimCode.noConnection, errMsg: '网络连接不可用' }

interface Waiting {
  text: string
  isSent: boolean
  /** Asking twice does no harm. */
  isRepeatable: boolean
  settle: (answer: TimAnswer) => unknown
}

export interface ConnectionHooks {
  open: () => Socket
  root: string
  /** Who signs in, and what the phone has seen so far. */
  signIn: () => SignIn
  onAnswer: (answer: Answer<'login'>) => unknown
  onPush: (push: Push) => unknown
  onEvent: (event: TimSdkEvent) => void
}

interface CallOptions<Name extends Operation> {
  /** Waits as long as it takes. */
  isPatient?: boolean
  /** Runs before anything that the service said later. */
  take?: (answer: Answer<Name>) => unknown
}

/** One signed-in connection that comes back by itself. */
export function createConnection(hooks: ConnectionHooks) {
  const waiting = new Map<number, Waiting>()
  let socket: Socket | undefined
  let isReady = false
  let lastId = 0
  let attempts = 0
  let heardAt = 0
  let retry: ReturnType<typeof setTimeout> | undefined
  let watch: ReturnType<typeof setInterval> | undefined
  let inbox: Promise<unknown> = Promise.resolve()

  function connect() {
    clearTimeout(retry)
    hooks.onEvent({ type: 'onConnecting' })
    const opened = hooks.open()
    socket = opened
    heardAt = Date.now()
    opened.addEventListener('open', () => {
      const signIn = hooks.signIn()
      const [, login] = prepare('login', signIn, answer => onLogin(opened, answer as Answer<'login'>))
      opened.send(login.text)
    })
    opened.addEventListener('message', ({ data }) => {
      heardAt = Date.now()
      inbox = inbox
        .then(() => opened === socket && take(JSON.parse(addHost(String(data), hooks.root)) as Frame))
        .catch(error => reportError(error))
    })
    opened.addEventListener('close', () => drop(opened))
  }

  async function take(frame: Frame) {
    if ('push' in frame) return hooks.onPush(frame.push)
    if ('kicked' in frame) {
      stop()
      hooks.onEvent({ type: 'onKickedOffline' })
      return
    }
    const call = waiting.get(frame.id)
    waiting.delete(frame.id)
    await call?.settle(frame.answer)
  }

  async function onLogin(opened: Socket, answer: Answer<'login'>) {
    if (opened !== socket) return
    if (answer.code !== 0) stop()
    await hooks.onAnswer(answer)
    if (answer.code !== 0 || opened !== socket) return
    isReady = true
    attempts = 0
    for (const call of waiting.values()) transmit(call)
    hooks.onEvent({ type: 'onConnectSuccess' })
  }

  function drop(closed: Socket) {
    if (closed !== socket) return
    socket = undefined
    isReady = false
    for (const [id, call] of waiting)
      if (call.isSent && !call.isRepeatable) {
        waiting.delete(id)
        void call.settle(lost)
      } else call.isSent = false
    hooks.onEvent({ type: 'onConnectFailed' })
    const pause = Math.min(500 * 2 ** attempts++, LONGEST_PAUSE_MS)
    retry = setTimeout(connect, pause * (0.5 + Math.random() / 2))
  }

  function transmit(call: Waiting) {
    if (!isReady || call.isSent) return
    call.isSent = true
    socket!.send(call.text)
  }

  function prepare(op: Operation, args: unknown, settle: Waiting['settle']): [id: number, call: Waiting] {
    const id = ++lastId
    const call: Waiting = {
      text: dropHost(JSON.stringify({ id, op, args }), hooks.root),
      isSent: op === 'login',
      isRepeatable: /^(get|check|search|download|sendMessage|markRead)/.test(op),
      settle,
    }
    waiting.set(id, call)
    return [id, call]
  }

  function call<Name extends Operation>(
    op: Name,
    args: Args<Name>,
    { isPatient, take }: CallOptions<Name> = {},
  ): Promise<Answer<Name>> {
    if (!watch) return Promise.resolve({ code: TimCode.notLoggedIn, errMsg: '未登录' } as Answer<Name>)
    return new Promise(resolve => {
      let deadline: ReturnType<typeof setTimeout> | undefined
      const [id, call] = prepare(op, args, async answer => {
        clearTimeout(deadline)
        await take?.(answer as Answer<Name>)
        resolve(answer as Answer<Name>)
      })
      if (!isPatient)
        deadline = setTimeout(() => {
          waiting.delete(id)
          resolve(lost as Answer<Name>)
        }, ANSWER_MS)
      transmit(call)
    })
  }

  /** A connection can die without a word: it is asked, and given up when it stays silent. */
  function check() {
    if (!socket) return
    const silence = Date.now() - heardAt
    if (silence > 2 * SILENCE_MS) {
      const dead = socket
      drop(dead)
      dead.close()
    } else if (isReady && silence > SILENCE_MS) void call('ping', undefined)
  }

  /** The phone is back in the hand or on the network: no need to sit out the pause. */
  function hurry() {
    if (!socket && watch && !document.hidden) connect()
  }

  function start() {
    if (watch) return
    watch = setInterval(check, SILENCE_MS / 2)
    addEventListener('online', hurry)
    document.addEventListener('visibilitychange', hurry)
    connect()
  }

  function stop() {
    clearInterval(watch)
    clearTimeout(retry)
    watch = undefined
    removeEventListener('online', hurry)
    document.removeEventListener('visibilitychange', hurry)
    const open = socket
    socket = undefined
    isReady = false
    open?.close()
    for (const { settle } of waiting.values()) void settle(lost)
    waiting.clear()
  }

  return { start, stop, call, isReady: () => isReady }
}
