/**
 * Does what `errands.ts` says, and keeps its state on the phone. Whether a message is under way or has failed is known here
 * only: screens draw what `onChanged` and `of` give them.
 */
import { isOnline } from '@/shell/network'
import {
  hasFiles,
  isFinal,
  isOpen,
  isTooOld,
  next,
  phaseOf,
  type Draft,
  type Errand,
  type Event,
  type Letter,
  type State,
} from './errands'
import { openFileStore, readFiles, showFiles, type KeptFiles } from './ownFiles'
import { conversationOf } from './phoneCopy'
import { hideRevoked, withoutQuote } from './quotes'
import { after, answerMs, type Connection, type Service } from './service'
import {
  MessageStatus,
  TimCode,
  type CreatedMessage,
  type TimAnswer,
  type TimMessage,
  type TimProgress,
  type TimTarget,
} from './types'
import type { Change, Vault } from './vault'

/** How often the errands hear the time while something waits. */
const BEAT_MS = 1000
const STEP_MS = 100

type SendAnswer = TimAnswer<{ msg: TimMessage }>

interface OutboxHooks {
  /** The same in every window of this browser. */
  name: string
  vault: Vault
  call: Connection['call']
  upload: Service['upload']
  /** What the phone has of a message that is forwarded. */
  findOriginal: (msgId: string) => TimMessage | undefined
  onChanged: (message: CreatedMessage) => void
  onSent: (message: Draft, record: TimMessage) => void
  /** Perhaps in another window. */
  onDeleted: (id: string) => void
  /** Too late to take back: others have read it, so its writer sees it again. */
  onRestored: (message: TimMessage) => void
}

/** Without a network nobody needs to wait to know that it can't go out. */
const begin = () => ({ at: Date.now(), heardAt: Date.now(), isLate: !isOnline() })

const createLetter = (message: Draft, target: TimTarget): Letter => ({
  kind: 'send',
  id: message.createMessageId,
  conversationId: conversationOf(target),
  target,
  message,
  isPacked: !hasFiles(message),
  ...begin(),
})

/** The message as it stands now. */
const present = (letter: Letter): CreatedMessage =>
  phaseOf(letter) === 'waiting'
    ? { ...letter.message, status: MessageStatus.waiting, progress: undefined }
    : { ...letter.message, progress: letter.progress }

function looksOf(errand?: Errand) {
  if (errand?.kind !== 'send') return ''
  const { status, time, progress } = present(errand)
  return [status, time, progress].join()
}

/** What waited when the app was closed. */
async function readKept(vault: Vault) {
  const all = await vault.all<Errand | KeptFiles>('outbox')
  const files = openFileStore(
    vault,
    all.filter(kept => 'filesOf' in kept),
  )
  const errands = all.filter(kept => 'kind' in kept).sort((a, b) => a.place! - b.place!)
  const reopen = async (kept: Errand): Promise<Errand> => {
    const errand = { ...kept, attempt: undefined }
    if (errand.kind !== 'send') return errand
    const own = await files.get(errand.id).catch(() => undefined)
    const message = own ? showFiles(errand.message, own) : errand.message
    // It may have gone out, and only the answer was lost.
    return { ...errand, message, heardAt: Date.now(), isSaid: true, progress: undefined }
  }
  return { files, errands: await Promise.all(errands.map(reopen)) }
}

export async function openOutbox(hooks: OutboxHooks) {
  const { name, vault, call, upload, findOriginal, onChanged, onSent, onDeleted, onRestored } = hooks
  const { files, errands } = await readKept(vault)
  const senders = new Map<string, (answer: SendAnswer) => void>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let isClosed = false
  let state: State = { attempts: 0, errands }
  let kept = errands
  /** Other windows have read the outbox when they were opened, and must hear what has become of each message. */
  // oxlint-disable-next-line no-restricted-globals -- iOS 15.0 goes without
  const windows = 'BroadcastChannel' in globalThis ? new BroadcastChannel(name) : undefined
  windows?.addEventListener('message', ({ data }) => {
    if ((data.type === 'given') !== !!find(data.id)) dispatch(data as Event, true)
  })
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has none
  const tellWindows = (event: Event) => isClosed || windows?.postMessage(event)
  tellTime()

  function keep() {
    const before = new Set(kept)
    const ids = new Set(state.errands.map(({ id }) => id))
    const gone = kept.filter(({ id }) => !ids.has(id))
    kept = state.errands
    void vault.write([
      ...kept.flatMap((errand): Change[] => (before.has(errand) ? [] : [['outbox', errand.id, errand]])),
      ...gone.map(({ id }): Change => ['outbox', id]),
    ])
    for (const { id } of gone) files.drop(id)
  }

  function tellTime() {
    if (!state.errands.some(isOpen)) return
    timer ??= setTimeout(() => {
      timer = undefined
      dispatch({ type: 'tick', isOnline: isOnline() })
    }, BEAT_MS)
  }

  function dispatch(event: Event, isFromOther = false) {
    if (isClosed) return
    const before = new Map(state.errands.map(errand => [errand.id, errand]))
    const [after, orders] = next(state, event, Date.now())
    state = after
    if (isFinal(event) && !isFromOther) {
      const left = event.type === 'deleted' && find(event.id)
      // Each window counts its own attempts, and may not know yet what is to be taken back.
      if (left) tellWindows({ type: 'given', id: left.id, errand: { ...left, attempt: undefined } })
      tellWindows({ ...event, attempt: undefined } as Event)
    }
    // The progress of an upload comes too often to be written down.
    if (event.type !== 'progress') keep()
    if (event.type === 'deleted') {
      files.drop(event.id)
      onDeleted(event.id)
    }
    for (const order of orders) {
      if (order.type === 'go') void carryOut(order.errand)
      else if (order.type === 'ended') answerWriter(order.letter, order.answer)
      else onRestored(order.message)
    }
    for (const errand of after.errands)
      if (errand.kind === 'send' && looksOf(errand) !== looksOf(before.get(errand.id)))
        onChanged(show(errand))
    tellTime()
  }

  /** An answer does not repeat what was taken back while it waited. */
  const withoutRevoked = <T extends CreatedMessage>(message: T) =>
    hideRevoked(message, id => findOriginal(id)?.status === MessageStatus.revoked)

  /** Until the service has copied it, a forwarded message has no words of its own. */
  function show(letter: Letter): CreatedMessage {
    const message = withoutRevoked(present(letter))
    const { forwardOf } = letter.message
    const original = forwardOf && (findOriginal(forwardOf) ?? letter.original)
    if (!original) return message
    const { elemType } = original
    return { ...withoutQuote(original), groupId: undefined, ...message, elemType }
  }

  function answerWriter({ id, message }: Letter, answer: SendAnswer) {
    if (answer.code === TimCode.ok) onSent(message, answer.msg ?? message)
    senders.get(id)?.(answer)
    senders.delete(id)
  }

  async function carryOut(errand: Errand) {
    const { id, attempt } = errand
    try {
      if (errand.kind === 'send' && !errand.isPacked) {
        const elements = await upload?.(errand.message, await files.get(id), reportTo(id))
        dispatch({ type: 'packed', id, elements: elements ?? {} })
      } else dispatch({ type: 'answered', id, attempt, answer: await say(errand) })
    } catch (error) {
      const { code = TimCode.badMessage, message: errMsg } = error as Error & { code?: number }
      dispatch({ type: 'answered', id, attempt, answer: { code, errMsg } })
    }
  }

  const reportTo =
    (id: string): TimProgress =>
    ({ progress }) =>
      dispatch({ type: 'progress', id, progress })

  async function say(errand: Errand): Promise<SendAnswer> {
    const { id, kind, conversationId, attempt } = errand
    // A message that was deleted is an errand of another kind.
    const isWanted = () => {
      const now = find(id)
      return now?.kind === kind && now.attempt === attempt && !isTooOld(now, Date.now())
    }
    const options = { isPatient: true, isWanted }
    if (errand.kind === 'read') return call('markRead', { conversationId, upTo: errand.upTo }, options)
    const letter = { createMessageId: id, target: errand.target }
    if (errand.kind === 'withdraw') return call('withdraw', letter, options)
    const { message, isSaid: isRepeated } = errand
    const own = hasFiles(message) ? await files.get(id) : undefined
    return call(
      'sendMessage',
      { ...letter, message: withoutRevoked(message) },
      { ...options, isRepeated, files: own, onProgress: reportTo(id) },
    )
  }

  /** Puts the message at the newest end, and answers when it has gone out or was refused. */
  function give(letter: Letter) {
    const { id } = letter
    const sent = new Promise<SendAnswer>(resolve => senders.set(id, resolve))
    dispatch({ type: 'given', id, errand: letter })
    return sent
  }

  const letters = () => state.errands.filter(errand => errand.kind === 'send')
  /** With those that were deleted and are still to be taken back. */
  const messages = () =>
    state.errands
      .filter(errand => errand.kind !== 'read')
      .filter(errand => errand.kind === 'send' || isOpen(errand))
  const messagesIn = (chat: string) => messages().filter(({ conversationId }) => conversationId === chat)
  const find = (id = '') => state.errands.find(errand => errand.id === id)

  /** False when it is not, or no longer, here. */
  function remove(id: string) {
    const isHere = find(id)?.kind === 'send'
    if (isHere) dispatch({ type: 'deleted', id })
    return isHere
  }

  return {
    add(message: Draft, target: TimTarget) {
      if (hasFiles(message)) files.keep(message.createMessageId, readFiles(message))
      // It may be deleted before this goes out.
      const original = findOriginal(message.forwardOf ?? '')
      return give({ ...createLetter(message, target), original })
    },
    /** The user sends it once more. */
    retry(id: string) {
      const letter = find(id)
      if (letter?.kind !== 'send') return undefined
      const time = Math.floor(Date.now() / 1000)
      const message = { ...letter.message, status: MessageStatus.sending, time }
      return give({ ...letter, ...begin(), message, pauseUntil: undefined })
    },
    markRead(conversationId: string, upTo: string) {
      const id = `read ${conversationId}`
      dispatch({ type: 'given', id, errand: { kind: 'read', id, conversationId, upTo, at: Date.now() } })
    },
    /** Read on this phone, and not known to the service yet. */
    readTo(conversationId: string) {
      const mark = find(`read ${conversationId}`)
      return mark?.kind === 'read' ? mark.upTo : undefined
    },
    /** The service listens, or no longer does. */
    setReady: (isReady: boolean) => dispatch(isReady ? { type: 'ready' } : { type: 'lost' }),
    /** The service has it, whether or not its answer arrived. False for a message that was not sent from here. */
    acknowledge(msg: TimMessage) {
      const id = msg.createMessageId ?? ''
      const isOwn = !!find(id)
      const event: Event = { type: 'answered', id, answer: { code: TimCode.ok, msg } }
      if (isOwn) dispatch(event)
      else if (id) tellWindows(event)
      return isOwn
    },
    /** The user has deleted it before the service had confirmed it. */
    isWithdrawn: ({ createMessageId }: TimMessage) => find(createMessageId)?.kind === 'withdraw',
    has: (id: string) => find(id)?.kind === 'send',
    remove,
    /**
     * Deletes what the user has written there and the service may not have. True when nobody has it: false without an answer
     * of the service, and when others have had it for too long.
     */
    async clear(conversationId: string) {
      for (const { id } of messagesIn(conversationId)) remove(id)
      const left = messagesIn(conversationId)
      const isOver = () => !messagesIn(conversationId).length
      for (let ms = answerMs(); ms > 0 && !isOver(); ms -= STEP_MS) await after(STEP_MS)
      // One that came too late is no errand any more: it stands in the chat again.
      return isOver() && left.every(({ id }) => find(id))
    },
    messagesIn,
    hasForwards: () => letters().some(({ message }) => message.forwardOf),
    /** Messages that are still to go out, or to be taken back, here or in another window: all keep them in one place. */
    async waiting() {
      const all = [...(await vault.all<Errand | KeptFiles>('outbox')), ...messages()]
      const open = all
        .filter(kept => 'kind' in kept)
        .filter(errand => errand.kind !== 'read' && isOpen(errand))
      return [...new Map(open.map(errand => [errand.id, errand])).values()]
    },
    /** Newest first. */
    of: (conversationId: string): TimMessage[] =>
      letters()
        .filter(letter => letter.conversationId === conversationId)
        .map(show)
        .reverse(),
    /** The session ends: what waits stays on the phone as it is. */
    close() {
      isClosed = true
      clearTimeout(timer)
      windows?.close()
    },
  }
}
