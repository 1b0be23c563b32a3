import { isSameId } from '../../src/api/envelope.ts'
import * as api from '../../src/api/info/comments.ts'
import type { NewsReportComment } from '../../src/api/info/comments.ts'
import { claimEntry, demandText, findEntry, removeEntry, touch } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import type { State } from '../state.ts'
import { faceOf } from '../uac/companies.ts'
import { newsItems } from './sample/news.ts'
import { createStored, type Comment } from './state.ts'

const authorOf = (state: State, userId: string) => ({
  nickName: state.uac.people.find(person => person.userId === userId)?.nickName ?? '已注销用户',
  faceUrl: faceOf(state, userId),
})

const rowOf = ({ state, userId }: UserContext, comment: Comment): NewsReportComment => ({
  id: comment.id,
  version: comment.version,
  userId: comment.userId,
  userVO: authorOf(state, comment.userId),
  refUserIdUserVO: comment.reply && authorOf(state, comment.reply.toUserId),
  content: comment.content,
  createdTime: comment.createdAt,
  islike: comment.likedBy.includes(userId),
  likeCount: comment.likedBy.length || null,
  isSelf: comment.userId === userId,
  isDeleted: Boolean(comment.isDeleted),
})

const commentsOn = ({ info }: State, nrId: unknown) =>
  info.comments.filter(comment => comment.nrId === Number(nrId))

export function serveComments({ serve }: Router<UserContext>) {
  serve(api.list, (context, id) => {
    const comments = commentsOn(context.state, id)
    const repliesTo = ({ id }: Comment) => comments.filter(({ reply }) => reply?.under === id)
    return comments
      .filter(({ reply }) => !reply)
      .toReversed()
      .map(comment => ({
        ...rowOf(context, comment),
        refCommentVOS: repliesTo(comment).map(reply => rowOf(context, reply)),
      }))
  })

  serve(api.save, ({ state, userId, now }, { nrId, content, refCommentId, refUserId, stairCommentId }) => {
    const item = findEntry(newsItems, nrId)
    const answered = refCommentId ? findEntry(commentsOn(state, item.id), refCommentId) : undefined
    const reply = answered && { under: answered.reply?.under ?? answered.id, toUserId: answered.userId }
    if (
      reply ? !isSameId(reply.under, stairCommentId) || !isSameId(reply.toUserId, refUserId) : stairCommentId
    )
      throw new Refusal('回复的评论不存在')
    state.info.comments.push({
      content: demandText(content, '请输入评论内容'),
      ...createStored(state.info, now),
      nrId: item.id,
      userId,
      likedBy: [],
      reply,
    })
    return null
  })

  serve(api.toggleLike, ({ state, userId }, { commentId }) => {
    const { likedBy } = findEntry(state.info.comments, commentId)
    if (likedBy.includes(userId)) removeEntry(likedBy, userId)
    else likedBy.push(userId)
    return null
  })

  serve(api.remove, ({ state, userId, now }, key) => {
    const comment = claimEntry(state.info.comments, key)
    if (comment.userId !== userId) throw new Refusal('只能删除自己的评论')
    Object.assign(comment, { isDeleted: true, content: '' })
    touch(comment, now)
    return null
  })
}
