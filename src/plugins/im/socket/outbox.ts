/** Messages on their way out. They survive a restart and lost connections, and each goes out once. */
import {
  MessageStatus,
  TimCode,
  type TimAnswer,
  type TimMessage,
  type TimProgress,
  type TimTarget,
} from '../types'
import type { Answer, Args, Outgoing } from './protocol'
import type { upload as uploadFiles, Upload } from './media'
import { localPaths, readFiles, type MediaFiles } from './ownFiles'
import { conversationOf } from './phoneCopy'
import type { Vault } from './vault'

const RETRY_MS = 10_000
/** Less than the chat page gives a message before it shows it as failed. */
const TURN_MS = 5000

export type Draft = TimMessage & Outgoing & { createMessageId: string }

interface Pending {
  message: Draft
  target: TimTarget
  /** The user's own files, until they are uploaded. */
  files?: MediaFiles
  isUploaded?: boolean
}

interface OutboxHooks {
  vault: Vault
  /** Waits for the connection, and then asks whether the message still stands. */
  send: (args: Args<'sendMessage'>, isWanted: () => boolean) => Promise<Answer<'sendMessage'>>
  /** Loaded when somebody sends a file. */
  media: () => Promise<{ upload: typeof uploadFiles; send: Upload }>
  onSettled: (pending: Pending, msg: TimMessage) => void
}

const hasFiles = ({ imageElem, soundElem, videoElem, forwardOf }: Draft) =>
  !forwardOf && !!(imageElem ?? soundElem ?? videoElem)

export async function openOutbox({ vault, send: sendMessage, media, onSettled }: OutboxHooks) {
  // In the order in which they were written: their ids sort by time.
  const pending = new Map(
    (await vault.all<Pending>('outbox')).map(kept => [kept.message.createMessageId, kept]),
  )
  const underWay = new Set<string>()
  /** The newest picture on its way, by conversation. */
  const lastPicture = new Map<string, Promise<void>>()
  const senders = new Map<string, (answer: TimAnswer<{ msg: TimMessage }>) => void>()

  for (const { message, files } of pending.values())
    if (files) Object.assign(message, localPaths(message, files))

  /** Not one that was deleted meanwhile. */
  async function keep(item: Pending) {
    const { createMessageId } = item.message
    if (pending.has(createMessageId)) await vault.write([['outbox', createMessageId, item]])
  }

  function settle(id: string, answer: TimAnswer<{ msg: TimMessage }>) {
    const item = pending.get(id)
    if (!item) return
    if (answer.code === TimCode.ok) {
      pending.delete(id)
      void vault.write([['outbox', id]])
    } else {
      item.message.status = MessageStatus.failed
      void keep(item)
    }
    senders.get(id)?.(answer)
    senders.delete(id)
    onSettled(item, answer.msg ?? item.message)
  }

  function deliver(item: Pending, onProgress?: TimProgress) {
    const { createMessageId, imageElem } = item.message
    if (underWay.has(createMessageId)) return
    underWay.add(createMessageId)
    const conversation = conversationOf(item.target)
    const delivery = attempt(item, imageElem && lastPicture.get(conversation), onProgress)
    if (imageElem) lastPicture.set(conversation, delivery)
  }

  async function attempt(item: Pending, pictureBefore?: Promise<void>, onProgress?: TimProgress) {
    const { createMessageId } = item.message
    try {
      if (hasFiles(item.message) && !item.isUploaded) {
        if (!item.files) {
          item.files = await readFiles(item.message)
          await keep(item)
        }
        const { upload, send } = await media()
        Object.assign(item.message, await upload(item.message, item.files, send, onProgress))
        item.isUploaded = true
        await keep(item)
      }
      // The small file of several is ready first, and the reader wants them as they were chosen.
      if (pictureBefore)
        await Promise.race([pictureBefore, new Promise(resolve => setTimeout(resolve, TURN_MS))])
      const isWanted = () => pending.has(createMessageId)
      if (!isWanted()) return
      const letter = { createMessageId, target: item.target, message: item.message }
      const answer = await sendMessage(letter, isWanted)
      // Without a connection it stays where it is, and goes out with the next one.
      if (answer.code !== TimCode.noConnection) settle(createMessageId, answer)
    } catch (error) {
      const { code = TimCode.badMessage, message: errMsg } = error as Error & { code?: number }
      if (code === TimCode.noConnection)
        setTimeout(() => pending.has(createMessageId) && deliver(item), RETRY_MS)
      else settle(createMessageId, { code, errMsg })
    } finally {
      underWay.delete(createMessageId)
    }
  }

  return {
    add(message: Draft, target: TimTarget, onProgress?: TimProgress) {
      const item: Pending = { ...pending.get(message.createMessageId), message, target }
      pending.set(message.createMessageId, item)
      void keep(item)
      return new Promise<TimAnswer<{ msg: TimMessage }>>(resolve => {
        senders.set(message.createMessageId, resolve)
        deliver(item, onProgress)
      })
    },
    /** After a login: whatever is waiting goes out, in the order in which it was written. */
    flush() {
      for (const item of pending.values()) if (item.message.status === MessageStatus.sending) deliver(item)
    },
    /** The service has it, whether or not its answer arrived. */
    confirm: (msg: TimMessage) => settle(msg.createMessageId ?? '', { code: TimCode.ok, msg }),
    get: (id: string) => pending.get(id)?.message,
    remove(id: string) {
      if (!pending.delete(id)) return false
      void vault.write([['outbox', id]])
      return true
    },
    /** Newest first. */
    of: (conversationId: string): TimMessage[] =>
      [...pending.values()]
        .map(({ message }) => message)
        .filter(message => conversationOf(message) === conversationId)
        .reverse(),
  }
}
