/** Gives the records of messaging their expected shape. Other people write most of their fields. */
import { isRecord } from '@/api/shape'
import { flag, listOf, number, optional, recordOf, text, webAddress, type Reader } from './shapes'
import {
  ElemType,
  MessageStatus,
  type TimConversation,
  type TimFriendApplication,
  type TimFriendInfo,
  type TimGroupApplication,
  type TimGroupInfo,
  type TimGroupMember,
  type TimMessage,
  type TimUserProfile,
} from './types'

/** A path names a file on the sender's phone; here it would name something else. */
const noPath = () => ''

const readText = recordOf({ msg: text })
const readTextElem: Reader<TimMessage['textElem']> = value => {
  const [first, second] = Array.isArray(value) ? (value as unknown[]) : [value]
  if (!isRecord(first) || typeof first.msg === 'object') return undefined
  return isRecord(second) ? [readText(first), { data: text(second.data) }] : readText(first)
}

const readPicture = recordOf({ url: webAddress, width: optional(number), height: optional(number) })
const readTipMember = recordOf({ userId: text, userName: text, friendRemark: text })

const readMessageFields = recordOf<TimMessage>({
  msgId: text,
  createMessageId: optional(text),
  elemType: number,
  status: number,
  time: number,
  sender: text,
  userId: optional(text),
  groupId: optional(text),
  userName: text,
  friendRemark: text,
  userAvatar: webAddress,
  isSelf: flag,
  isDeleted: optional(flag),
  textElem: readTextElem,
  imageElem: optional(recordOf({ path: noPath, imageList: listOf(readPicture) })),
  soundElem: optional(recordOf({ path: noPath, duration: number, url: optional(webAddress) })),
  videoElem: optional(
    recordOf({
      path: noPath,
      snapshotPath: noPath,
      duration: number,
      url: optional(webAddress),
      snapshotUrl: optional(webAddress),
    }),
  ),
  customElem: optional(recordOf({ customMsg: text, extension: text })),
  groupTipsElem: optional(
    recordOf({ type: number, opMember: readTipMember, memberList: listOf(readTipMember) }),
  ),
  mergerElem: optional(recordOf({ title: text, abstractList: listOf(text) })),
  atUserList: optional(listOf(text)),
  cloudCustomData: optional(text),
  payload: optional(
    recordOf({ operationType: optional(number), extension: optional(text), description: optional(text) }),
  ),
})

const elementNames: Record<number, keyof TimMessage> = {
  [ElemType.text]: 'textElem',
  [ElemType.image]: 'imageElem',
  [ElemType.sound]: 'soundElem',
  [ElemType.video]: 'videoElem',
  [ElemType.groupTips]: 'groupTipsElem',
  [ElemType.merger]: 'mergerElem',
}

/** A message without the element that its type promises becomes an unreadable card: "[问题消息]". */
export const readMessage: Reader<TimMessage> = value => {
  const message = readMessageFields(value)
  const element = elementNames[message.elemType]
  if (!element || message[element] || message.status === MessageStatus.revoked) return message
  return { ...message, elemType: ElemType.custom, customElem: undefined }
}

/** What the sender took back is gone from this phone, too. */
export const asRevoked = (message: TimMessage): TimMessage => ({
  ...message,
  textElem: undefined,
  imageElem: undefined,
  soundElem: undefined,
  videoElem: undefined,
  customElem: undefined,
  mergerElem: undefined,
  status: MessageStatus.revoked,
})

export const readConversation = recordOf<TimConversation>({
  conversationId: text,
  type: number,
  userId: optional(text),
  groupId: optional(text),
  showName: text,
  avatar: webAddress,
  unreadCount: number,
  isPinned: flag,
  recvOpt: number,
  lastMessage: optional(readMessage),
})

const person = { userId: text, userName: text, userAvatar: webAddress }

export const readProfile = recordOf<TimUserProfile>({
  ...person,
  gender: optional(number),
  selfSignature: optional(text),
  allowType: optional(number),
})

export const readFriend = recordOf<TimFriendInfo>({
  userId: text,
  friendRemark: text,
  userFullInfo: readProfile,
})

export const readFriendApplication = recordOf<TimFriendApplication>({
  ...person,
  type: number,
  addWording: optional(text),
})

export const readGroupMember = recordOf<TimGroupMember>({ ...person, role: number, friendRemark: text })

export const readGroupInfo = recordOf<TimGroupInfo>({
  groupId: text,
  groupName: text,
  groupAvatar: webAddress,
  groupType: text,
  introduction: text,
  notification: text,
  groupAddOpt: number,
  owner: text,
  customInfo: value =>
    Object.fromEntries(
      Object.entries(isRecord(value) ? value : {}).map(([key, field]) => [key, text(field)]),
    ),
  memberCount: optional(number),
})

export const readGroupApplication = recordOf<TimGroupApplication>({
  index: number,
  groupId: text,
  handleStatus: number,
  fromUser: text,
  fromUserName: text,
  fromUserAvatar: webAddress,
})
