/**
 * What is to go out: own messages, those that are to be taken back, and how far the user has read. A plain value, which the
 * phone keeps as it is, and one function without a clock, a timer or a request. The outbox does what it says.
 */
import { SHORTEST_HISTORY_S } from './phoneCopy'
import type { Outgoing } from './protocol'
import {
  MessageStatus,
  TimCode,
  type CreatedMessage,
  type TimAnswer,
  type TimMessage,
  type TimTarget,
} from './types'

/** How long a message may stay without a sign of life before it is said to wait for a line. */
const PATIENCE_MS = 8000
/** How long a text waits for a file that was sent before it: less than it takes to be said to wait for a line. */
const FILE_TURN_MS = 5000
const RETRY_MS = 10_000
/** A message can still arrive from a line that was given up. */
const LATE_ARRIVAL_MS = 24 * 3600 * 1000
const MOST_AGE_MS = SHORTEST_HISTORY_S * 1000

export type Draft = CreatedMessage & Outgoing

interface Common {
  /** Of a message: its `createMessageId`. */
  id: string
  conversationId: string
  /** When the user gave it. */
  at: number
  /** Rises from one errand to the next, also when the clock was put back. */
  place?: number
  /** Set while it is under way. */
  attempt?: number
  pauseUntil?: number
}

export interface Letter extends Common {
  kind: 'send'
  target: TimTarget
  /** Its status is "failed" when the service has refused it, or it is too old: then only the user sends it again. */
  message: Draft
  /** What it forwards, as it was when the user did so. */
  original?: TimMessage
  /** Its files are where they must be. */
  isPacked: boolean
  /** It may have arrived though nobody has answered. */
  isSaid?: boolean
  /** The last sign of life. */
  heardAt: number
  /** There was none for too long, or there is no network. It still goes out by itself. */
  isLate?: boolean
  progress?: number
}

/** The user has deleted a message that may have arrived, or may still arrive. */
interface Withdrawal extends Common {
  kind: 'withdraw'
  target: TimTarget
  /** The service does not have it, or no longer. */
  isDone?: boolean
}

interface ReadMark extends Common {
  kind: 'read'
  /** The last message that was read. */
  upTo: string
}

export type Errand = Letter | Withdrawal | ReadMark

export interface State {
  /** Since when the service listens. */
  readyAt?: number
  /** The phone has no network. When it is back, uploads go on at once: no `ready` tells them. */
  isOffline?: boolean
  attempts: number
  /** In the order in which they are to go out. */
  errands: Errand[]
}

type SendAnswer = TimAnswer<{ msg: TimMessage }>

export type Event =
  | { type: 'ready' }
  | { type: 'lost' }
  | { type: 'tick'; isOnline: boolean }
  /** The user sends a message, perhaps again, or has read on: it takes the place of an errand with the same id. */
  | { type: 'given'; id: string; errand: Errand }
  | { type: 'deleted'; id: string }
  | { type: 'progress'; id: string; progress: number }
  | { type: 'packed'; id: string; elements: Partial<Outgoing> }
  /** Without an attempt: the service tells of an own message by itself. */
  | { type: 'answered'; id: string; attempt?: number; answer: SendAnswer }

export type Order =
  /** The errand as it was before: `isSaid` tells whether it may have arrived already. */
  | { type: 'go'; errand: Errand }
  /** It has gone out, or it won't without its writer. */
  | { type: 'ended'; letter: Letter; answer: SendAnswer }
  /** What the user has deleted was read by others before. */
  | { type: 'restore'; message: TimMessage }

export const hasFiles = ({ imageElem, soundElem, videoElem, forwardOf }: Draft) =>
  !forwardOf && !!(imageElem ?? soundElem ?? videoElem)

/** The states of an outgoing message; `docs/what-is-kept.md` shows the ways between them. */
export function phaseOf(errand: Letter | Withdrawal) {
  if (errand.kind === 'withdraw') return errand.isDone ? 'takenBack' : 'takingBack'
  if (errand.message.status === MessageStatus.failed) return 'refused'
  return errand.isLate ? 'waiting' : 'sending'
}

/** Something is still to be said to the service. */
export const isOpen = (errand: Errand) =>
  errand.kind === 'read' || !['refused', 'takenBack'].includes(phaseOf(errand))

/** A service that has forgotten so old a message can't say whether it has arrived: its writer is asked. */
export const isTooOld = (errand: Errand, at: number): errand is Letter =>
  errand.kind === 'send' && isOpen(errand) && at - errand.at > MOST_AGE_MS

/** Nobody has heard it: it is said again, perhaps after another login. */
const isLost = ({ code }: TimAnswer) => code === TimCode.noConnection || code === TimCode.notLoggedIn

/** It holds for every window: the message was deleted, has arrived, or was refused. */
export const isFinal = (event: Event) =>
  event.type === 'deleted' ||
  (event.type === 'answered' &&
    (!!event.answer.msg || (event.answer.code !== TimCode.ok && !isLost(event.answer))))

const noAnswer: SendAnswer = { code: TimCode.noConnection }

/** A sign of life. */
const withSign = (errand: Errand, at: number): Errand =>
  errand.kind === 'send' ? { ...errand, heardAt: at, isLate: false } : errand

/** What was said on the old line gets no answer. A file travels on a line of its own. */
const withoutLine = (errand: Errand): Errand =>
  errand.kind === 'send' && !errand.isPacked ? errand : { ...errand, attempt: undefined }

const refuse = (letter: Letter): Letter => ({
  ...letter,
  message: { ...letter.message, status: MessageStatus.failed },
  // What is still being prepared must not leave.
  attempt: undefined,
  progress: undefined,
})

function afterAnswer(errand: Errand, answer: SendAnswer, at: number): Errand | undefined {
  const rested = { ...errand, attempt: undefined }
  if (isLost(answer)) return { ...rested, pauseUntil: at + RETRY_MS }
  if (rested.kind === 'read' || answer.code === TimCode.revokeTooLate) return undefined
  // While the service shows it, it is still to be taken back, or only to be deleted here.
  if (rested.kind === 'withdraw') return { ...rested, isDone: !answer.msg }
  if (answer.code === TimCode.ok) return undefined
  return refuse(rested)
}

/** What becomes of one errand. */
function change(errand: Errand, event: Event, at: number): Errand | undefined {
  const isOwn = 'id' in event && event.id === errand.id
  // The phone may have slept for a week.
  if (!isOwn && isTooOld(errand, at)) return refuse(errand)
  if (event.type === 'lost') return withoutLine(errand)
  if (event.type === 'ready') {
    if (errand.kind === 'send' && !isOpen(errand)) return errand
    const isPast = errand.kind === 'withdraw' && errand.isDone && at - errand.at > LATE_ARRIVAL_MS
    if (isPast) return undefined
    const rested = { ...withSign(withoutLine(errand), at), pauseUntil: undefined }
    // Meanwhile another window may have said it.
    return rested.kind === 'send' ? { ...rested, isSaid: true } : rested
  }
  if (event.type === 'tick') {
    if (errand.kind !== 'send' || errand.isLate || !isOpen(errand)) return errand
    const isLate = !event.isOnline || at - errand.heardAt >= PATIENCE_MS
    return isLate ? { ...errand, isLate } : errand
  }
  if (!isOwn) {
    // The line lives: what waits for its turn is not late.
    const isSign = event.type === 'answered' && event.answer.code === TimCode.ok && !errand.attempt
    return isSign ? withSign(errand, at) : errand
  }
  if (event.type === 'given') return undefined
  if (event.type === 'answered') {
    // That it has arrived is true on an old line, too.
    const isCurrent = event.answer.msg || event.attempt === errand.attempt
    return isCurrent ? afterAnswer(errand, event.answer, at) : errand
  }
  // Once its file is uploaded, it leaves.
  if (errand.kind === 'withdraw' && event.type === 'progress')
    return { ...errand, isDone: event.progress < 100 }
  if (errand.kind !== 'send') return errand
  if (event.type === 'progress') return { ...errand, heardAt: at, isLate: false, progress: event.progress }
  if (event.type === 'packed') {
    const message = { ...errand.message, ...event.elements }
    return { ...errand, message, isPacked: true, attempt: undefined, progress: undefined }
  }
  // The user has deleted the message. An answer that is on its way is awaited before it is taken back.
  const { id, conversationId, target, place, progress = 100 } = errand
  const attempt = errand.isPacked ? errand.attempt : undefined
  // What is still being uploaded, or waits here, has not arrived. Nothing is to be taken back unless another window says it.
  const isDone = !errand.isSaid || (!!errand.attempt && progress < 100)
  return isOpen(errand)
    ? { kind: 'withdraw', id, conversationId, target, attempt, place, at, isDone }
    : undefined
}

/** The reader wants the messages of a chat as they were written. Only a file is overtaken. */
function mayGo(errand: Errand, before: Errand[], readyAt: number | undefined, at: number) {
  if (errand.attempt || !isOpen(errand)) return false
  if (errand.kind === 'send' && !errand.isPacked) return true
  if (readyAt === undefined || errand.kind !== 'send') return readyAt !== undefined
  const hasWaited = at - Math.max(readyAt, errand.at) >= FILE_TURN_MS
  return before.every(
    other =>
      other.kind !== 'send' ||
      other.conversationId !== errand.conversationId ||
      !isOpen(other) ||
      (hasWaited && hasFiles(other.message)),
  )
}

export function next(state: State, event: Event, at: number): [State, Order[]] {
  const orders: Order[] = []
  const errands: Errand[] = []
  for (const errand of state.errands) {
    const changed = change(errand, event, at)
    if (changed) errands.push(changed)
    const answer = event.type === 'answered' ? event.answer : noAnswer
    if (errand.kind === 'withdraw' && !changed && answer.msg)
      orders.push({ type: 'restore', message: answer.msg })
    if (errand.kind !== 'send' || changed?.kind === 'withdraw') continue
    const hasEnded = changed ? isOpen(errand) && !isOpen(changed) : event.type === 'answered'
    if (hasEnded) orders.push({ type: 'ended', letter: errand, answer })
  }
  const lastPlace = errands.at(-1)?.place ?? 0
  if (event.type === 'given') errands.push({ ...event.errand, place: Math.max(at, lastPlace + 1) })

  let { attempts } = state
  const isOffline = event.type === 'tick' ? !event.isOnline : state.isOffline
  const isBack = state.isOffline && !isOffline
  const readyAt = event.type === 'ready' ? at : event.type === 'lost' ? undefined : state.readyAt
  for (const [place, errand] of errands.entries()) {
    const isPausing = !isBack && at < (errand.pauseUntil ?? 0)
    if (isPausing || !mayGo(errand, errands.slice(0, place), readyAt, at)) continue
    const going = { ...errand, pauseUntil: undefined, attempt: ++attempts }
    orders.push({ type: 'go', errand: going })
    errands[place] = going.kind === 'send' && going.isPacked ? { ...going, isSaid: true } : going
  }
  return [{ readyAt, isOffline, attempts, errands }, orders]
}
