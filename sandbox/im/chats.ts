import {
  GroupRole,
  MessageStatus,
  TimCode,
  type TimMessage,
  type TimTarget,
} from '../../src/plugins/im/types.ts'
import { hideRevoked } from '../../src/plugins/im/quotes.ts'
import type { TimContent } from '../../src/plugins/im/protocol.ts'
import { SERVICE_USER_ID } from '../people.ts'
import { tell, type Account, type Chat, type ImState, type Message, type View } from './state.ts'

export const newChat = (parties: Pick<Chat, 'users' | 'groupId'>): Chat => ({ ...parties, messages: [] })

const newView = (chat: Chat, from = 0): View => ({
  chat,
  from,
  until: Infinity,
  readTo: from,
  isPinned: false,
  recvOpt: 0,
})

function chatBetween(im: ImState, userId: string, other: string) {
  const users = [userId, other].toSorted() as [string, string]
  const key = users.join('-')
  const chat = im.chats.get(key) ?? newChat({ users })
  im.chats.set(key, chat)
  return chat
}

/** The user's side of a chat; `undefined` when it is none of his. */
export function viewOf(im: ImState, account: Account, conversationId: string) {
  const known = account.views.get(conversationId)
  if (known) return known
  const [kind, id = ''] = conversationId.split(/_(.*)/s)
  const { userId } = account.profile
  const group = kind === 'group' ? im.groups.get(id) : undefined
  let chat: Chat | undefined
  if (group?.members.has(userId)) chat = group.chat
  if (kind === 'c2c' && id !== userId && im.accounts.has(id)) chat = chatBetween(im, userId, id)
  if (!chat) return undefined
  const view = newView(chat)
  account.views.set(conversationId, view)
  return view
}

/** Somebody joins: what was said before stays with the others. */
export function openGroupView(account: Account, chat: Chat) {
  const id = `group_${chat.groupId}`
  const old = account.views.get(id)
  account.views.set(id, { ...newView(chat, chat.messages.length), recvOpt: old?.recvOpt ?? 0 })
}

/** Somebody leaves: he keeps what he has read, and hears nothing more. */
export function closeGroupView(account: Account | undefined, chat: Chat) {
  const view = account?.views.get(`group_${chat.groupId}`)
  if (view) view.until = chat.messages.length
}

const partiesOf = (im: ImState, chat: Chat) =>
  (chat.users ?? [...(im.groups.get(chat.groupId!)?.members.keys() ?? [])])
    .map(userId => im.accounts.get(userId))
    .filter(account => account !== undefined)

/** The conversation's id as this user names it. */
export const conversationOf = (chat: Chat, userId: string) =>
  chat.groupId ? `group_${chat.groupId}` : `c2c_${chat.users!.find(id => id !== userId)}`

export function addMessage(
  im: ImState,
  chat: Chat,
  message: Pick<Message, 'sender' | 'time' | 'content'> & Partial<Message>,
) {
  const position = chat.messages.length
  const added: Message = { msgId: `${position}-${crypto.randomUUID()}`, ...message, chat, position }
  chat.messages.push(added)
  im.messages.set(added.msgId, added)
  return added
}

/** Puts a message into a chat and tells everybody there. The caller has checked that the sender may. */
export function postMessage(
  im: ImState,
  sender: string,
  target: TimTarget,
  content: TimContent,
  extra: Pick<Message, 'createMessageId' | 'merged' | 'knownTo'> = {},
) {
  const chat =
    'groupId' in target ? im.groups.get(target.groupId)!.chat : chatBetween(im, sender, target.userId)
  const message = addMessage(im, chat, { sender, time: Math.floor(im.now() / 1000), content, ...extra })
  for (const inner of message.merged ?? []) inner.record = message
  for (const account of partiesOf(im, chat)) {
    const { userId } = account.profile
    const conversationId = conversationOf(chat, userId)
    // Whoever has no side of the chat yet gets one. Who sends something there may not have read what others have said.
    viewOf(im, account, conversationId)
    tell(
      account,
      () => ['message', { type: 'onRecvNewMessage', msg: messageFor(im, account, message) }],
      conversationId,
    )
  }
  return message
}

const hiddenContent = ({ elemType }: TimContent): TimContent => ({ elemType, textElem: { msg: '' } })

/** The record that this user reads. */
export function messageFor(im: ImState, reader: Account, message: Message): TimMessage {
  const { chat, sender, content, isRevoked } = message
  const { userId } = reader.profile
  const author = im.accounts.get(sender)?.profile
  const remarkOf = (id: string) => reader.friends.get(id) ?? ''
  const tips = content.groupTipsElem
  const named = (member: { userId: string }) => ({
    userId: member.userId,
    userName: im.accounts.get(member.userId)?.profile.userName ?? '',
    friendRemark: remarkOf(member.userId),
  })
  const record: TimMessage = {
    ...(isRevoked ? hiddenContent(content) : content),
    ...(tips && {
      groupTipsElem: { ...tips, opMember: named(tips.opMember), memberList: tips.memberList.map(named) },
    }),
    msgId: message.msgId,
    ...(sender === userId && { createMessageId: message.createMessageId }),
    status: isRevoked ? MessageStatus.revoked : MessageStatus.sent,
    time: message.time,
    sender,
    // The messages inside a merged record belong to no chat of the reader.
    ...(!message.record &&
      (chat.groupId ? { groupId: chat.groupId } : { userId: chat.users!.find(id => id !== userId) })),
    // A notice is recognised by its account there, too.
    ...(message.record && content.cloudCustomData && { userId: sender }),
    userName: author?.userName ?? '',
    userAvatar: author?.userAvatar ?? '',
    friendRemark: remarkOf(sender),
    isSelf: sender === userId,
  }
  return hideRevoked(record, msgId => !!im.messages.get(msgId)?.isRevoked)
}

/** A message as others quote it: without a quote of its own, and without what only this reader knows. */
export function quoteFor(im: ImState, reader: Account, message: Message) {
  const { textElem, ...record } = messageFor(im, reader, message)
  const [text] = Array.isArray(textElem) ? textElem : [textElem]
  return JSON.stringify({
    quote: { ...record, textElem: text, friendRemark: '', createMessageId: undefined },
  })
}

const isVisible = (view: View, userId: string, { position, deletedBy }: Message) =>
  position >= view.from && position < view.until && !deletedBy?.has(userId)

/** A message that the user may read, also one inside a merged record. */
export function findMessage(im: ImState, account: Account, msgId: string) {
  const message = im.messages.get(msgId)
  let outer = message
  while (outer?.record) outer = outer.record
  if (!message || !outer) return undefined
  const { userId } = account.profile
  const view = account.views.get(conversationOf(outer.chat, userId))
  return view?.chat === outer.chat && isVisible(view, userId, outer) ? message : undefined
}

/** The newest messages before a place, newest first. */
export function readBack(account: Account, view: View, before: number, count: number) {
  const found: Message[] = []
  const { messages } = view.chat
  for (let place = Math.min(before, view.until, messages.length) - 1; place >= view.from; place--) {
    if (found.length >= count) break
    if (isVisible(view, account.profile.userId, messages[place]!)) found.push(messages[place]!)
  }
  return found
}

export function countUnread(account: Account, view: View) {
  const { userId } = account.profile
  return view.chat.messages
    .slice(Math.max(view.readTo, view.from))
    .filter(
      message =>
        isVisible(view, userId, message) &&
        message.sender !== userId &&
        !message.isRevoked &&
        !message.knownTo?.has(userId) &&
        !message.content.groupTipsElem,
    ).length
}

/** Why the user may not write there; `undefined` when he may. */
export function refuseSending(im: ImState, account: Account, target: TimTarget) {
  const { userId } = account.profile
  if ('groupId' in target) {
    const group = im.groups.get(target.groupId)
    const member = group?.members.get(userId)
    if (group?.isDissolved) return { code: TimCode.groupDissolved, errMsg: '群组已解散' }
    if (!member) return { code: TimCode.noRight, errMsg: '你不是该群成员' }
    if (member.mutedUntil > im.now() && member.role !== GroupRole.owner)
      return { code: 10017, errMsg: '你已被禁言' }
    return undefined
  }
  const other = im.accounts.get(target.userId)
  if (!other || other === account) return { code: 20003, errMsg: '用户不存在' }
  if (other.blackList.has(userId)) return { code: 20007, errMsg: '对方拒收了你的消息' }
  const areFriends = account.friends.has(target.userId) && other.friends.has(userId)
  if (!areFriends && target.userId !== SERVICE_USER_ID) return { code: 20009, errMsg: '你和对方还不是好友' }
  return undefined
}
