/** The organisation of the signed-in user: finding one, founding it, running it and leaving it. */
import { get, post, postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'

export interface GroupDraft {
  groupName: string
  groupFaceUrl: string
  memo: string | null
}

export interface OrgGroup extends GroupDraft {
  id: Id
  version: number | null
  /** Date and time, with a blank between them. */
  createdTime: string
  creator: string
  creatorId: Id
  lastOperator: string
  /** 10 to 60; empty or 0 when the organisation is not certified. */
  groupGrade: number | null
  groupGradeDesc: string | null
  auditStatus: number | null
  isApproved: number | null
  isShowFounder: boolean
  isShowHiring: boolean
  isOpenData: boolean
}

export type GroupRow = Pick<OrgGroup, 'id' | 'groupName' | 'groupFaceUrl' | 'creator'>

/** A request to join; `id` and `createdTime` are the organisation's. */
export interface GroupApply extends GroupRow {
  createdTime: string
  applyDate: string
  overdueDate: string
}

export interface MyGroupResult {
  myGroup: OrgGroup | null
  isGroupCreator: boolean
  /** The creator's avatar. */
  faceUrl: string
  myGroupApplyVoList: GroupApply[]
}

export const loadMine = get<[], MyGroupResult>('/uac/group/queryByToken')

export const search = postRead<[PageRequest & { keyword: string | null }], PageResult<GroupRow>>(
  '/uac/group/queryGroupListByKeyword',
)

/** Without an `id` it founds one. */
export const save = post<[GroupDraft & Partial<OrgGroup>], null>('/uac/group/save')

export const askToJoin = post<[{ groupId: Id }], null>('/uac/joinGroup')

export const withdraw = post<[{ groupId: Id }], null>('/uac/cancelJoinGroup')

export const askToQuit = post<[{ groupId: Id; isApproved: number | null; version: 0 }], null>(
  '/uac/quitGroup',
)

export const transfer = post<[{ userId: Id; nickName: string; version: number | null }], null>(
  '/uac/group/groupTransfer',
)

export const dissolve = post<[], null>('/uac/group/dissolveGroup')
