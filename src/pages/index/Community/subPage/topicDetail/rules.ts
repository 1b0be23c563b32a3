import type { TopicComment, TopicReply } from '@/api/social/topic'

/** A deleted row stands for the topic's owner, and for everybody when replies hang under it. */
export const isShowDelComment = (row: TopicReply | TopicComment, isMyTopic: boolean) =>
  !row.isDeleted || isMyTopic || ('refCommentVOS' in row && row.refCommentVOS.length > 0)

/** The gateway's counts are numbers or texts, and nothing for 0. */
export const countAfter = (count: number | string | null | undefined, isLiked: boolean) =>
  Number(count ?? 0) + (isLiked ? 1 : -1)
