/** What the app uses of the vendor's SDK, and the SDK's words for things. */
import type TencentCloudChat from '@tencentcloud/chat'
import type { ChatSDK } from '@tencentcloud/chat'

type Words = Record<string, `${TencentCloudChat.TYPES}`>

export const MsgType = {
  text: 'TIMTextElem',
  custom: 'TIMCustomElem',
  image: 'TIMImageElem',
  sound: 'TIMSoundElem',
  video: 'TIMVideoFileElem',
  groupTip: 'TIMGroupTipElem',
  groupNotice: 'TIMGroupSystemNoticeElem',
  merger: 'TIMRelayElem',
} as const satisfies Words

export const ConvType = { person: 'C2C', group: 'GROUP', system: '@TIM#SYSTEM' } as const satisfies Words

export const Remind = { notify: 'AcceptAndNotify', silent: 'AcceptNotNotify' } as const satisfies Words

export const genders = [
  'Gender_Type_Unknown',
  'Gender_Type_Male',
  'Gender_Type_Female',
] as const satisfies Words[string][]

/** In the order of `AllowType`. */
export const allowTypes = [
  'AllowType_Type_AllowAny',
  'AllowType_Type_NeedConfirm',
  'AllowType_Type_DenyAny',
] as const satisfies Words[string][]

/** In the order of `JoinOption`. */
export const joinOptions = ['DisableApply', 'NeedPermission', 'FreeAccess'] as const satisfies Words[string][]

/** In the order of `Relation`. */
export const relations = [
  'CheckResult_Type_NoRelation',
  'CheckResult_Type_AWithB',
  'CheckResult_Type_BWithA',
  'CheckResult_Type_BothWay',
] as const satisfies Words[string][]

export const roles = { 200: 'Member', 300: 'Admin', 400: 'Owner' } as const satisfies Record<
  number,
  Words[string]
>

/** What the app calls "Work" and "Meeting" has older names here. */
export const groupTypes = {
  Work: 'Private',
  Public: 'Public',
  Meeting: 'ChatRoom',
} as const satisfies Words

export const Sns = {
  addBoth: 'Add_Type_Both',
  addSingle: 'Add_Type_Single',
  deleteBoth: 'Delete_Type_Both',
  deleteSingle: 'Delete_Type_Single',
  checkBoth: 'CheckResult_Type_Both',
  checkSingle: 'CheckResult_Type_Single',
  sentToMe: 'Pendency_Type_ComeIn',
  agreeAndAdd: 'Response_Action_AgreeAndAdd',
  agree: 'Response_Action_Agree',
} as const satisfies Words

export const JoinStatus = {
  alreadyMember: 'AlreadyInGroup',
  waits: 'WaitAdminApproval',
} as const satisfies Words

export const KickedOut = {
  otherTab: 'multipleAccount',
  otherPhone: 'multipleDevice',
  signatureExpired: 'userSigExpired',
  administrator: 'REST_API_Kick',
} as const satisfies Words

export const SdkEvent = {
  ready: 'sdkStateReady',
  netState: 'netStateChange',
  kickedOut: 'kickedOut',
  messages: 'onMessageReceived',
  revoked: 'onMessageRevoked',
  conversations: 'onConversationListUpdated',
  friends: 'onFriendListUpdated',
  applications: 'onFriendApplicationListUpdated',
  blackList: 'blacklistUpdated',
  groups: 'onGroupListUpdated',
} as const satisfies Record<string, `${TencentCloudChat.EVENT}`>

export const CONNECTED = 'connected' satisfies `${TencentCloudChat.TYPES}`

/** The SDK declares its words as an enum that exists only inside its own file. */
export const word = (value: Words[string]) => value as TencentCloudChat.TYPES

/** Every method that the app calls. */
export const methods = [
  'login',
  'logout',
  'on',
  'off',
  'setLogLevel',
  'registerPlugin',
  'createTextMessage',
  'createTextAtMessage',
  'createImageMessage',
  'createAudioMessage',
  'createVideoMessage',
  'createCustomMessage',
  'createForwardMessage',
  'createMergerMessage',
  'downloadMergerMessage',
  'sendMessage',
  'resendMessage',
  'revokeMessage',
  'deleteMessage',
  'getMessageListHopping',
  'setMessageRead',
  'getConversationList',
  'getConversationProfile',
  'deleteConversation',
  'pinConversation',
  'setMessageRemindType',
  'getMyProfile',
  'getUserProfile',
  'updateMyProfile',
  'getFriendList',
  'getFriendProfile',
  'updateFriend',
  'checkFriend',
  'addFriend',
  'deleteFriend',
  'getFriendApplicationList',
  'setFriendApplicationRead',
  'acceptFriendApplication',
  'refuseFriendApplication',
  'getBlacklist',
  'addToBlacklist',
  'removeFromBlacklist',
  'getFriendGroupList',
  'createFriendGroup',
  'deleteFriendGroup',
  'renameFriendGroup',
  'addToFriendGroup',
  'removeFromFriendGroup',
  'createGroup',
  'searchGroupByID',
  'getGroupList',
  'getGroupProfile',
  'getGroupMemberList',
  'updateGroupProfile',
  'setGroupMemberRole',
  'setGroupMemberMuteTime',
  'deleteGroupMember',
  'changeGroupOwner',
  'joinGroup',
  'quitGroup',
  'dismissGroup',
  'getGroupApplicationList',
  'handleGroupApplication',
] as const satisfies (keyof ChatSDK)[]

export type ChatSdk = Pick<ChatSDK, (typeof methods)[number]>

/** The SDK's own file, or what stands in for it. */
export interface SdkModule {
  create: (options: { SDKAppID: number }) => ChatSdk
}
