import { ElemType, QUOTABLE, TimCode, type TimTarget } from '../../src/plugins/im/types.ts'
import type { Outgoing, TimContent } from '../../src/plugins/im/protocol.ts'
import { withoutQuote } from '../../src/plugins/im/quotes.ts'
import {
  conversationOf,
  findMessage,
  messageFor,
  postMessage,
  quoteFor,
  readBack,
  refuseSending,
  viewOf,
} from './chats.ts'
import { done, refusal, type Handlers } from './operation.ts'
import { searchMessages } from './search.ts'
import { tell, type Account, type ImState, type Message } from './state.ts'

const REVOKE_SECONDS = 120
const MOST_DELETED = 30
/** In one record, with those in the records inside it: each is copied, so records of records would grow without end. */
const MOST_MERGED = 300
const LONGEST_PAGE = 200
/** In the card of a record. */
const LONGEST_LINE = 100
const MAX_CONTENT_BYTES = 12 * 1024

/** Only what was uploaded here: a picture's address must not lead the reader's phone to a stranger. */
const isOwnMedia = (url: unknown): url is string =>
  typeof url === 'string' && /^\/oss\/files\/[\w.-]+$/.test(url)
const mediaUrl = (url: unknown) => (isOwnMedia(url) ? url : '')

/** The quoted message as it stands in the chat, whatever the phone says that it says. */
function readQuote(im: ImState, me: Account, target: TimTarget, data: unknown) {
  const id = /"msgId":"([\w-]+)"/.exec(String(data))?.[1] ?? ''
  const source = findMessage(im, me, id)
  const conversationId = 'groupId' in target ? `group_${target.groupId}` : `c2c_${target.userId}`
  const isFromHere = source?.chat === viewOf(im, me, conversationId)?.chat && !source?.record
  if (!source || !isFromHere || source.isRevoked || !QUOTABLE.includes(source.content.elemType))
    return undefined
  return { data: quoteFor(im, me, source) }
}

/** What a phone may say in a message; whatever else it sent along is dropped. */
function cleanContent(
  im: ImState,
  me: Account,
  target: TimTarget,
  message: Outgoing,
): TimContent | undefined {
  const { elemType, textElem, customElem, imageElem, soundElem, videoElem, atUserList } = message
  if (elemType === ElemType.text && textElem) {
    const [text, quoted] = Array.isArray(textElem) ? textElem : [textElem]
    const msg = String(text.msg)
    const quote = quoted && readQuote(im, me, target, quoted.data)
    return {
      elemType,
      textElem: quote ? [{ msg }, quote] : { msg },
      ...(atUserList?.length && { atUserList: atUserList.map(String) }),
    }
  }
  if (elemType === ElemType.custom && customElem)
    return {
      elemType,
      customElem: { customMsg: String(customElem.customMsg), extension: String(customElem.extension ?? '') },
    }
  if (elemType === ElemType.image && imageElem?.imageList.every(({ url }) => isOwnMedia(url)))
    return { elemType, imageElem: { path: '', imageList: imageElem.imageList } }
  if (elemType === ElemType.sound && isOwnMedia(soundElem?.url))
    return { elemType, soundElem: { path: '', duration: Number(soundElem.duration), url: soundElem.url } }
  if (elemType === ElemType.video && isOwnMedia(videoElem?.url)) {
    const { duration, url, snapshotUrl } = videoElem
    return {
      elemType,
      videoElem: {
        path: '',
        snapshotPath: '',
        duration: Number(duration),
        url,
        snapshotUrl: mediaUrl(snapshotUrl),
      },
    }
  }
  return undefined
}

/** The bytes of all texts in a content. */
const sizeOf = (part: unknown): number =>
  typeof part === 'object' && part !== null
    ? Object.values(part).reduce<number>((size, inner) => size + sizeOf(inner), 0)
    : typeof part === 'string'
      ? Buffer.byteLength(part)
      : 0

/** Messages inside a record are copies: they stay readable for whoever gets the record. */
function copyInto(im: ImState, { chat, sender, time, content, merged }: Message): Message {
  const copy: Message = {
    msgId: crypto.randomUUID(),
    chat,
    position: -1,
    sender,
    time,
    content: withoutQuote(content),
  }
  im.messages.set(copy.msgId, copy)
  copy.merged = merged?.map(inner => copyInto(im, inner))
  for (const inner of copy.merged ?? []) inner.record = copy
  return copy
}

const countWithInner = (messages: Message[] = []): number =>
  messages.reduce((count, { merged }) => count + 1 + countWithInner(merged), 0)

/** The messages that a forwarded or merged one names, each once. */
const sourcesOf = (im: ImState, me: Account, { mergeOf, forwardOf = '' }: Outgoing) =>
  [...new Set(mergeOf ?? [forwardOf])].flatMap(id => {
    const source = findMessage(im, me, id)
    return source && !source.isRevoked ? source : []
  })

/** Whose chat a record is from, and who speaks in it. */
function describeRecord(im: ImState, me: Account, sources: Message[]) {
  const nameOf = (userId?: string) => im.accounts.get(userId ?? '')?.profile.userName ?? ''
  const { groupId, users } = sources[0]!.chat
  const other = users?.find(id => id !== me.profile.userId)
  const chatName = groupId ? im.groups.get(groupId)!.info.groupName : nameOf(other)
  return {
    title: `和${chatName}的聊天`.slice(0, LONGEST_LINE),
    abstractList: sources.map(({ sender }) => `${nameOf(sender)}:消息`.slice(0, LONGEST_LINE)),
  }
}

function contentOf(im: ImState, me: Account, target: TimTarget, message: Outgoing, sources: Message[]) {
  if (message.forwardOf && sources[0])
    return {
      content: withoutQuote(sources[0].content),
      merged: sources[0].merged?.map(inner => copyInto(im, inner)),
    }
  if (message.mergeOf && sources.length) {
    const merged = sources.toSorted((a, b) => a.time - b.time || a.position - b.position)
    return {
      content: { elemType: ElemType.merger, mergerElem: describeRecord(im, me, merged) },
      merged: merged.map(source => copyInto(im, source)),
    }
  }
  const content = cleanContent(im, me, target, message)
  return content && { content }
}

function revoke(im: ImState, message: Message) {
  const { chat, msgId, time } = message
  if (im.now() / 1000 - time > REVOKE_SECONDS) return refusal(TimCode.revokeTooLate, '消息已超过撤回时限')
  message.isRevoked = true
  for (const reader of im.accounts.values()) {
    const conversationId = conversationOf(chat, reader.profile.userId)
    if (findMessage(im, reader, msgId))
      tell(reader, () => ['message', { type: 'onRecvMessageRevoked', msgId, conversationId }], conversationId)
  }
  return done
}

export const messages: Handlers<
  | 'sendMessage'
  | 'getHistory'
  | 'getMessage'
  | 'revokeMessage'
  | 'withdraw'
  | 'deleteMessages'
  | 'downloadMergerMessage'
  | 'searchLocalMessages'
> = {
  sendMessage(im, me, { createMessageId, target, message }) {
    const earlier = me.sent.get(createMessageId)
    if (earlier) return { code: TimCode.ok, msg: messageFor(im, me, earlier) }
    const refused = refuseSending(im, me, target)
    if (refused) return refused
    const sources = sourcesOf(im, me, message)
    if (message.mergeOf && countWithInner(sources) > MOST_MERGED)
      return refusal(TimCode.badMessage, `一次最多合并${MOST_MERGED}条消息`)
    const content = contentOf(im, me, target, message, sources)
    if (!content) return refusal(TimCode.badMessage, '消息内容无效')
    if (!content.merged && sizeOf(content.content) > MAX_CONTENT_BYTES)
      return refusal(TimCode.badMessage, '消息内容过长')
    const posted = postMessage(im, me.profile.userId, target, content.content, {
      createMessageId,
      merged: content.merged,
    })
    me.sent.set(createMessageId, posted)
    return { code: TimCode.ok, msg: messageFor(im, me, posted) }
  },

  getHistory(im, me, { conversationId, count, msgId }) {
    const view = viewOf(im, me, conversationId)
    if (!view) return refusal(TimCode.noRight, '没有该会话')
    const cursor = msgId ? im.messages.get(msgId) : undefined
    if (msgId && cursor?.chat !== view.chat) return refusal(TimCode.badMessage, '消息不存在')
    const page = readBack(me, view, cursor?.position ?? Infinity, Math.min(count, LONGEST_PAGE))
    return { code: TimCode.ok, msgs: page.map(message => messageFor(im, me, message)) }
  },

  getMessage(im, me, { msgId }) {
    const message = findMessage(im, me, msgId)
    return message
      ? { code: TimCode.ok, msg: messageFor(im, me, message) }
      : refusal(TimCode.badMessage, '消息不存在')
  },

  revokeMessage(im, me, { msgId }) {
    const message = findMessage(im, me, msgId)
    if (!message || message.record || message.sender !== me.profile.userId)
      return refusal(TimCode.noRight, '只能撤回自己的消息')
    return revoke(im, message)
  },

  withdraw(im, me, { createMessageId }) {
    const sent = me.sent.get(createMessageId)
    if (!sent) return refusal(TimCode.badMessage, '消息不存在')
    const { msgId } = sent
    // Also when its writer has deleted the chat on another phone.
    const answer = sent.isRevoked ? done : revoke(im, sent)
    if (answer.code === TimCode.revokeTooLate) return { ...answer, msg: messageFor(im, me, sent) }
    messages.deleteMessages(im, me, { msgIdList: [msgId] })
    return { code: TimCode.ok, msgId }
  },

  deleteMessages(im, me, { msgIdList }) {
    if (msgIdList.length > MOST_DELETED) return refusal(TimCode.tooManyMessages, '一次最多删除30条消息')
    const { userId } = me.profile
    for (const msgId of msgIdList) {
      const message = findMessage(im, me, msgId)
      if (!message || message.record) continue
      ;(message.deletedBy ??= new Set()).add(userId)
      const conversationId = conversationOf(message.chat, userId)
      tell(me, () => ['message', { type: 'onMessageDeleted', conversationId, msgId }], conversationId)
    }
    return done
  },

  downloadMergerMessage(im, me, { msgId }) {
    const merged = findMessage(im, me, msgId)?.merged
    if (!merged) return refusal(TimCode.badMessage, '聊天记录不存在')
    return { code: TimCode.ok, msgs: merged.map(inner => messageFor(im, me, inner)) }
  },

  searchLocalMessages: (im, me, args) => ({
    code: TimCode.ok,
    messageSearchResultItems: searchMessages(im, me, args),
  }),
}
