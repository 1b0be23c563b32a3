/** Moments: short posts that friends like and comment on. */
import { post, postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { Attachment } from './shared'

export interface MomentComment {
  id: Id
  /** The moment. */
  fcmId: Id
  userId: Id
  userName: string
  /** Who is answered; absent for a comment on the moment itself. */
  reviewToUserId?: Id | null
  reviewToName?: string | null
  content: string
  /** It is the user's own. */
  isComment: boolean
}

export interface FriendCircle {
  id: Id
  version: number | null
  userName: string
  faceUrl: string
  content: string
  location?: string | null
  /** 0 pictures, 1 a video. */
  isVideo?: number | null
  attachmentVOS: Attachment[]
  /** Milliseconds. */
  createdTimeDesc?: number | string | null
  islike: boolean
  /** It is the user's own. */
  isFriendCircle: boolean
  circleLikeVOS: { id: Id; userName: string }[]
  commentVOS: MomentComment[]
}

export interface CommentTarget {
  fcmId: Id
  reviewToUserId?: Id
}

interface MomentDraft {
  content: string
  location: string
  attachmentVOS: Attachment[]
  isVideo: number | null
}

/** The feed, or with `onlyShowMyFriendCircle` the moments of `userId`. */
export const query = postRead<
  [PageRequest & { onlyShowMyFriendCircle: boolean; userId?: Id; keyWord?: string }],
  PageResult<FriendCircle>
>('/social/socialFriendCircle/queryFriendCircle')

export const save = post<[MomentDraft], null>('/social/socialFriendCircle/saveFriendCircle')
export const remove = post<[{ fcmId: Id; version: number | null }], null>(
  '/social/socialFriendCircle/friendCircleDelete',
)
export const toggleLike = post<[id: Id], null>('/social/socialFriendCircle/saveFriendCircleLike/:id')
export const comment = post<[CommentTarget & { content: string }], null>(
  '/social/socialFriendCircle/friendCircleCommentSave',
)
/** `version` is the moment's. */
export const removeComment = post<[{ fcmId: Id; version: number | null; id: Id }], null>(
  '/social/socialFriendCircle/FriendCircleComment',
)
