/** The forum: topics, their comments, and who follows whom. Times are seconds. */
import { get, post, postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { Attachment, OperateType, SocialUser } from './shared'

export const TopicType = { ordinary: 0, hot: 10, help: 20 } as const
export type TopicType = (typeof TopicType)[keyof typeof TopicType]
/** Where a topic was written; the PC writes HTML. */
export const TopicSource = { app: 1, pc: 2 } as const
/** Whose topics a list shows. */
export const TopicView = { all: 1, published: 2, collected: 3 } as const
/** Why a topic stands in somebody's feed. */
export const TopicAction = { published: 1, replied: 2, agreed: 3 } as const

export interface Topic {
  id: Id
  userId: string
  title: string
  /** HTML when the topic came from the PC. */
  content: string
  contentPlain: string
  topicType: TopicType
  likeCount?: number | string | null
  commentCount?: number | null
  /** 0 pictures, 1 a video. */
  isVideo?: number | null
  baseAttachmentVOList: Attachment[]
  baseUserVO?: SocialUser | null
}

export interface TopicRow extends Topic {
  /** A `TopicAction`. */
  type?: number
  updateTime?: number | null
}

export interface TopicDetail {
  id: Id
  version: number | null
  updateTime: number | null
  isSelf: boolean
  isFocusUser: boolean
  isLike: boolean
  isCollection: boolean
  source: number
  goodsCategory: number | string
  socialTopicVO: Topic
}

export interface TopicReply {
  id: Id
  content: string
  createdTime?: number | null
  likeCount?: number | string | null
  isLike: boolean
  isSelf: boolean
  isDeleted: boolean
  baseSocialUserVO?: SocialUser | null
  /** The writer of the reply that this one answers. */
  refUserId?: Id | null
  refUserName?: string | null
}

export interface TopicComment extends TopicReply {
  /** Of the whole topic. */
  commentCount: number | null
  refCommentVOS: TopicReply[]
}

export interface TopicDraft {
  id: Id | null
  version: number | null
  title: string
  content: string
  contentPlain: string
  topicType: TopicType
  source: number
  goodsCategory: number
  attachmentDTOS: Attachment[]
  isVideo?: number | null
}

export interface SpecialGuestDetail {
  baseSocialUserVO: SocialUser & { specialGuestInfo?: string }
  isFocus: boolean
  focusCount?: number | null
  friendFocusCount?: number | null
}

type Topics = PageResult<TopicRow>
type People = PageResult<SocialUser>
type Toggle = { id: Id; operateType: OperateType }

export const query = postRead<
  [PageRequest & { type?: number; topicType?: number; keyword?: string }],
  Topics
>('/social/topic/queryTopicWithPageList')
export const queryFollowedFeed = postRead<[PageRequest & { keyword?: string }], Topics>(
  '/social/topic/getMyFocus',
)
export const queryOfPerson = postRead<[PageRequest & { userId: Id }], Topics>(
  '/social/topic/getMyFocusUserTopic',
)
export const loadHotWords = get<[], { keyWords: string[] }>('/social/topic/queryTopicSearchFind')

export const load = get<[id: Id], TopicDetail>('/social/topic/topicDetail/:id')
export const save = post<[TopicDraft], null>('/social/topic/saveTopic')
export const remove = post<[{ id: Id; version: number | null }], null>('/social/topic/deleteTopic')
export const like = post<[Toggle], null>('/social/topic/likeTopic')
export const collect = post<[Toggle], null>('/social/topic/collectTopic')

export const queryComments = postRead<[PageRequest & { id: Id }], PageResult<TopicComment>>(
  '/social/topic/topicComment',
)
export const comment = post<[{ id: Id; content: string }], null>('/social/topic/commentTopic')
/** To a first-level comment (`stairCommentId`), or to a reply (`refCommentId`). */
export const reply = post<[{ content: string; stairCommentId?: Id; refCommentId?: Id }], null>(
  '/social/topic/commentTopicComment',
)
export const removeComment = post<[{ id: Id; isStairComment: boolean }], null>(
  '/social/topic/deleteTopicComment',
)
export const likeComment = post<[Toggle], null>('/social/topic/likeComment')

export const queryFollowed = postRead<[PageRequest], People>('/social/topic/getMyFocusUser')
export const queryFans = postRead<[PageRequest], People>('/social/topic/queryTopicFollowToOwn')
export const listColumnists = get<[], SocialUser[]>('/social/topic/queryTopicFollowToSpecial')
export const loadColumnist = get<[userId: Id], SpecialGuestDetail>('/social/topic/getSpecial/:userId')
export const follow = post<[{ userId: Id; operateType: OperateType }], null>('/social/topic/focusSpecialUser')
/** `id` is the topic's. */
export const followAuthor = post<[Toggle & { userId: Id }], null>('/social/topic/focusUser')
