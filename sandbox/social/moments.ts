import type { Id } from '../../src/api/envelope.ts'
import * as api from '../../src/api/social/friendCircle.ts'
import { matches } from '../lists.ts'
import { pageOf } from '../http.ts'
import { areFriends } from '../im/friends.ts'
import { claimEntry, demandText, findEntry, pick, removeEntry } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import {
  demandOwn,
  keepAttachments,
  nameOfUser,
  newPost,
  posterOf,
  setListed,
  takeId,
  videoFlag,
} from './posts.ts'
import type { StoredMoment } from './state.ts'

function describe(context: UserContext, moment: StoredMoment): api.FriendCircle {
  return {
    ...pick(moment, ['id', 'version', 'content', 'location']),
    userName: nameOfUser(context, moment.userId),
    faceUrl: posterOf(context, moment.userId)?.faceUrl ?? '',
    isVideo: videoFlag(moment.attachments),
    attachmentVOS: moment.attachments,
    createdTimeDesc: moment.createdAt,
    islike: moment.likes.includes(context.userId),
    isFriendCircle: moment.userId === context.userId,
    circleLikeVOS: moment.likes.map(id => ({ id, userName: nameOfUser(context, id) })),
    commentVOS: moment.comments.map(({ toUserId, ...comment }) => ({
      ...comment,
      fcmId: moment.id,
      userName: nameOfUser(context, comment.userId),
      reviewToUserId: toUserId,
      reviewToName: toUserId && nameOfUser(context, toUserId),
      isComment: comment.userId === context.userId,
    })),
  }
}

/** Strangers do not see the feed, so they do not answer in it. */
function findInFeed({ state, userId }: UserContext, id?: Id) {
  const moment = findEntry(state.social.moments, id)
  if (moment.userId !== userId && !areFriends(state.im, userId, moment.userId))
    throw new Refusal('你和对方还不是好友')
  return moment
}

export function serveMoments({ serve }: Router<UserContext>) {
  serve(api.query, (context, { onlyShowMyFriendCircle, userId: wanted, keyWord, ...page }) => {
    const { state, userId } = context
    const isShown = (poster: string) =>
      onlyShowMyFriendCircle
        ? poster === String(wanted ?? userId)
        : poster === userId || areFriends(state.im, userId, poster)
    const moments = state.social.moments.filter(one => isShown(one.userId) && matches(keyWord, one.content))
    const { list, ...rest } = pageOf(moments, page)
    return { ...rest, list: list.map(moment => describe(context, moment)) }
  })

  serve(api.save, (context, { content = '', location = '', attachmentVOS }) => {
    if (!content.trim() && !attachmentVOS?.length) throw new Refusal('请输入内容')
    const attachments = keepAttachments(context, attachmentVOS)
    const moment = { ...newPost(context), content, location, attachments, likes: [], comments: [] }
    context.state.social.moments.unshift(moment)
    return null
  })

  serve(api.remove, (context, { fcmId, version }) => {
    const { moments } = context.state.social
    const moment = claimEntry(moments, { id: fcmId, version })
    demandOwn(context, moment)
    removeEntry(moments, moment)
    return null
  })

  serve(api.toggleLike, (context, id) => {
    const { likes } = findInFeed(context, id)
    setListed(likes, context.userId, !likes.includes(context.userId))
    return null
  })

  serve(api.comment, (context, { fcmId, reviewToUserId, content }) => {
    findInFeed(context, fcmId).comments.push({
      content: demandText(content, '请输入内容'),
      id: takeId(context.state.social),
      userId: context.userId,
      toUserId: reviewToUserId ? String(reviewToUserId) : undefined,
    })
    return null
  })

  // The poster may remove what others wrote under his moment.
  serve(api.removeComment, (context, { fcmId, version, id }) => {
    const moment = claimEntry(context.state.social.moments, { id: fcmId, version })
    const comment = findEntry(moment.comments, id)
    if (moment.userId !== context.userId) demandOwn(context, comment)
    removeEntry(moment.comments, comment)
    return null
  })
}
