/** What the phone and a messaging service say to each other. */
import type {
  TimAnswer,
  TimConversation,
  TimConversationEvent,
  TimFriendEvent,
  TimGroupEvent,
  TimKit,
  TimMessage,
  TimMessageEvent,
  TimTarget,
  TimUserProfile,
} from './types'

/** The operations that the service answers as the screens ask them. */
export const served = [
  'revokeMessage',
  'deleteMessages',
  'getMessage',
  'downloadMergerMessage',
  'searchLocalMessages',
  'getConversation',
  'deleteConversation',
  'pinConversation',
  'setC2CReceiveMessageOpt',
  'setGroupReceiveMessageOpt',
  'getUsersInfo',
  'setSelfProfile',
  'getFriendList',
  'getFriendsInfo',
  'setFriendInfo',
  'checkFriend',
  'addFriend',
  'deleteFromFriendList',
  'getFriendApplicationList',
  'setFriendApplicationRead',
  'acceptFriendApplication',
  'refuseFriendApplication',
  'getBlackList',
  'addToBlackList',
  'deleteFromBlackList',
  'getFriendGroupList',
  'createFriendGroup',
  'deleteFriendGroup',
  'renameFriendGroup',
  'addFriendsToFriendGroup',
  'deleteFriendsFromFriendGroup',
  'createGroupWithMemberList',
  'getGroupsInfo',
  'getJoinedGroupList',
  'searchGroups',
  'getGroupMemberList',
  'setGroupInfo',
  'setGroupMemberRole',
  'muteGroupMember',
  'kickGroupMember',
  'transferGroupOwner',
  'joinGroup',
  'quitGroup',
  'deleteGroup',
  'getGroupApplicationList',
  'acceptGroupApplication',
] as const satisfies readonly (keyof TimKit)[]

/** What a message says, without who sent it where and when. */
export type TimContent = Pick<
  TimMessage,
  | 'elemType'
  | 'textElem'
  | 'imageElem'
  | 'soundElem'
  | 'videoElem'
  | 'customElem'
  | 'groupTipsElem'
  | 'mergerElem'
  | 'atUserList'
  | 'cloudCustomData'
  | 'payload'
>

/** A message on its way out. Forwarded and merged ones name the messages that the service copies. */
export type Outgoing = TimContent & { forwardOf?: string; mergeOf?: string[] }

export interface SignIn {
  userId: string
  userSig: string
  /** The same for every connection of one phone; another phone's connections end. */
  device: string
  /** A reconnect: it must not kick out a phone that signed in since. */
  isResume: boolean
  /** What the phone has seen: the service's run, and the place in the user's timeline. */
  epoch: string
  seq: number
}

interface PhoneOperations {
  login(args: SignIn): Promise<TimAnswer<{ epoch: string; profile: TimUserProfile }>>
  ping(): Promise<TimAnswer>
  /** A second message with the same `createMessageId` is answered with the first. */
  sendMessage(args: {
    createMessageId: string
    target: TimTarget
    message: Outgoing
  }): Promise<TimAnswer<{ msg: TimMessage }>>
  /**
   * Takes back what was sent under this id, if it has arrived, and deletes it for its writer. When it is too late for that,
   * the answer refuses, with the message: it stays.
   */
  withdraw(args: {
    createMessageId: string
    target: TimTarget
  }): Promise<TimAnswer<{ msgId: string; msg: TimMessage }>>
  getHistory(args: {
    conversationId: string
    count: number
    msgId?: string
  }): Promise<TimAnswer<{ msgs: TimMessage[] }>>
  /** Everything up to this message. */
  markRead(args: { conversationId: string; upTo: string }): Promise<TimAnswer>
}

export type Operations = Pick<TimKit, (typeof served)[number]> & PhoneOperations
export type Operation = keyof Operations
export type Args<Name extends Operation> = Parameters<Operations[Name]>[0]
export type Answer<Name extends Operation> = Awaited<ReturnType<Operations[Name]>>

export type TimelineEvent =
  | ['message', TimMessageEvent & { conversationId?: string }]
  | ['conversation', TimConversationEvent]
  | ['friend', TimFriendEvent]
  | ['group', TimGroupEvent]

/** A stretch of the user's timeline, in order, with the conversations that it touched as they are now. */
export interface Push {
  seq: number
  events: TimelineEvent[]
  conversations: TimConversation[]
  /** Conversations whose history is gone: those that are not among the others are off the list. */
  removed: string[]
  /** Conversations in which more has happened than the events tell. */
  outdated?: string[]
  /** A full sync: these are all conversations, and the phone drops its cache. */
  isWhole?: boolean
  /** The phone has heard everything. */
  isCaughtUp: boolean
}
