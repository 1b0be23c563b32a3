/**
 * Messages on their way out. They survive a restart and lost connections, and each goes out once. Whether one is
 * under way or has failed is known here only: screens draw what `onChanged` and `of` give them.
 */
import { isOnline } from '@/shell/network'
import {
  MessageStatus,
  TimCode,
  type CreatedMessage,
  type TimAnswer,
  type TimMessage,
  type TimProgress,
  type TimTarget,
} from './types'
import type { Answer, Args, Outgoing } from './protocol'
import { readFiles, showFiles, type MediaFiles } from './ownFiles'
import { conversationOf } from './phoneCopy'
import type { CallOptions, Service } from './service'
import type { Vault } from './vault'

const RETRY_MS = 10_000
/** How long a message may stay without a sign of life before it is shown as failed. */
const PATIENCE_MS = 8000
/** How long a message waits for the one before it, which may be a large file. Less than that. */
const TURN_MS = 5000

export type Draft = CreatedMessage & Outgoing

/** What the phone keeps of a message. */
interface Kept {
  /** Its status is "failed" when the service has refused it: then only the user sends it again. */
  message: Draft
  target: TimTarget
  /** The user's own files, until they are uploaded. */
  files?: MediaFiles
  isUploaded?: boolean
}

interface Pending {
  kept: Kept
  /** Without a sign of life for too long. It still goes out by itself. */
  isLate?: boolean
  progress?: number
  patience?: ReturnType<typeof setTimeout>
  isUnderWay?: boolean
  /** Resolves once it has gone out, or was refused or deleted. */
  left: Promise<void>
  leave: () => void
  answerSender?: (answer: TimAnswer<{ msg: TimMessage }>) => void
}

interface OutboxHooks {
  vault: Vault
  whenConnected: () => Promise<unknown>
  /** Waits for the connection, and then asks whether the message still stands. */
  send: (args: Args<'sendMessage'>, options: CallOptions<'sendMessage'>) => Promise<Answer<'sendMessage'>>
  upload: Service['upload']
  onChanged: (message: CreatedMessage) => void
  onSent: (message: Draft, record: TimMessage) => void
}

function createPending(kept: Kept): Pending {
  let leave = () => {}
  const left = new Promise<void>(resolve => (leave = resolve))
  return { kept, left, leave }
}

const idOf = ({ kept }: Pending) => kept.message.createMessageId

const hasFiles = ({ imageElem, soundElem, videoElem, forwardOf }: Draft) =>
  !forwardOf && !!(imageElem ?? soundElem ?? videoElem)

/** The message as it stands now. */
const present = ({ kept: { message }, isLate, progress }: Pending): CreatedMessage => ({
  ...message,
  status: isLate ? MessageStatus.failed : message.status,
  progress: isLate ? undefined : progress,
})

export async function openOutbox({ vault, whenConnected, send, upload, onChanged, onSent }: OutboxHooks) {
  /** In the order in which they are to go out. */
  const pending = new Map<string, Pending>()

  async function keep(item: Pending) {
    // Not one that was deleted meanwhile.
    if (pending.has(idOf(item))) await vault.write([['outbox', idOf(item), item.kept]])
  }

  function remove(item: Pending) {
    clearTimeout(item.patience)
    item.leave()
    pending.delete(idOf(item))
    void vault.write([['outbox', idOf(item)]])
  }

  /** After each sign of life: the message is on its way, until the next sign fails to come. */
  function showOnItsWay(item: Pending, progress?: number) {
    clearTimeout(item.patience)
    Object.assign(item, { isLate: false, progress })
    onChanged(present(item))
    const giveUp = () => {
      item.isLate = true
      onChanged(present(item))
    }
    item.patience = setTimeout(giveUp, isOnline() ? PATIENCE_MS : 0)
  }

  function settle(item: Pending, answer: TimAnswer<{ msg: TimMessage }>) {
    const { message } = item.kept
    if (!pending.has(idOf(item))) return
    if (answer.code === TimCode.ok) {
      remove(item)
      onSent(message, answer.msg ?? message)
    } else {
      clearTimeout(item.patience)
      item.leave()
      message.status = MessageStatus.failed
      item.progress = undefined
      void keep(item)
      onChanged(present(item))
    }
    item.answerSender?.(answer)
  }

  /** The reader wants the messages of a chat as they were written, also when a line has been away for long. */
  async function waitForTurn(item: Pending) {
    await whenConnected()
    const conversation = conversationOf(item.kept.target)
    const chat = unrefused().filter(({ kept }) => conversationOf(kept.target) === conversation)
    const before = chat[chat.indexOf(item) - 1]
    if (before) await Promise.race([before.left, new Promise(resolve => setTimeout(resolve, TURN_MS))])
  }

  async function deliver(item: Pending) {
    if (item.isUnderWay) return
    item.isUnderWay = true
    const { kept } = item
    const isWanted = () => pending.has(idOf(item))
    const onProgress: TimProgress = ({ progress }) => isWanted() && showOnItsWay(item, progress)
    try {
      if (hasFiles(kept.message) && !kept.isUploaded) {
        if (!kept.files) {
          kept.files = await readFiles(kept.message)
          await keep(item)
        }
        if (upload) {
          Object.assign(kept.message, await upload(kept.message, kept.files, onProgress))
          kept.isUploaded = true
          await keep(item)
        }
      }
      await waitForTurn(item)
      if (!isWanted()) return
      const letter = { createMessageId: idOf(item), target: kept.target, message: kept.message }
      const answer = await send(letter, { isWanted, files: kept.files, onProgress })
      // Without a connection it stays where it is, and goes out with the next one.
      if (answer.code !== TimCode.noConnection) settle(item, answer)
    } catch (error) {
      const { code = TimCode.badMessage, message: errMsg } = error as Error & { code?: number }
      if (code === TimCode.noConnection) setTimeout(() => isWanted() && void deliver(item), RETRY_MS)
      else settle(item, { code, errMsg })
    } finally {
      item.isUnderWay = false
    }
  }

  /** Puts the message at the newest end, and answers when it has gone out or was refused. */
  function start(item: Pending) {
    pending.delete(idOf(item))
    pending.set(idOf(item), item)
    void keep(item)
    return new Promise<TimAnswer<{ msg: TimMessage }>>(resolve => {
      item.answerSender = resolve
      showOnItsWay(item)
      void deliver(item)
    })
  }

  const unrefused = () =>
    [...pending.values()].filter(({ kept }) => kept.message.status === MessageStatus.sending)

  // Their ids sort by time.
  for (const kept of await vault.all<Kept>('outbox')) {
    const message = kept.files ? showFiles(kept.message, kept.files) : kept.message
    pending.set(message.createMessageId, createPending({ ...kept, message }))
  }
  for (const item of unrefused()) showOnItsWay(item)

  return {
    add: (message: Draft, target: TimTarget) => start(createPending({ message, target })),
    /** The user sends it once more, under the same id, so that the service can drop a duplicate. */
    retry(id: string) {
      const item = pending.get(id)
      if (!item) return undefined
      const time = Math.floor(Date.now() / 1000)
      Object.assign(item.kept.message, { status: MessageStatus.sending, time })
      return start(item)
    },
    /** After a login: whatever is waiting goes out. */
    flush() {
      for (const item of unrefused()) {
        showOnItsWay(item, item.progress)
        void deliver(item)
      }
    },
    /** The service has it, whether or not its answer arrived. False for a message that was not waiting here. */
    acknowledge(record: TimMessage) {
      const item = pending.get(record.createMessageId ?? '')
      if (item) settle(item, { code: TimCode.ok, msg: record })
      return !!item
    },
    has: (id: string) => pending.has(id),
    remove(id: string) {
      const item = pending.get(id)
      if (item) remove(item)
      return !!item
    },
    /** The chat of each message that is still to go out. */
    waiting: () => unrefused().map(({ kept }) => conversationOf(kept.target)),
    /** Newest first. */
    of: (conversationId: string): TimMessage[] =>
      [...pending.values()]
        .filter(({ kept }) => conversationOf(kept.target) === conversationId)
        .map(present)
        .reverse(),
    /** The session ends: what waits stays on the phone as it is. */
    close() {
      for (const { patience } of pending.values()) clearTimeout(patience)
      pending.clear()
    },
  }
}
