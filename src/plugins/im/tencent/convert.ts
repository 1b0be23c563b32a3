/** The SDK's records in the words of this app. Whatever comes from other people passes `readMessage` and its like later. */
import type {
  Conversation,
  Friend,
  FriendApplication,
  FriendGroup,
  Group,
  GroupMember,
  Message,
  Profile,
} from '@tencentcloud/chat'
import { asRevoked } from '../records'
import { isRecord } from '@/api/shape'
import { listOf, number, text } from '../shapes'
import {
  ConversationType,
  ElemType,
  MessageStatus,
  ReceiveOpt,
  TipType,
  type TimConversation,
  type TimFriendApplication,
  type TimFriendGroup,
  type TimFriendInfo,
  type TimGroupInfo,
  type TimGroupMember,
  type TimMessage,
  type TimUserProfile,
} from '../types'
import {
  allowTypes,
  ConvType,
  genders,
  groupTypes,
  joinOptions,
  MsgType,
  Remind,
  roles,
  Sns,
  word,
} from './sdk'

/** The SDK's messages have more than it declares. */
export interface SdkMessage extends Message {
  random?: number
  /** All elements; `payload` is the first one's. */
  getElements?: () => { type: string; content: Record<string, unknown> }[]
}

type Words = Partial<Record<string, string>>

export const toSdkConversation = (id: string) =>
  id.replace(/^c2c_/, ConvType.person).replace(/^group_/, ConvType.group)
export const fromSdkConversation = (id: string) =>
  id.startsWith(ConvType.group)
    ? `group_${id.slice(ConvType.group.length)}`
    : `c2c_${id.slice(ConvType.person.length)}`

/** Where a message stands. The SDK asks for these to take a message back, or to read on from it. */
export interface Place {
  conversationType: string
  from: string
  to: string
  sequence: number
  random: number
  time: number
}

/**
 * A message's id says where it stands, so that what the phone kept can still be taken back after a restart. It is the
 * same for everybody in the chat.
 */
export const toId = ({ conversationType, from, to, sequence, random = 0, time }: SdkMessage) =>
  [conversationType, from, sequence, random, time, to].join('|')

export function readId(id: string): Place | undefined {
  const [conversationType = '', from = '', sequence, random, time, ...to] = id.split('|')
  const place = { sequence: Number(sequence), random: Number(random), time: Number(time) }
  return to.length ? { ...place, conversationType, from, to: to.join('|') } : undefined
}

/** The conversation as this user has it. */
export const chatOf = ({ conversationType, from, to }: Place, me: string) =>
  conversationType + (conversationType === ConvType.group || from === me ? to : from)

export const fromProfile = (profile: Partial<Profile> = {}): TimUserProfile => ({
  userId: profile.userID ?? '',
  userName: profile.nick ?? '',
  userAvatar: profile.avatar ?? '',
  gender: Math.max(0, (genders as readonly unknown[]).indexOf(profile.gender)),
  selfSignature: profile.selfSignature ?? '',
  allowType: Math.max(0, (allowTypes as readonly unknown[]).indexOf(profile.allowType)),
})

export const toProfile = ({
  userName,
  userAvatar,
  selfSignature,
  gender,
  allowType,
}: Partial<TimUserProfile>) => ({
  ...(userName !== undefined && { nick: userName }),
  ...(userAvatar !== undefined && { avatar: userAvatar }),
  ...(selfSignature !== undefined && { selfSignature }),
  ...(gender !== undefined && { gender: word(genders[gender] ?? genders[0]) }),
  ...(allowType !== undefined && { allowType: word(allowTypes[allowType] ?? allowTypes[1]) }),
})

interface Tip {
  operationType: number
  operatorID: string
  userIDList?: string[]
  memberList?: { userID: string; nick?: string }[]
  operatorInfo?: { nick?: string }
  newGroupProfile?: Record<string, unknown>
}

/** 1 joined, 2 quit, 3 removed, 4 and 5 administrator, 6 changed. Others draw nothing. */
const tipTypes = [
  0,
  TipType.joined,
  TipType.quit,
  TipType.removed,
  TipType.madeAdmin,
  TipType.noAdmin,
  TipType.changed,
]

function fromTip(
  { operationType, operatorID, userIDList = [], memberList = [], operatorInfo }: Tip,
  remarks: Words,
) {
  const named = (userId: string) => ({
    userId,
    userName: memberList.find(({ userID }) => userID === userId)?.nick ?? '',
    friendRemark: remarks[userId] ?? '',
  })
  const isInvited = operationType === 1 && !userIDList.includes(operatorID)
  const opMember = named(operatorID)
  return {
    type: isInvited ? TipType.invited : (tipTypes[operationType] ?? 0),
    opMember: { ...opMember, userName: opMember.userName || (operatorInfo?.nick ?? '') },
    memberList: userIDList.map(named),
  }
}

/** The service itself says so in a new group, in a form of its own. */
function isGroupCreated(data: unknown) {
  try {
    const card: unknown = JSON.parse(String(data))
    return isRecord(card) && card.businessID === 'group_create' ? card : undefined
  } catch {
    return undefined
  }
}

type Content = Pick<TimMessage, 'elemType'> & Partial<TimMessage>

function fromPayload(message: SdkMessage, remarks: Words): Content {
  // The declarations leave the payload open: each kind has its own.
  const payload = (message.payload ?? {}) as Record<string, unknown>
  switch (message.type as string) {
    case MsgType.text: {
      const quote = message.getElements?.()[1]
      const own = { msg: text(payload.text) }
      return {
        elemType: ElemType.text,
        textElem: quote?.type === MsgType.custom ? [own, { data: text(quote.content.data) }] : own,
      }
    }
    case MsgType.custom: {
      if (payload.data === undefined) return { elemType: ElemType.custom }
      const [customMsg, extension, description] = [payload.data, payload.extension, payload.description].map(
        text,
      ) as [string, string, string]
      const created = isGroupCreated(customMsg)
      const customElem = created
        ? { customMsg: 'group_create', extension: text(created.content) || '创建群组' }
        : { customMsg, extension }
      return { elemType: ElemType.custom, customElem, payload: { extension, description } }
    }
    case MsgType.image: {
      const pictures = (payload.imageInfoArray ?? []) as { url: string; width: number; height: number }[]
      const imageList = pictures.map(({ url, width, height }) => ({ url, width, height }))
      return { elemType: ElemType.image, imageElem: { path: '', imageList } }
    }
    case MsgType.sound: {
      const soundElem = {
        path: '',
        duration: number(payload.second) * 1000,
        url: text(payload.url ?? payload.remoteAudioUrl),
      }
      return { elemType: ElemType.sound, soundElem }
    }
    case MsgType.video: {
      const videoElem = {
        path: '',
        snapshotPath: '',
        duration: number(payload.videoSecond),
        url: text(payload.videoUrl ?? payload.remoteVideoUrl),
        snapshotUrl: text(payload.snapshotUrl ?? payload.thumbUrl),
      }
      return { elemType: ElemType.video, videoElem }
    }
    case MsgType.groupTip: {
      const groupTipsElem = fromTip(payload as unknown as Tip, remarks)
      return groupTipsElem.type ? { elemType: ElemType.groupTips, groupTipsElem } : { elemType: 0 }
    }
    case MsgType.merger: {
      const mergerElem = { title: text(payload.title), abstractList: listOf(text)(payload.abstractList) }
      return { elemType: ElemType.merger, mergerElem }
    }
    default:
      // A file, a place or a sticker from another client: "[问题消息]".
      return { elemType: ElemType.custom }
  }
}

const statuses: Words = { success: '2', fail: '3' }

/** `ownId`: this app's own id of the message, which the sender's other phones know it by. */
export function fromMessage(message: SdkMessage, me: string, remarks: Words): TimMessage {
  const { from, to, conversationID, isRevoked, time, nick, avatar, atUserList, cloudCustomData } = message
  const isGroup = conversationID.startsWith(ConvType.group)
  const createMessageId = readOwnId(cloudCustomData)
  const taken: TimMessage = {
    ...fromPayload(message, remarks),
    msgId: toId(message),
    ...(from === me && createMessageId && { createMessageId }),
    status: Number(statuses[message.status] ?? MessageStatus.sent),
    time,
    sender: from,
    ...(isGroup
      ? { groupId: conversationID.slice(ConvType.group.length) }
      : { userId: from === me ? to : from }),
    userName: nick,
    userAvatar: avatar,
    friendRemark: remarks[from] ?? '',
    isSelf: from === me,
    ...(atUserList?.length && { atUserList }),
    // The system's accounts attach their record there; of people's messages only this app reads it.
    ...(cloudCustomData && !createMessageId && { cloudCustomData }),
  }
  // The SDK still has its words.
  return isRevoked ? asRevoked(taken) : taken
}

const OWN_ID = 'createMessageId'
export const writeOwnId = (id: string) => JSON.stringify({ [OWN_ID]: id })

function readOwnId(data: string) {
  if (!data?.includes(OWN_ID)) return undefined
  try {
    const record: unknown = JSON.parse(data)
    return isRecord(record) ? String(record[OWN_ID]) : undefined
  } catch {
    return undefined
  }
}

interface LastMessage extends Partial<SdkMessage> {
  lastTime?: number
  lastSequence?: number
  fromAccount?: string
}

/** A conversation's last message has no id: its place in the chat stands for one. */
function fromLast(last: LastMessage, conversationID: string, me: string, remarks: Words) {
  const { lastTime: time = 0, lastSequence: sequence = 0, fromAccount: from = '' } = last
  const isGroup = conversationID.startsWith(ConvType.group)
  const conversationType = isGroup ? ConvType.group : ConvType.person
  const peer = conversationID.slice(conversationType.length)
  const place = { time, sequence, from, to: isGroup || from === me ? peer : me, conversationType }
  return fromMessage({ ...last, ...place, conversationID, status: 'success' } as SdkMessage, me, remarks)
}

export function fromConversation(conversation: Conversation, me: string, remarks: Words): TimConversation {
  const { conversationID, groupProfile, userProfile, remark, messageRemindType } = conversation
  const isGroup = conversationID.startsWith(ConvType.group)
  const id = conversationID.slice((isGroup ? ConvType.group : ConvType.person).length)
  const last = conversation.lastMessage as LastMessage | undefined
  return {
    conversationId: fromSdkConversation(conversationID),
    type: isGroup ? ConversationType.group : ConversationType.person,
    ...(isGroup ? { groupId: id } : { userId: id }),
    showName: (isGroup ? groupProfile?.name : remark || remarks[id] || userProfile?.nick) || id,
    avatar: (isGroup ? groupProfile?.avatar : userProfile?.avatar) ?? '',
    unreadCount: conversation.unreadCount,
    isPinned: Boolean(conversation.isPinned),
    recvOpt: (messageRemindType as string) === Remind.silent ? ReceiveOpt.doNotDisturb : ReceiveOpt.notify,
    ...(last?.lastTime && { lastMessage: fromLast(last, conversationID, me, remarks) }),
  }
}

export const fromFriend = ({
  userID,
  remark,
  profile,
}: Pick<Friend, 'userID' | 'remark' | 'profile'>): TimFriendInfo => ({
  userId: userID,
  friendRemark: remark ?? '',
  userFullInfo: { ...fromProfile(profile), userId: userID },
})

export const fromApplication = ({
  userID,
  type,
  nick,
  avatar,
  wording,
}: FriendApplication): TimFriendApplication => ({
  userId: userID,
  type: (type as string) === Sns.sentToMe ? 1 : 2,
  userName: nick,
  userAvatar: avatar,
  addWording: wording,
})

export const fromFriendGroup = ({ name, count, userIDList }: FriendGroup): TimFriendGroup => ({
  groupName: name,
  userCount: count,
  friendList: userIDList,
})

const nameOf = (names: Record<string, string>, value: unknown) =>
  Object.keys(names).find(name => names[name] === value)

export const fromGroup = (group: Group): TimGroupInfo => ({
  groupId: group.groupID,
  groupName: group.name,
  groupAvatar: group.avatar,
  groupType: nameOf(groupTypes, group.type) ?? String(group.type),
  introduction: group.introduction,
  notification: group.notification,
  groupAddOpt: Math.max(0, (joinOptions as readonly unknown[]).indexOf(group.joinOption)),
  owner: group.ownerID,
  customInfo: Object.fromEntries(
    ((group.groupCustomField ?? []) as { key: string; value: string }[]).map(({ key, value }) => [
      key,
      value,
    ]),
  ),
  memberCount: group.memberCount,
})

export function toGroup({
  groupName,
  groupAvatar,
  introduction,
  notification,
  groupAddOpt,
  customInfo,
}: Partial<TimGroupInfo>) {
  return {
    ...(groupName !== undefined && { name: groupName }),
    ...(groupAvatar !== undefined && { avatar: groupAvatar }),
    ...(introduction !== undefined && { introduction }),
    ...(notification !== undefined && { notification }),
    ...(groupAddOpt !== undefined && { joinOption: word(joinOptions[groupAddOpt]!) }),
    ...(customInfo && {
      groupCustomField: Object.entries(customInfo).map(([key, value]) => ({ key, value })),
    }),
  }
}

export const fromMember = ({ userID, nick, avatar, role }: GroupMember, remarks: Words): TimGroupMember => ({
  userId: userID,
  userName: nick,
  userAvatar: avatar,
  friendRemark: remarks[userID] ?? '',
  role: Number(nameOf(roles, role) ?? 200),
})
