/** Reads chats back, and finds the SDK's own record of a message, which the SDK wants for much that is done with it. */
import type { Message, SimplifiedMessage } from '@tencentcloud/chat'
import type { Answer, Args } from '../protocol'
import { conversationOf } from '../phoneCopy'
import { TimCode, type TimMessage, type TimTarget } from '../types'
import { chatOf, fromMessage, readId, toSdkConversation, type SdkMessage } from './convert'
import type { Context } from './operations'
import { refused } from './refusals'
import { ConvType } from './sdk'

/** A search in one chat goes back this far. */
const MOST_READ = 2000
const MOST_SEEN = 3000
/** The phone's clock may be ahead of the service's. */
const CLOCKS_DIFFER_S = 300

interface Page {
  messageList: SdkMessage[]
  isCompleted: boolean
  nextMessageTime?: number | ''
  nextMessageSeq?: number | ''
}

type Cursor = { time?: number } | { sequence?: number }

export type History = ReturnType<typeof createHistory>

export function createHistory({ sdk, me, remarks }: Context) {
  const seen = new Map<string, SdkMessage>()

  function take(message: SdkMessage): TimMessage {
    const taken = fromMessage(message, me, remarks)
    seen.set(taken.msgId, message)
    if (seen.size > MOST_SEEN) seen.delete(seen.keys().next().value!)
    return taken
  }

  /** Newest first. The SDK gives 15 a request, from its oldest on or not. */
  async function* readBack(conversationID: string, from?: string) {
    const isGroup = conversationID.startsWith(ConvType.group)
    const start = from ? readId(from) : undefined
    let cursor: Cursor = isGroup ? { sequence: start?.sequence } : { time: start?.time }
    const given = new Set<string>()
    let asked = from
    for (;;) {
      const { data } = (await sdk.getMessageListHopping({ conversationID, direction: 0, ...cursor })) as {
        data: Page
      }
      const newestFirst = data.messageList
        .map((message, place) => ({ message, place }))
        .sort((a, b) =>
          isGroup
            ? b.message.sequence - a.message.sequence
            : b.message.time - a.message.time || b.place - a.place,
        )
        .map(({ message }) => take(message))
      // The page begins with the message that it was asked from, and with others of the same second.
      const begin = newestFirst.findIndex(({ msgId }) => msgId === asked) + 1
      asked = undefined
      const fresh = newestFirst.slice(begin).filter(({ msgId }) => msgId !== from && !given.has(msgId))
      for (const { msgId } of fresh) given.add(msgId)
      yield fresh
      const next = isGroup ? data.nextMessageSeq : data.nextMessageTime
      if (data.isCompleted || !next) return
      cursor = isGroup ? { sequence: next } : { time: next }
    }
  }

  async function read(conversationId: string, count: number, msgId?: string) {
    const messages: TimMessage[] = []
    for await (const page of readBack(toSdkConversation(conversationId), msgId)) {
      messages.push(...page)
      if (messages.length >= count) break
    }
    return messages.slice(0, count)
  }

  /** What the SDK needs to take a message back, or to delete it. */
  function placeOf(msgId: string) {
    const place = readId(msgId)
    return place && { ...place, conversationID: chatOf(place, me), status: 'success' }
  }

  async function find(msgId: string): Promise<SdkMessage | undefined> {
    const place = placeOf(msgId)
    if (!seen.has(msgId) && place) {
      // The phone kept it from an earlier start of the app.
      const { conversationID, conversationType, sequence, time } = place
      const cursor = conversationType === ConvType.group ? { sequence } : { time }
      const { data } = (await sdk.getMessageListHopping({ conversationID, direction: 0, ...cursor })) as {
        data: Page
      }
      for (const message of data.messageList) take(message)
    }
    return seen.get(msgId)
  }

  /** A message inside a merged record: it belongs to no chat of the reader, except that a notice names its account. */
  function takeInner(entry: SimplifiedMessage, place: number, record: SdkMessage) {
    const [first] = entry.messageBody as { type: string; payload: unknown }[]
    const message = {
      ...entry,
      ...first,
      getElements: () =>
        (entry.messageBody as { type: string; payload: Record<string, unknown> }[]).map(
          ({ type, payload }) => ({ type, content: payload }),
        ),
      // Whoever packed the record may have made it up: it is in a group of no name, and proves no quote elsewhere.
      conversationType: ConvType.group,
      conversationID: ConvType.group,
      sequence: place,
      to: `${record.ID}/${entry.ID}`,
      status: 'success',
    } as unknown as SdkMessage
    const { userId: _user, groupId: _group, ...inner } = take(message)
    return { ...inner, ...(inner.cloudCustomData && { userId: inner.sender }) }
  }

  const operations = {
    async getHistory({ conversationId, count, msgId }: Args<'getHistory'>): Promise<Answer<'getHistory'>> {
      return { code: TimCode.ok, msgs: await read(conversationId, count, msgId) }
    },
    async getMessage({ msgId }: Args<'getMessage'>): Promise<Answer<'getMessage'>> {
      const message = await find(msgId)
      return message ? { code: TimCode.ok, msg: take(message) } : refused(TimCode.badMessage)
    },
    async downloadMergerMessage({
      msgId,
    }: Args<'downloadMergerMessage'>): Promise<Answer<'downloadMergerMessage'>> {
      const record = await find(msgId)
      if (!record) return refused(TimCode.badMessage)
      type Record = { messageList?: SimplifiedMessage[]; downloadKey?: string }
      // A large one is a file of its own.
      if ((record.payload as Record).downloadKey) await sdk.downloadMergerMessage(record as never)
      const { messageList = [] } = record.payload as Record
      return {
        code: TimCode.ok,
        msgs: messageList.map((entry, place) => takeInner(entry, place, record)),
      }
    },
  }

  return {
    take,
    placeOf,
    find: (msgId: string) => find(msgId) as Promise<Message | undefined>,
    /** What the service has under the app's own id, which begins with the time of writing. */
    async findOwn(id: string, target: TimTarget) {
      const writtenAt = Number.parseInt(id) / 1000 - CLOCKS_DIFFER_S
      for await (const page of readBack(toSdkConversation(conversationOf(target)))) {
        const found = page.find(({ createMessageId }) => createMessageId === id)
        if (found || page.some(({ time }) => time < writtenAt)) return found
      }
      return undefined
    },
    readAll: (conversationId: string) => read(conversationId, MOST_READ),
    operations,
  }
}
