/** Which reader each answer and event of the service passes, before anything keeps or draws it. */
import {
  readConversation,
  readFriend,
  readFriendApplication,
  readGroupApplication,
  readGroupInfo,
  readGroupMember,
  readMessage,
  readProfile,
} from './records'
import { listOf, number, optional, recordOf, text, type Reader } from './shapes'
import type { TimAnswer } from './types'
import type { Answer, Operation, Push, TimelineEvent } from './protocol'

const messages = listOf(readMessage)

const answerFields: {
  [Name in Operation]?: { [Field in keyof Answer<Name>]?: Reader<Answer<Name>[Field]> }
} = {
  login: { profile: readProfile },
  sendMessage: { msg: readMessage },
  withdraw: { msg: readMessage },
  getMessage: { msg: readMessage },
  getHistory: { msgs: messages },
  downloadMergerMessage: { msgs: messages },
  searchLocalMessages: {
    messageSearchResultItems: listOf(
      recordOf({ conversationId: text, messageCount: number, messageList: messages }),
    ),
  },
  getConversation: { conversation: readConversation },
  getUsersInfo: { members: listOf(readProfile) },
  getFriendList: { friendList: listOf(readFriend) },
  getFriendsInfo: { friendList: listOf(recordOf({ friendInfo: readFriend })) },
  checkFriend: { list: listOf(recordOf({ userId: text, relationType: number })) },
  getFriendApplicationList: { unreadCount: number, friendList: listOf(readFriendApplication) },
  getFriendGroupList: {
    friendGroupList: listOf(recordOf({ groupName: text, userCount: number, friendList: listOf(text) })),
  },
  getBlackList: { blackList: listOf(readFriend) },
  getGroupsInfo: { groupInfoList: listOf(recordOf({ code: number, info: optional(readGroupInfo) })) },
  getJoinedGroupList: { groupList: listOf(readGroupInfo) },
  searchGroups: { groupList: listOf(readGroupInfo) },
  getGroupMemberList: { members: listOf(readGroupMember) },
  getGroupApplicationList: { groupApplicationList: listOf(readGroupApplication) },
}

const eventFields = {
  msg: readMessage,
  conversationList: listOf(readConversation),
  infoList: listOf(readFriend),
  applicationList: listOf(readFriendApplication),
  changeInfoList: listOf(recordOf({ key: text, value: text })),
}

/** Reads those of the fields that the record has, and leaves the others as they are. */
function readFields<T extends object>(record: T, fields: Record<string, Reader<unknown>> = {}): T {
  const entries = Object.entries(fields).filter(([name]) => name in record)
  return {
    ...record,
    ...Object.fromEntries(entries.map(([name, read]) => [name, read(record[name as keyof T])])),
  }
}

export const readAnswer = (op: Operation, answer: TimAnswer) => readFields(answer, answerFields[op])

export const readPush = (push: Push): Push => ({
  ...push,
  conversations: push.conversations.map(readConversation),
  events: push.events.map(([channel, event]) => [channel, readFields(event, eventFields)] as TimelineEvent),
})
