import type { Answer, Args, Operation } from '../../src/plugins/im/protocol.ts'
import type { Frame, Request } from '../../src/plugins/im/socket/frames.ts'
import { TimCode, type TimAnswer } from '../../src/plugins/im/types.ts'
import type { Socket } from '../../src/plugins/keepConnected.ts'
import { parseRecord } from '../json.ts'
import { readValue } from '../requests/read.ts'
import { requestShapes } from '../requests/shapes.ts'
import { conversationFor, conversations } from './conversations.ts'
import { friendGroups } from './friendGroups.ts'
import { friends } from './friends.ts'
import { groups } from './groups.ts'
import { messages } from './messages.ts'
import { done, refusal, type Handlers } from './operation.ts'
import { readSignature } from './signature.ts'
import { saveAccount, type Account, type ImState, type Session } from './state.ts'

const EVENTS_PER_PUSH = 200

const handlers: Handlers<Exclude<Operation, 'login'>> = {
  ping: () => done,
  ...messages,
  ...conversations,
  ...friends,
  ...friendGroups,
  ...groups,
}

const conversationsOf = (im: ImState, account: Account, ids: Iterable<string>) => {
  const all = [...new Set(ids)]
  const listed = all
    .map(id => conversationFor(im, account, id))
    .filter(found => found?.lastMessage !== undefined)
  const kept = new Set(listed.map(found => found!.conversationId))
  return { conversations: listed.map(found => found!), removed: all.filter(id => !kept.has(id)) }
}

/** Sends what the phone has not heard yet. */
function pushPending(im: ImState, account: Account, session: Session) {
  const { timeline } = account
  while (session.seq < timeline.length) {
    const batch = timeline.slice(session.seq, session.seq + EVENTS_PER_PUSH)
    session.seq += batch.length
    const idsOf = (entries: typeof batch) => entries.flatMap(({ conversationId }) => conversationId ?? [])
    const { conversations, removed } = conversationsOf(im, account, idsOf(batch))
    session.send({
      push: {
        seq: session.seq,
        events: batch.map(({ event }) => event?.()).filter(event => event !== undefined),
        conversations,
        // One that somebody has written in since is listed, too.
        removed: [...removed, ...idsOf(batch.filter(({ isCleared }) => isCleared))],
        isCaughtUp: session.seq === timeline.length,
      },
    })
  }
}

/** Throws on an unknown operation, and on arguments of the wrong shape. */
function readArgs({ op, args }: Request) {
  const shapes = requestShapes.frames.im.fields!
  if (!Object.hasOwn(shapes, op)) throw new Error('no such operation')
  const shape = shapes[op]!
  return (shape.fields && readValue(args ?? {}, shape, [op])) as Request['args']
}

/** One phone's connection. */
export function connectIm(socket: Socket, im: ImState) {
  let account: Account | undefined
  let session: Session | undefined

  const send = (frame: Frame) => socket.send(JSON.stringify(frame))

  function login({ userId, userSig, device, isResume, epoch, seq }: Args<'login'>): Answer<'login'> {
    if (!userId || readSignature(im, userSig) !== userId) return refusal(TimCode.badSignature, '登录签名无效')
    if (!Number.isInteger(seq) || seq < 0) return refusal(TimCode.badMessage, '请求无效')
    const me = saveAccount(im, { userId })
    if (isResume && me.device && me.device !== device) {
      send({ kicked: true })
      return refusal(TimCode.kickedOffline, '账号已在其他设备登录')
    }
    for (const other of me.sessions)
      if (other.device !== device) {
        other.send({ kicked: true })
        other.close()
        me.sessions.delete(other)
      }
    if (session) account?.sessions.delete(session)
    let isWaking = false
    const opened: Session = {
      device,
      seq: epoch === im.epoch ? Math.min(seq, me.timeline.length) : me.timeline.length,
      send,
      close: () => socket.close(),
      wake() {
        if (isWaking) return
        isWaking = true
        queueMicrotask(() => {
          isWaking = false
          if (me.sessions.has(opened)) pushPending(im, me, opened)
        })
      },
    }
    me.device = device
    me.sessions.add(opened)
    account = me
    session = opened
    return { code: TimCode.ok, epoch: im.epoch, profile: me.profile }
  }

  /** After the answer to a login: what was missed, or everything for a phone that knows nothing. */
  function catchUp(me: Account, opened: Session, { epoch }: Args<'login'>) {
    if (epoch !== im.epoch) {
      const all = conversationsOf(im, me, me.views.keys())
      send({ push: { seq: opened.seq, events: [], ...all, isWhole: true, isCaughtUp: true } })
    } else if (opened.seq === me.timeline.length)
      send({ push: { seq: opened.seq, events: [], conversations: [], removed: [], isCaughtUp: true } })
    else pushPending(im, me, opened)
  }

  function answer({ op, args }: Request): TimAnswer {
    if (op === 'login') return login(args as Args<'login'>)
    if (!account || !session) return refusal(TimCode.notLoggedIn, '未登录')
    return (handlers[op] as (im: ImState, me: Account, args: unknown) => TimAnswer)(im, account, args)
  }

  socket.addEventListener('message', ({ data }) => {
    const request = parseRecord(String(data)) as Request | undefined
    if (!request) return socket.close()
    let result: TimAnswer
    try {
      request.args = readArgs(request)
      result = answer(request)
    } catch (error) {
      // A malformed request: the app never sends one.
      console.warn('im refused a request:', (error as Error).message)
      result = refusal(TimCode.badMessage, '请求无效')
    }
    // Push the changes before the answer, so that the phone's cache is up to date when the call resolves.
    if (account && session && request.op !== 'login') pushPending(im, account, session)
    send({ id: request.id, answer: result })
    if (request.op === 'login' && result.code === TimCode.ok)
      catchUp(account!, session!, request.args as Args<'login'>)
  })

  socket.addEventListener('close', () => void (session && account?.sessions.delete(session)))
}
