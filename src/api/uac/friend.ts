/** Friends, friend requests, and bringing people into a group. */
import { get, post } from '../endpoint'

/** A friend as the contact list draws him; `friendId` is his user id. */
export interface Friend {
  friendId: string
  userId: string
  nickName: string
  faceUrl: string
  groupName: string
  groupPosition: string
  groupGrade: number
  groupGradeDesc: string
  isIdentification: boolean
  isSpecialGuest: boolean
  /** Another request may be sent. */
  isOverThreeDay: boolean
}

export const ApplicationStatus = { pending: 1, accepted: 2, refused: 3 } as const

export interface NewFriend extends Friend {
  /** One of `ApplicationStatus`. */
  status: number
  statusDesc: string
  /** What the request came from: 1 offer, 2 buy request, 3 job; 0 nothing. */
  source: number
  sourceValue: string
}

/** What the user was looking at when he asked. */
export interface SourceInfo {
  sourceType?: string | number
  sourceId?: string | number
  sourceValue?: string
}

export interface FriendRequestAnswer {
  resultItem: { resultCode: number | null }[]
}

export const addFriend = post<
  [{ friendId: string; addSource: string } & SourceInfo],
  FriendRequestAnswer | null
>('/uac/addFriend')

export const requestFriend = (friendId: string, extra: SourceInfo = {}) =>
  addFriend({ friendId, addSource: 'AddSource_Type_Android', ...extra })

/** The friends whose name or company matches, all for an empty keyword, and the requests to the user. */
export const listFriends = get<
  [{ keyword: string }],
  { friendVOS: Friend[]; newFriendVOS: NewFriend[] } | null
>('/uac/getMyNewFriend')

export type FoundUser = Pick<
  Friend,
  'userId' | 'nickName' | 'faceUrl' | 'isIdentification' | 'isSpecialGuest' | 'groupPosition' | 'groupName'
>

export const findStrangers = get<[{ keywords: string }], FoundUser[]>('/uac/queryNotFriendUser')

export const findFriends = get<[{ keywords: string }], FoundUser[]>('/uac/queryUserFriend')

export interface GroupInvitation {
  groupId: string
  memberList: { member_Account: string }[]
  silence: 0 | 1
}

export const inviteToGroup = post<[GroupInvitation], null>('/uac/user/addGroupMember')

export const addGroupMembers = (groupId: string, userIds: string[]) =>
  inviteToGroup({ groupId, memberList: userIds.map(member_Account => ({ member_Account })), silence: 0 })
