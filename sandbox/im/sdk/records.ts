/** The sandbox's records in the form that the vendor's SDK documents. */
import { toId, toSdkConversation, type SdkMessage } from '../../../src/plugins/im/tencent/convert.ts'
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
} from '../../../src/plugins/im/tencent/sdk.ts'
import {
  ElemType,
  MessageStatus,
  type TimConversation,
  type TimFriendApplication,
  type TimFriendInfo,
  type TimGroupInfo,
  type TimGroupMember,
  type TimMessage,
  type TimUserProfile,
} from '../../../src/plugins/im/types.ts'

/** 1 joined (also invited), 2 quit, 3 removed, 4 and 5 administrator, 6 changed. */
const tipOperations = [0, 1, 1, 2, 3, 4, 5, 6]

type Element = { type: string; content: Record<string, unknown> }

/** The service hands on what the answer's writer has sent: it names the quoted message as the SDK does, and as he has it. */
function renameQuote(data: string, writer: string) {
  // The data is JSON with a whole message under quote. What else the JSON holds is dropped, since
  // the result is built from quote alone.
  const { quote } = JSON.parse(data) as { quote: TimMessage }
  // The writer stands in for me here, so that from, to and flow come out as he sees them. A quote
  // that quotes in turn leads back here through toMessage, one round for each level.
  return JSON.stringify({ quote: { ...quote, msgId: toId(toMessage(quote, writer)) } })
}

/**
 * The first kind of element found decides, in the order of these tests, and text is what remains.
 * The result has at least one element, which toMessage relies on when it takes the first for type
 * and payload.
 */
function elementsOf(message: TimMessage): Element[] {
  const { textElem, imageElem, soundElem, videoElem, customElem, groupTipsElem, mergerElem } = message
  if (groupTipsElem) {
    // The type is an index into tipOperations: 3 becomes 2, and 7 becomes 6. With an empty member
    // list the operator himself is named in userIDList, while memberList stays empty.
    const { type, opMember, memberList } = groupTipsElem
    const content = {
      operationType: tipOperations[type],
      operatorID: opMember.userId,
      operatorInfo: { userID: opMember.userId, nick: opMember.userName },
      userIDList: memberList.length ? memberList.map(({ userId }) => userId) : [opMember.userId],
      memberList: memberList.map(({ userId, userName }) => ({ userID: userId, nick: userName })),
    }
    return [{ type: MsgType.groupTip, content }]
  }
  // The merged messages are left out here. The message's own id serves as the key with which
  // downloadMergerMessage fetches them later.
  if (mergerElem)
    return [{ type: MsgType.merger, content: { ...mergerElem, downloadKey: message.msgId, messageList: [] } }]
  if (imageElem) {
    // A picture's place in the list becomes its type, so the order of imageList matters: the first
    // gets 0, the second 1.
    const imageInfoArray = imageElem.imageList.map((picture, type) => ({
      ...picture,
      type,
      imageUrl: picture.url,
    }))
    return [{ type: MsgType.image, content: { imageInfoArray } }]
  }
  if (soundElem) {
    const { url, duration } = soundElem
    // Duration comes in milliseconds and leaves in whole seconds: 2400 gives 2, and 400 gives 0. A
    // video's duration below is handed on unchanged.
    return [
      { type: MsgType.sound, content: { url, remoteAudioUrl: url, second: Math.round(duration / 1000) } },
    ]
  }
  if (videoElem) {
    const { url, duration, snapshotUrl } = videoElem
    return [{ type: MsgType.video, content: { videoUrl: url, videoSecond: duration, snapshotUrl } }]
  }
  // A message may be marked as custom and carry no customElem. Spreading undefined gives an empty
  // object, so data is then undefined and nothing throws.
  if (customElem || message.elemType === ElemType.custom) {
    const { customMsg: data, extension } = { ...customElem }
    return [{ type: MsgType.custom, content: { data, description: '', extension } }]
  }
  // A text with a quote is a pair, as setCustomElement builds it. A single element is wrapped so
  // that both forms read alike, and without any textElem the text is empty.
  const [text, quote] = Array.isArray(textElem) ? textElem : [textElem]
  return [
    { type: MsgType.text, content: { text: text?.msg ?? '' } },
    ...(quote
      ? [
          {
            type: MsgType.custom,
            content: { data: renameQuote(quote.data, message.sender), description: '', extension: '' },
          },
        ]
      : []),
  ]
}

/** The service numbers a chat's messages, and their ids begin with that number. */
const sequenceOf = (msgId: string) => Number.parseInt(msgId) + 1 || 0

/**
 * The same message looks different to its two sides: me decides flow, and in a chat of two also
 * to. A sequence is one more than the number that begins the id, so 41 gives 42, and an id without
 * a number gives 0.
 */
export function toMessage(message: TimMessage, me: string): SdkMessage {
  const { msgId, createMessageId, sender, userId, groupId, status, cloudCustomData } = message
  const elements = elementsOf(message)
  const isGroup = groupId !== undefined
  const peer = groupId ?? userId ?? ''
  return {
    ID: msgId,
    type: elements[0]!.type,
    payload: elements[0]!.content,
    // The payload above is the very object that the first element holds, so a change to it, as
    // downloadMergerMessage makes, shows in getElements too.
    getElements: () => elements,
    conversationID: (isGroup ? ConvType.group : ConvType.person) + peer,
    conversationType: isGroup ? ConvType.group : ConvType.person,
    from: sender,
    to: isGroup || sender === me ? peer : me,
    flow: sender === me ? 'out' : 'in',
    time: message.time,
    sequence: sequenceOf(msgId),
    random: 1,
    status: 'success',
    isRevoked: status === MessageStatus.revoked,
    isDeleted: false,
    nick: message.userName,
    avatar: message.userAvatar,
    atUserList: message.atUserList ?? [],
    cloudCustomData:
      cloudCustomData ??
      (createMessageId ? JSON.stringify({ createMessageId: createMessageId.split('#')[0] }) : ''),
  } as unknown as SdkMessage
}

/** What stands in a merged record: elements in a body, and no conversation. */
export function toInnerMessage(message: TimMessage) {
  // A merged record says payload where an element says content, so the elements are renamed, not
  // rebuilt.
  const messageBody = elementsOf(message).map(({ type, content }) => ({ type, payload: content }))
  const { msgId: ID, userName: nick, userAvatar: avatar, sender: from, time, cloudCustomData = '' } = message
  return { ID, nick, avatar, from, time, cloudCustomData, messageBody }
}

/**
 * Type 2 is a group and decides which profile is filled. A recvOpt of 0 or none means that the
 * chat notifies, and other values mean silence. Without a last message lastMessage stays
 * undefined.
 */
export function toConversation(conversation: TimConversation, me: string) {
  const { type, userId, groupId, showName, avatar, lastMessage } = conversation
  const isGroup = type === 2
  const last = lastMessage && toMessage(lastMessage, me)
  return {
    conversationID: toSdkConversation(conversation.conversationId),
    type: isGroup ? ConvType.group : ConvType.person,
    unreadCount: conversation.unreadCount,
    isPinned: conversation.isPinned,
    messageRemindType: conversation.recvOpt ? Remind.silent : Remind.notify,
    remark: '',
    ...(isGroup
      ? { groupProfile: { groupID: groupId, name: showName, avatar } }
      : { userProfile: { userID: userId, nick: showName, avatar } }),
    lastMessage: last && {
      lastTime: last.time,
      lastSequence: last.sequence,
      fromAccount: last.from,
      type: last.type,
      payload: last.payload as unknown,
      isRevoked: last.isRevoked,
      cloudCustomData: last.cloudCustomData,
      // In a chat of two the SDK leaves it empty.
      nick: isGroup ? last.nick : '',
    },
  }
}

/**
 * Gender and allowType are indexes into the SDK's lists of names, with 0 and 1 standing for a
 * value that is not given. In the other direction updateMyProfile looks up the index.
 */
export const toProfile = ({
  userId,
  userName,
  userAvatar,
  gender = 0,
  selfSignature,
  allowType = 1,
}: TimUserProfile) => ({
  userID: userId,
  nick: userName,
  avatar: userAvatar,
  gender: genders[gender],
  selfSignature,
  allowType: allowTypes[allowType],
})

export const toFriend = ({ userId, friendRemark, userFullInfo }: TimFriendInfo) => ({
  userID: userId,
  remark: friendRemark,
  profile: toProfile(userFullInfo),
})

/**
 * Type 1 is an application that has come in; other types count as sent by the user.
 */
export const toApplication = ({ userId, type, userName, userAvatar, addWording }: TimFriendApplication) => ({
  userID: userId,
  type: type === 1 ? Sns.sentToMe : 'Pendency_Type_SendOut',
  nick: userName,
  avatar: userAvatar,
  wording: addWording ?? '',
})

/**
 * A group type that the table does not know is handed on as it is. The customInfo object becomes a
 * list of pairs, which updateGroupProfile turns back into an object.
 */
export const toGroup = (info: TimGroupInfo) => ({
  groupID: info.groupId,
  name: info.groupName,
  avatar: info.groupAvatar,
  type: groupTypes[info.groupType as keyof typeof groupTypes] ?? info.groupType,
  introduction: info.introduction,
  notification: info.notification,
  joinOption: joinOptions[info.groupAddOpt],
  ownerID: info.owner,
  memberCount: info.memberCount,
  groupCustomField: Object.entries(info.customInfo).map(([key, value]) => ({ key, value })),
})

export const toMember = ({ userId, userName, userAvatar, role }: TimGroupMember) => ({
  userID: userId,
  nick: userName,
  avatar: userAvatar,
  role: roles[role as keyof typeof roles],
})
