/**
 * All that a form knows, and its rules: without a screen, a clock or a request. `next` answers the new state and what is
 * to be done. The phone keeps exactly this value, so that a start of the app goes on where the last one ended.
 */
import { copyOf, holds, mergeChanges } from '@/utils/merge'

/** One of a form's ways to save: its main button's, or "keep as a draft". */
export type Deed = string

interface Sent<Data> {
  deed: Deed
  data: Data
}

export interface FormState<Data> {
  phase: 'loading' | 'editing' | 'checking' | 'asking' | 'preparing' | 'sending' | 'saved'
  /** A save creates a record; sent twice, it creates two. */
  isNew: boolean
  /** The form as its record gave it when it was read last, or as a new one began. */
  base: Data
  mine: Data
  /** What the user wants: one of the saves, or to leave. */
  wish?: Deed | typeof LEAVE
  /** Why the record is read again, or what the user is asked. */
  cause?: 'doubt' | 'lost' | 'refused' | 'changed' | 'gone'
  sending?: Sent<Data>
  /** Sent, and neither accepted nor refused: only the record tells whether it has arrived. */
  doubted?: Sent<Data>
}

export const LEAVE = 'leave'

export type FormEvent<Data> =
  /** A form goes on with what an earlier one has left. `isUnsent`: the user says that it was not saved. */
  | { type: 'started'; isUnsent?: boolean }
  /** What fields fill in when they appear is no change of the user's. */
  | { type: 'drawn' }
  /**
   * `isDone`: the record shows what the doubted save should do besides keeping the fields. `mine` for a new record: what
   * it stands on has been read again.
   */
  | { type: 'read'; record: Data; isSame?: boolean; isDone?: boolean; mine?: Data }
  /** No answer; or the gateway's word that there is no such record. */
  | { type: 'unread' | 'gone' }
  | { type: 'save'; deed: Deed }
  /** The back key on a form that asks before it is left. */
  | { type: 'leave' }
  | { type: 'yes' | 'no' }
  /** The checks and questions before a save have let it pass; or something has ended it before it was sent. */
  | { type: 'ready' | 'stopped' }
  | { type: 'accepted'; staysOpen?: boolean }
  /** The answer asks for the same again: the user has agreed to a second customer of that name. */
  | { type: 'resend' }
  | { type: 'refused' | 'lost' | 'unsent' }

/** What is to be done, in this order. `keep` is awaited: the phone knows of a request before the gateway does. */
export type Order =
  | 'read'
  | 'prepare'
  | 'keep'
  | 'send'
  | 'forget'
  | 'finish'
  | 'back'
  | 'becomeNew'
  | 'askLeave'
  | 'askLeaveInDoubt'
  | 'askMaybeSaved'
  | 'askChanged'
  | 'askGone'
  | 'tellRestored'
  | 'tellArrived'
  | 'tellUnsaved'
  | 'tellUnknown'

type Step<Data> = [FormState<Data>, Order[]]

/** Works out, in place, what follows from the rest: amounts, totals, a split. It is neither merged nor trusted. */
export type Derive<Data> = (data: Data) => void

const edit = <Data>(state: FormState<Data>, ...orders: Order[]): Step<Data> => [
  { ...state, phase: 'editing', wish: undefined, cause: undefined, sending: undefined },
  orders,
]
const check = <Data>(
  state: FormState<Data>,
  cause: FormState<Data>['cause'],
  ...orders: Order[]
): Step<Data> => [{ ...state, phase: 'checking', cause, sending: undefined }, [...orders, 'read']]
const ask = <Data>(state: FormState<Data>, cause: FormState<Data>['cause'], order: Order): Step<Data> => [
  { ...state, phase: 'asking', cause, sending: undefined },
  [order],
]
const prepare = <Data>(state: FormState<Data>, ...orders: Order[]): Step<Data> => [
  { ...state, phase: 'preparing', cause: undefined },
  [...orders, 'prepare'],
]
const send = <Data>(state: FormState<Data>): Step<Data> => [
  { ...state, phase: 'sending', sending: { deed: state.wish!, data: copyOf(state.mine) } },
  ['keep', 'send'],
]

function finish<Data>({ isNew, mine }: FormState<Data>, staysOpen = false): Step<Data> {
  return [{ phase: staysOpen ? 'editing' : 'saved', isNew, mine, base: copyOf(mine) }, ['forget', 'finish']]
}

/** Each save counts it up. */
const versionOf = (record: unknown) => Number((record as { version?: number }).version)

/** The one place where a record meets what was typed: at the start, after a refusal, after a lost answer. */
function take<Data>(
  state: FormState<Data>,
  { record, isSame = false, isDone = true, mine = state.mine }: FormEvent<Data> & { type: 'read' },
  derive: Derive<Data>,
): Step<Data> {
  const { phase, isNew, base, wish, cause, doubted } = state
  function merge(old: Data, typed: Data, newest: Data) {
    const merged = copyOf(mergeChanges(old, typed, newest))
    derive(merged)
    return merged
  }
  const fresh = merge(record, record, record)
  const sent = doubted && merge(base, doubted.data, record)
  const hasArrived = Boolean(doubted && !isNew && !isSame && isDone && holds(fresh, sent))
  // What was typed since goes on top of what was sent, also where a colleague has changed that.
  const merged = sent ? merge(doubted.data, mine, sent) : merge(base, mine, record)
  const after: FormState<Data> = {
    ...state,
    base: fresh,
    mine: merged,
    doubted: hasArrived || !doubted ? undefined : { ...doubted, data: sent! },
  }
  const isAllThere = holds(fresh, merged)
  // The version has grown by one: that was the user's own save, whose answer was lost.
  const isOwnChange = hasArrived && !holds(base, doubted!.data) && versionOf(fresh) === versionOf(base) + 1
  if (phase === 'loading') {
    if (hasArrived && isAllThere) return edit({ ...after, mine: copyOf(fresh) }, 'forget', 'tellArrived')
    return isAllThere && !after.doubted ? edit(after, 'forget') : edit(after, 'keep', 'tellRestored')
  }
  const isGranted = hasArrived && isAllThere && (wish === LEAVE || wish === doubted!.deed)
  if (isGranted) return finish(after)
  if (!isSame && !isOwnChange) return ask(after, 'changed', 'askChanged')
  if (cause !== 'doubt') return edit(after, ...(cause === 'lost' ? (['tellUnsaved'] as const) : []))
  return wish === LEAVE ? edit(after, 'askLeave') : prepare(after)
}

export function next<Data>(
  state: FormState<Data>,
  event: FormEvent<Data>,
  derive: Derive<Data> = () => {},
): Step<Data> {
  const { phase, isNew, wish, cause, sending, doubted } = state
  const isReading = phase === 'loading' || phase === 'checking'
  const stay: Step<Data> = [state, []]
  switch (event.type) {
    case 'started':
      return [
        { ...edit(state)[0], phase: 'loading', doubted: event.isUnsent ? undefined : (sending ?? doubted) },
        ['read'],
      ]
    case 'drawn':
      return [{ ...state, base: copyOf(state.mine) }, []]
    case 'read':
      return isReading ? take(state, event, derive) : stay
    case 'unread':
      if (phase !== 'checking') return stay
      if (wish === LEAVE) return edit(state, 'askLeaveInDoubt')
      return doubted && cause !== 'refused' ? edit(state, 'tellUnknown') : edit(state)
    case 'gone':
      if (!isReading) return stay
      return wish === LEAVE ? edit(state, 'askLeave') : ask(state, 'gone', 'askGone')
    case 'leave':
      if (phase !== 'editing') return stay
      if (!doubted) return edit(state, 'askLeave')
      return isNew ? edit(state, 'askLeaveInDoubt') : check({ ...state, wish: LEAVE }, 'doubt')
    case 'save': {
      // Saved, but the next page did not open: a second save would write a second record.
      if (phase === 'saved') return [state, ['back']]
      if (phase !== 'editing') return stay
      const wanted = { ...state, wish: event.deed }
      return doubted && !isNew ? check(wanted, 'doubt') : prepare(wanted)
    }
    case 'yes': {
      if (phase !== 'asking') return stay
      const wanted = { ...state, wish: wish === LEAVE ? doubted?.deed : wish }
      if (cause === 'doubt') return send(wanted)
      if (cause === 'changed') return prepare(wanted)
      const renewed = { ...wanted, isNew: true, doubted: undefined }
      return wanted.wish ? prepare(renewed, 'becomeNew') : edit(renewed, 'becomeNew', 'keep')
    }
    case 'no':
      if (phase !== 'asking') return stay
      // A draft that an earlier run has left goes when its record was deleted and the user wants no new one.
      return cause === 'gone' && !wish ? [state, ['forget', 'back']] : edit(state)
    case 'ready':
      if (phase !== 'preparing') return stay
      return doubted && isNew ? ask(state, 'doubt', 'askMaybeSaved') : send(state)
    case 'stopped':
      return phase === 'loading' || phase === 'saved' ? stay : edit(state, 'keep')
  }
  if (phase !== 'sending') return stay
  switch (event.type) {
    case 'accepted':
      return finish(state, event.staysOpen)
    case 'resend':
      return send(state)
    case 'unsent':
      return edit(state, 'keep')
    case 'refused':
      // The refusal does not tell whether an earlier try, which got no answer, has arrived.
      return check(state, 'refused', 'keep')
    case 'lost': {
      const left = { ...state, doubted: sending }
      return isNew ? edit(left, 'keep', 'tellUnknown') : check(left, 'lost', 'keep')
    }
  }
}
