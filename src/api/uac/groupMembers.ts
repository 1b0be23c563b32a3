/** The people of an organisation, and those who ask to come or to go. */
import { post, postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'

export const ListType = { members: 1, joining: 2, quitting: 3 } as const
export type ListType = (typeof ListType)[keyof typeof ListType]

export interface GroupPerson {
  /** The user's id. */
  id: Id
  faceUrl: string
  nickName: string
  mobileNo: string
  /** Of an application: date and time, with a blank between them. */
  applyDate?: string
}

export interface GroupMemberRow extends GroupPerson {
  roleName?: string
  isGroupCreator?: boolean
  isSelf?: boolean
  isFriend?: boolean
  applyId?: Id
}

export interface GroupApplyDetail extends GroupPerson {
  groupId: Id
  applyVersion: number | null
}

/** 1 approves, 0 refuses. */
export type Verdict = 0 | 1

export const list = postRead<[PageRequest & { type: ListType; keyword: string }], PageResult<GroupMemberRow>>(
  '/uac/group/queryUserListByToken',
)

export const remove = post<[{ userId: Id }], null>('/uac/group/deleteGroupUser')

export const giveRole = post<[{ roleId: Id; userId: Id }], null>('/uac/group/allotRole')

/** `roleId` is empty when the reviewer chose none. */
export const reviewJoin = post<[{ isApproved: Verdict; roleId: Id; userId: Id }], null>('/uac/auditJoinGroup')

export const loadApplication = postRead<[{ applyId: Id; type: ListType }], GroupApplyDetail>(
  '/uac/group/getApplyGroupDetail',
)

/** `associateId` takes over the leaver's documents; 0 is nobody. */
export const reviewQuit = post<
  [{ associateId: Id; groupId: Id; isApproved: Verdict; userId: Id; version: number | null }],
  null
>('/uac/auditQuitGroup')
