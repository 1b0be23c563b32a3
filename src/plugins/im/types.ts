/** The records of messaging, and what every messaging service must be able to do for the app. */

/** The answer of an operation. `code` 0 is success; only then are the other fields there. The promise never rejects. */
export type TimAnswer<T = unknown> = { code: number; errMsg?: string } & Partial<T>

/** Refusals that screens tell apart. */
export const TimCode = {
  ok: 0,
  tooManyMessages: 6017,
  badMessage: 6004,
  notLoggedIn: 6014,
  badSignature: 6206,
  kickedOffline: 6208,
  noConnection: 9508,
  alreadyMember: 10013,
  waitsForConsent: 10014,
  noRight: 10007,
  groupDissolved: 10010,
  revokeTooLate: 20016,
} as const

export const ElemType = {
  text: 1,
  custom: 2,
  image: 3,
  sound: 4,
  video: 5,
  groupTips: 9,
  merger: 10,
} as const

/** What a text can quote. */
export const QUOTABLE: number[] = [ElemType.text, ElemType.image, ElemType.sound]

/** Of an own message that waits for a line, and goes out by itself: `waiting`. Of one that was refused: `failed`. */
export const MessageStatus = { sending: 1, sent: 2, failed: 3, revoked: 6, waiting: 7 } as const
/** `type` of a conversation. */
export const ConversationType = { person: 1, group: 2 } as const
export type ConversationType = (typeof ConversationType)[keyof typeof ConversationType]

export const ReceiveOpt = { notify: 0, doNotDisturb: 2 } as const

/** Who may add the user as a friend. */
export const AllowType = { anybody: 0, byConsent: 1, nobody: 2 } as const

/** Who may join a group. */
export const JoinOption = { forbidden: 0, byApproval: 1, open: 2 } as const

/** The accounts whose messages are notices. */
export const NoticeAccount = { topicReplies: '10002', approvals: '10003', priceReminders: '10004' } as const

/** Friends both ways: `addType` of a request, and `type` of its acceptance. */
export const BothWays = { add: 2, accept: 1 } as const

/** `type` of a group's tip. */
export const TipType = {
  joined: 1,
  invited: 2,
  quit: 3,
  removed: 4,
  madeAdmin: 5,
  noAdmin: 6,
  changed: 7,
} as const

export const UNHANDLED = 0

export const GroupRole = { member: 200, admin: 300, owner: 400 } as const
/** Of `checkFriend`: on whose list of friends the other one stands. */
export const Relation = { none: 0, onOwnList: 1, onTheirList: 2, mutual: 3 } as const
export const LoginStatus = { loggedIn: 1, loggingIn: 2, loggedOut: 3 } as const

export interface TimUserProfile {
  userId: string
  userName: string
  userAvatar: string
  /** 1 male, 2 female, 0 not set. */
  gender?: number
  selfSignature?: string
  /** An `AllowType`. */
  allowType?: number
}

export interface TimFriendInfo {
  userId: string
  friendRemark: string
  userFullInfo: TimUserProfile
}

export interface TimFriendApplication {
  userId: string
  /** 1 sent to the user, 2 sent by the user. */
  type: number
  userName: string
  userAvatar: string
  addWording?: string
}

export interface TimTextElem {
  msg: string
}

export interface TimTipMember {
  userId: string
  userName: string
  friendRemark: string
}

export interface TimMessage {
  /** An own message that is not sent yet bears its `createMessageId` here. */
  msgId: string
  createMessageId?: string
  /** One of `ElemType`; draw nothing for any other. */
  elemType: number
  /** One of `MessageStatus`. */
  status: number
  /** How much of its files has been uploaded, in percent. */
  progress?: number
  /** Seconds since the epoch. */
  time: number
  sender: string
  /** The other party of a one-to-one chat; absent in groups. */
  userId?: string
  groupId?: string
  userName: string
  friendRemark: string
  userAvatar: string
  isSelf: boolean
  isDeleted?: boolean
  /** A text that carries a quote is a list: the text, then `{ data }` with the JSON text of `{ quote: TimMessage }`. */
  textElem?: TimTextElem | [TimTextElem, { data: string }]
  /** `path`: the own copy on this phone. `imageList`: 0 the full picture, 2 the thumbnail. */
  imageElem?: { path: string; imageList: { url: string; width?: number; height?: number }[] }
  /** `duration` in milliseconds. `url` is the service's: `downloadSound` answers what can be played. */
  soundElem?: { path: string; duration: number; url?: string }
  /** `duration` in seconds. */
  videoElem?: { path: string; snapshotPath: string; duration: number; url?: string; snapshotUrl?: string }
  customElem?: { customMsg: string; extension: string }
  /** 1 joined, 2 invited, 3 quit, 4 removed, 5 made administrator, 6 no longer administrator, 7 profile changed. */
  groupTipsElem?: { type: number; opMember: TimTipMember; memberList: TimTipMember[] }
  mergerElem?: { title: string; abstractList: string[] }
  /** The users whom the text mentions. */
  atUserList?: string[]
  /** JSON text that the system accounts attach. */
  cloudCustomData?: string
  payload?: { operationType?: number; extension?: string; description?: string }
  /** The chat page's own mark: the row continues the previous one of the same sender. */
  isMerge?: boolean
  /** The chat page's own mark: a continuation follows. */
  noPadding?: boolean
}

export interface TimConversation {
  /** "c2c_" + user id or "group_" + group id. */
  conversationId: string
  /** A `ConversationType`. */
  type: number
  userId?: string
  groupId?: string
  showName: string
  avatar: string
  unreadCount: number
  isPinned: boolean
  /** A `ReceiveOpt`. */
  recvOpt: number
  lastMessage?: TimMessage
}

export interface TimGroupMember {
  userId: string
  /** One of `GroupRole`. */
  role: number
  userName: string
  friendRemark: string
  userAvatar: string
}

export interface TimGroupInfo {
  groupId: string
  groupName: string
  groupAvatar: string
  groupType: string
  introduction: string
  notification: string
  /** A `JoinOption`. */
  groupAddOpt: number
  owner: string
  customInfo: Record<string, string>
  memberCount?: number
}

export interface TimGroupApplication {
  /** What `acceptGroupApplication` is given. */
  index: number
  groupId: string
  /** `UNHANDLED` while it is pending. */
  handleStatus: number
  fromUser: string
  fromUserName: string
  fromUserAvatar: string
}

export interface TimFriendGroup {
  groupName: string
  userCount: number
  /** The ids of the friends in it. */
  friendList: string[]
}

export type TimMessageEvent =
  | { type: 'onRecvNewMessage'; msg: TimMessage }
  | { type: 'onRecvMessageRevoked'; msgId: string }
  /** The user deleted it, perhaps in another window. */
  | { type: 'onMessageDeleted'; msgId: string }
  /** An own message waits to go out, from whichever page it was sent: told again whenever its status or progress changes. */
  | { type: 'onMessageQueued'; msg: CreatedMessage }
  /** It went out, perhaps after a restart. Replace the row `createMessageId`. */
  | { type: 'onMessageSent'; createMessageId: string; msg: TimMessage }

export type TimConversationEvent =
  /** The phone has caught up with the service after a login or a lost connection. */
  { type: 'onSyncServerFinish' } | { type: 'onConversationChanged'; conversationList: TimConversation[] }

export type TimFriendEvent =
  | { type: 'onFriendListAdded'; infoList: TimFriendInfo[] }
  | { type: 'onFriendListDeleted'; userIdList: string[] }
  | { type: 'onFriendInfoChanged'; infoList: TimFriendInfo[] }
  | { type: 'onFriendApplicationListAdded'; applicationList: TimFriendApplication[] }
  | { type: 'onFriendApplicationListDeleted'; userIdList: string[] }
  | { type: 'onFriendApplicationListRead' }
  | { type: 'onBlackListChanged' }

export type TimGroupEvent =
  | { type: 'onReceiveJoinApplication'; groupId: string }
  /** `key` names the field of `TimGroupInfo` that changed. */
  | { type: 'onGroupInfoChanged'; groupId: string; changeInfoList: { key: string; value: string }[] }
  | { type: 'onMemberListChanged'; groupId: string }
  | { type: 'onGroupDismissed'; groupId: string }

export type TimSdkEvent =
  /** The service is started: sign in now. */
  | { type: 'loginTxIm' }
  | { type: 'onConnectSuccess' }
  /** The service no longer takes the signature; the user must sign in again. */
  | { type: 'onUserSigExpired' }
  /** The account signed in on another phone, or its company has signed it out. */
  | { type: 'onKickedOffline'; isByAdministrator?: boolean }
  /** It had arrived, too long ago to be taken back: it is in its chat again. */
  | { type: 'onDeletionRefused'; msg: TimMessage }

/** Ends the subscription. */
export type TimOff = () => void

export type TimTarget = { userId: string } | { groupId: string }
/** `progress` runs from 0 to 100. */
export type TimProgress = (report: { progress: number }) => void

/** A message that was made on this phone and is not sent yet. */
export type CreatedMessage = TimMessage & { createMessageId: string }
type Users = { userIdList: string[] }

export interface TimKit {
  // The service, and who is signed in
  /** Starts the service; `onEvent` hears every event of it. */
  initSDK(
    args: { sdkAppID: number | string; logLevel: number },
    onEvent?: (event: TimSdkEvent) => void,
  ): Promise<TimAnswer>
  /** Stops it: no connection, no listener of `initSDK`. */
  unInitSDK(): Promise<TimAnswer>
  /** Answers as soon as the phone can be used; without a connection that is from what it keeps. */
  login(args: {
    sdkAppID: number | string
    userId: string
    userSig: string
    expireTime?: number
    filePath?: string
  }): Promise<TimAnswer>
  /** Signs out and deletes everything that the phone keeps of the user. */
  logout(): Promise<TimAnswer>
  /** At once: one of `LoginStatus`. */
  getLoginStatus(): { loginStatus: number }
  /** At once: the signed-in user's id, or an empty text. */
  getLoginUser(): string
  /**
   * Own messages that are still to go out, and deleted ones that are still to be taken back, those of other windows, too.
   * `logout` forgets them.
   */
  listUnsent(): Promise<{ conversationId: string; showName: string; isDeleted: boolean }[]>
  /** Registers an iPhone for offline push. */
  setAPNS(args: { businessId: string | number }): Promise<TimAnswer>
  /** Registers any other phone for offline push. */
  setOfflinePushConfig(args: { businessId: string | number; token: string }): Promise<TimAnswer>

  // Events. Any number may listen; each call returns the function that ends it.
  onMessage(fn: (event: TimMessageEvent) => void): TimOff
  onConversation(fn: (event: TimConversationEvent) => void): TimOff
  onFriend(fn: (event: TimFriendEvent) => void): TimOff
  onGroup(fn: (event: TimGroupEvent) => void): TimOff

  // Making messages: at once, on the phone only
  createTextMessage(args: { textMsg: string }): CreatedMessage
  createTextAtMessage(args: { textMsg: string; userIdList: string[] }): CreatedMessage
  /** `path` here and below: any address that the page can read, a blob's included. */
  createImageMessage(args: { path: string }): CreatedMessage
  /** `duration` in seconds, `type` the file's ending. */
  createVideoMessage(args: {
    path: string
    duration: number
    type: string
    snapshotPath: string
  }): CreatedMessage
  /** `duration` in milliseconds. */
  createSoundMessage(args: { path: string; duration: number }): CreatedMessage
  createCustomMessage(args: { customMsg: string; extension?: string }): CreatedMessage
  createForwardMessage(args: { msgId: string }): CreatedMessage
  createMergerMessage(args: {
    msgIdList: string[]
    title: string
    abstractList: string[]
    compatibleText: string
  }): CreatedMessage
  /** Adds an element, a quote for instance, to a message that is not sent yet. */
  appendElem(args: { createMessageId: string; data: unknown }): void

  // Sending. Without a connection the message waits, survives a restart, and the promise stays open until it went out.
  /** A message that waits already is tried again. */
  sendMessage(args: { createMessageId: string } & TimTarget): Promise<TimAnswer<{ msg: TimMessage }>>
  sendC2CTextMessage(args: { userId: string; textMsg: string }): Promise<TimAnswer<{ msg: TimMessage }>>
  /** `customMsg`: the JSON text of a card. */
  sendC2CCustomMessage(args: { userId: string; customMsg: string }): Promise<TimAnswer<{ msg: TimMessage }>>
  sendGroupCustomMessage(args: {
    groupId: string
    customMsg: string
  }): Promise<TimAnswer<{ msg: TimMessage }>>

  // Messages
  /** `msgs` before the message `msgId` (none: the newest), newest first. Fewer than `count` are the end of the history. */
  getC2CHistoryMessageList(args: {
    userId: string
    count: number
    msgId?: string
  }): Promise<TimAnswer<{ msgs: TimMessage[] }>>
  getGroupHistoryMessageList(args: {
    groupId: string
    count: number
    msgId?: string
  }): Promise<TimAnswer<{ msgs: TimMessage[] }>>
  /** One message, when this user may read it. */
  getMessage(args: { msgId: string }): Promise<TimAnswer<{ msg: TimMessage }>>
  /** 20016: too late. */
  revokeMessage(args: { msgId: string }): Promise<TimAnswer>
  /** Deletes for this user only. 6017: more than 30. */
  deleteMessages(args: { msgIdList: string[] }): Promise<TimAnswer>
  markC2CMessageAsRead(args: { userId: string }): Promise<TimAnswer>
  markGroupMessageAsRead(args: { groupId: string }): Promise<TimAnswer>
  /** `path`: an address that an `<img>` can show. */
  downloadImage(args: { msgId: string }, onProgress?: TimProgress): Promise<TimAnswer<{ path: string }>>
  /** Addresses for a `<video>` and its first picture; the video loads as it plays. */
  downloadVideo(
    args: { msgId: string },
    onProgress?: TimProgress,
  ): Promise<TimAnswer<{ path: string; snapshotPath: string }>>
  downloadSound(args: { msgId: string }, onProgress?: TimProgress): Promise<TimAnswer<{ path: string }>>
  /** The messages inside a merged record, oldest first. */
  downloadMergerMessage(args: { msgId: string }): Promise<TimAnswer<{ msgs: TimMessage[] }>>
  /** One item a conversation, the one with the newest hit first; newest hits first. Without `conversationId`: everywhere. */
  searchLocalMessages(args: {
    keywordList: string[]
    messageTypeList?: number[]
    conversationId?: string
    pageIndex?: number
    pageSize?: number
  }): Promise<
    TimAnswer<{
      messageSearchResultItems: { conversationId: string; messageCount: number; messageList: TimMessage[] }[]
    }>
  >

  // Conversations
  /** From `nextSeq` 0 on, pinned ones first, then the newest. Answers from the phone. */
  getConversationList(args: {
    nextSeq: number
    count: number
  }): Promise<TimAnswer<{ conversationList: TimConversation[]; nextSeq: number; isFinished: boolean }>>
  getConversation(args: { conversationId: string }): Promise<TimAnswer<{ conversation: TimConversation }>>
  /** Takes it off the list and clears its history for this user, once nothing in it is to be taken back. */
  deleteConversation(args: { conversationId: string }): Promise<TimAnswer>
  pinConversation(args: { conversationId: string; isPinned: boolean }): Promise<TimAnswer>
  /** `opt`: 2 do not disturb, 0 off. */
  setC2CReceiveMessageOpt(args: Users & { opt: number }): Promise<TimAnswer>
  setGroupReceiveMessageOpt(args: { groupId: string; opt: number }): Promise<TimAnswer>

  // People
  getUsersInfo(args: Users): Promise<TimAnswer<{ members: TimUserProfile[] }>>
  getMyProfile(): Promise<TimAnswer<{ data: { nick: string; userID: string } }>>
  setSelfProfile(
    args: Partial<Pick<TimUserProfile, 'userName' | 'userAvatar' | 'selfSignature' | 'gender' | 'allowType'>>,
  ): Promise<TimAnswer>
  getFriendList(): Promise<TimAnswer<{ friendList: TimFriendInfo[] }>>
  getFriendsInfo(args: Users): Promise<TimAnswer<{ friendList: { friendInfo: TimFriendInfo }[] }>>
  setFriendInfo(args: { userId: string; friendRemark: string }): Promise<TimAnswer>
  /** `checkType` 2 asks both ways. `relationType` 3: friends of each other, 1: only on the user's list, 2: only on the other's. */
  checkFriend(
    args: Users & { checkType: number },
  ): Promise<TimAnswer<{ list: { userId: string; relationType: number }[] }>>
  /** Adds at once or leaves a request, as the other one's `allowType` says. */
  addFriend(args: {
    userId: string
    addWording?: string
    friendRemark?: string
    addSource?: string
    addType?: number
  }): Promise<TimAnswer<{ data: { message: string } }>>
  /** `deleteType` 1: from the user's list, 2: from both. */
  deleteFromFriendList(args: Users & { deleteType: number }): Promise<TimAnswer>
  /** The first `unreadCount` of `friendList` are the unread ones. */
  getFriendApplicationList(): Promise<TimAnswer<{ unreadCount: number; friendList: TimFriendApplication[] }>>
  setFriendApplicationRead(): Promise<TimAnswer>
  acceptFriendApplication(args: { userId: string; friendRemark?: string; type: number }): Promise<TimAnswer>
  refuseFriendApplication(args: { userId: string }): Promise<TimAnswer>
  getBlackList(): Promise<TimAnswer<{ blackList: TimFriendInfo[] }>>
  addToBlackList(args: Users): Promise<TimAnswer>
  deleteFromBlackList(args: Users): Promise<TimAnswer>
  /** Folders of friends; `groupNameList` null: all. */
  getFriendGroupList(args: {
    groupNameList: string[] | null
  }): Promise<TimAnswer<{ friendGroupList: TimFriendGroup[] }>>
  createFriendGroup(args: { groupName: string; userIdList?: string[] }): Promise<TimAnswer>
  deleteFriendGroup(args: { groupNameList: string[] }): Promise<TimAnswer>
  renameFriendGroup(args: { oldName: string; newName: string }): Promise<TimAnswer>
  addFriendsToFriendGroup(args: Users & { groupName: string }): Promise<TimAnswer>
  deleteFriendsFromFriendGroup(args: Users & { groupName: string }): Promise<TimAnswer>

  // Groups
  /** The signed-in user becomes the owner, whatever role the list gives. */
  createGroupWithMemberList(args: {
    groupId?: string
    groupType: string
    groupName: string
    memberList: { userId: string; role: number }[]
  }): Promise<TimAnswer<{ groupId: string }>>
  /** One entry for each id asked, in that order; its own `code` is 0 when the group exists. */
  getGroupsInfo(args: {
    groupIdList: string[]
  }): Promise<TimAnswer<{ groupInfoList: { code: number; info?: TimGroupInfo }[] }>>
  getJoinedGroupList(): Promise<TimAnswer<{ groupList: TimGroupInfo[] }>>
  searchGroups(args: {
    keywordList: string[]
    isSearchGroupId: boolean
    isSearchGroupName: boolean
  }): Promise<TimAnswer<{ groupList: TimGroupInfo[] }>>
  /** One page (100) from `nextSeq` on; the answer's `nextSeq` 0: no more. All of them: `getAllGroupMembers`. 10010: dissolved. */
  getGroupMemberList(args: {
    groupId: string
    /** 0 all, else one of `GroupRole`. */
    filter: number
    nextSeq: number
  }): Promise<TimAnswer<{ members: TimGroupMember[]; nextSeq: number }>>
  /** Changes the fields given. */
  setGroupInfo(args: Partial<TimGroupInfo> & { groupId: string }): Promise<TimAnswer>
  /** `role`: 200 or 300. */
  setGroupMemberRole(args: { groupId: string; userId: string; role: number }): Promise<TimAnswer>
  /** `stime`: seconds, 0 ends it. */
  muteGroupMember(args: { groupId: string; userId: string; stime: number }): Promise<TimAnswer>
  kickGroupMember(args: Users & { groupId: string; reason?: string }): Promise<TimAnswer>
  transferGroupOwner(args: { groupId: string; userId: string }): Promise<TimAnswer>
  /** 10013: already a member. */
  joinGroup(args: { groupId: string; message?: string }): Promise<TimAnswer>
  quitGroup(args: { groupId: string }): Promise<TimAnswer>
  /** Dissolves it. */
  deleteGroup(args: { groupId: string }): Promise<TimAnswer>
  /** Requests to join the groups that the user manages. */
  getGroupApplicationList(): Promise<TimAnswer<{ groupApplicationList: TimGroupApplication[] }>>
  acceptGroupApplication(args: { index: number }): Promise<TimAnswer>
}
