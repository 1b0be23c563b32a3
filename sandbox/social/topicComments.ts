/*
 * Serves the comments under topics: listing them, writing, answering, deleting and liking. Storage
 * is flat, and the two levels are put together only when a list is asked for. Requests about a
 * single comment carry just its id, so the topic is found by searching, and new comments and
 * replies both pass through addComment, which also sends the notices.
 */
import { isSameId, type Id } from '../../src/api/envelope.ts'
import { DO } from '../../src/api/social/shared.ts'
import * as api from '../../src/api/social/topic.ts'
import { pageOf } from '../http.ts'
import { sendTopicReply } from '../im/notices.ts'
import { demandText, findEntry } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import { demandOwn, nameOfUser, newPost, posterOf, setListed } from './posts.ts'
import type { StoredComment, StoredTopic } from './state.ts'

/**
 * Used both for an unknown id and for one on the other level, so the caller cannot tell the two
 * cases apart.
 */
const GONE = '回复不存在或已被删除'

export const inSeconds = (time: number) => Math.floor(time / 1000)
/**
 * Counts both levels of the topic, without the deleted ones.
 */
export const countComments = ({ comments }: StoredTopic) => comments.filter(one => !one.isDeleted).length

function findComment({ state }: UserContext, id: Id | undefined) {
  for (const topic of state.social.topics) {
    const comment = topic.comments.find(one => isSameId(one.id, id))
    if (comment) return { topic, comment }
  }
  throw new Refusal(GONE)
}

/** Requests say whether they mean a first-level comment or a reply, and neither is found as the other. */
function findOnLevel(context: UserContext, id: Id | undefined, isStair: boolean) {
  const found = findComment(context, id)
  // A first-level comment has no stairId. Asking for a reply's id with isStair true compares true
  // with false and is refused.
  if (isStair !== !found.comment.stairId) throw new Refusal(GONE)
  return found
}

function describe(context: UserContext, comment: StoredComment): api.TopicReply {
  const { id, userId, isDeleted, likes, refUserId } = comment
  return {
    id,
    isDeleted,
    content: comment.content,
    createdTime: inSeconds(comment.createdAt),
    likeCount: likes.length,
    isLike: likes.includes(context.userId),
    isSelf: userId === context.userId,
    baseSocialUserVO: posterOf(context, userId),
    refUserId,
    refUserName: refUserId && nameOfUser(context, refUserId),
  }
}

/** The topic's author hears of it, and so does whoever is answered. */
function addComment(context: UserContext, topic: StoredTopic, text: unknown, answered?: StoredComment) {
  // There are three cases. With nothing answered, both links stay undefined and the comment is
  // first-level. Answering first-level comment A sets stairId to A's id and leaves refUserId
  // undefined. Answering a reply under A again takes A's id and adds the reply's writer, so
  // replies never nest deeper than one level.
  topic.comments.push({
    content: demandText(text, '请输入内容'),
    ...newPost(context),
    likes: [],
    isDeleted: false,
    stairId: answered?.stairId ?? answered?.id,
    refUserId: answered?.stairId && answered.userId,
  })
  const { im } = context.state
  // The Set tells an author only once when his own comment is answered. Nobody is told of what he
  // wrote himself, and users without an account are passed over.
  for (const userId of new Set([topic.userId, answered?.userId]))
    if (userId && userId !== context.userId && im.accounts.has(userId))
      sendTopicReply(im, userId, { topicId: topic.id, topicTile: topic.title })
  return null
}

export function serveTopicComments({ serve }: Router<UserContext>) {
  serve(api.queryComments, (context, { id, ...page }) => {
    const topic = findEntry(context.state.social.topics, id)
    // The filter returns a new array, so reversing it leaves the stored order alone. First-level
    // comments thus come newest first, while their replies stay oldest first. Each row carries the
    // count of the whole topic, not of its own thread.
    const rows = topic.comments
      .filter(({ stairId }) => !stairId)
      .reverse()
      .map(comment => ({
        ...describe(context, comment),
        commentCount: countComments(topic),
        refCommentVOS: topic.comments
          .filter(({ stairId }) => stairId === comment.id)
          .map(reply => describe(context, reply)),
      }))
    return pageOf(rows, page)
  })

  serve(api.comment, (context, { id, content }) =>
    addComment(context, findEntry(context.state.social.topics, id), content),
  )

  serve(api.reply, (context, { stairCommentId, refCommentId, content }) => {
    // If both ids are sent, refCommentId wins and has to be a reply. Only without it is
    // stairCommentId used, which has to be first-level.
    const { topic, comment } = findOnLevel(context, refCommentId ?? stairCommentId, !refCommentId)
    return addComment(context, topic, content, comment)
  })

  // Its row stays, for the replies under it.
  serve(api.removeComment, (context, { id, isStairComment }) => {
    // A missing isStairComment counts as false, so the id is then looked for among the replies.
    const { comment } = findOnLevel(context, id, Boolean(isStairComment))
    demandOwn(context, comment)
    // The text is wiped and the flag set, but the id remains, because replies find their place
    // through it.
    Object.assign(comment, { isDeleted: true, content: '' })
    return null
  })

  serve(api.likeComment, (context, { id, operateType }) => {
    // Likes work on both levels, so the level is not checked here. Any operateType other than DO
    // is passed on as false.
    setListed(findComment(context, id).comment.likes, context.userId, operateType === DO)
    return null
  })
}
