/** What readers write under articles and videos. */
import { get, post } from '../endpoint'
import type { Id } from '../envelope'

export interface NewsReportComment {
  id: Id
  userId: Id
  userVO?: { faceUrl?: string; nickName?: string } | null
  content: string
  /** In milliseconds. */
  createdTime?: number | null
  islike?: boolean
  likeCount?: number | '' | null
  isSelf?: boolean
  /** A deleted comment keeps its place and its replies. */
  isDeleted?: boolean
  version: number | null
  /** Of a top-level comment: its replies, and theirs. */
  refCommentVOS?: NewsReportComment[]
  /** Of a reply: whom it answers. */
  refUserIdUserVO?: { nickName?: string } | null
}

export interface ReplyParams {
  refCommentId: Id
  refUserId: Id
  /** The top-level comment under which the reply stands. */
  stairCommentId: Id
}

export const list = get<[id: Id], NewsReportComment[]>('/info/infoAppId/queryNewsReportComment/:id')

export const save = post<[Partial<ReplyParams> & { nrId: Id; content: string }], null>(
  '/info/infoAppId/saveAppInfoIdNewsComment',
)

export const toggleLike = post<[{ commentId: Id; nrId: Id }], null>(
  '/info/infoAppId/saveAppInfoIdNewsCommentLike',
)

export const remove = post<[{ id: Id; version: number | null }], null>(
  '/info/infoAppId/deleteAppInfoIdNewsComment',
)
