import { DO, type OperateType } from '../../src/api/social/shared.ts'
import * as api from '../../src/api/social/topic.ts'
import { TopicAction, TopicSource, TopicType, TopicView, type TopicRow } from '../../src/api/social/topic.ts'
import { demandKey } from '../dictionaries.ts'
import { matches } from '../lists.ts'
import { pageOf } from '../http.ts'
import { areFriends } from '../im/friends.ts'
import { claimEntry, demandText, findEntry, pick, removeEntry, touch } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import { columnists } from './columnists.ts'
import { demandOwn, keepAttachments, newPost, posterOf, postersOf, setListed, videoFlag } from './posts.ts'
import type { StoredTopic } from './state.ts'
import { countComments, inSeconds } from './topicComments.ts'

const HOT_WORDS = ['牛腱', '巴西', '清关', '冷库', '汇率', '羊肉', '火锅']

const followedBy = ({ state }: UserContext, userId: string) => state.social.follows.get(userId) ?? []
const fansOf = ({ state }: UserContext, userId: string) =>
  [...state.social.follows].filter(([, followed]) => followed.includes(userId)).map(([fan]) => fan)

function rowOf(context: UserContext, topic: StoredTopic): TopicRow {
  return {
    ...pick(topic, ['id', 'userId', 'title', 'content', 'contentPlain', 'topicType']),
    type: TopicAction.published,
    updateTime: inSeconds(topic.updatedAt),
    likeCount: topic.likes.length,
    commentCount: countComments(topic),
    isVideo: videoFlag(topic.attachments),
    baseAttachmentVOList: topic.attachments,
    baseUserVO: posterOf(context, topic.userId),
  }
}

/** What one of some people did with a topic, the weightiest deed first. */
function findDeed({ userId, comments, likes }: StoredTopic, people: string[]) {
  const deeds = [
    [TopicAction.published, [userId]],
    [TopicAction.replied, comments.filter(comment => !comment.isDeleted).map(comment => comment.userId)],
    [TopicAction.agreed, likes],
  ] as const
  for (const [type, doers] of deeds) {
    const doer = doers.find(other => people.includes(other))
    if (doer) return { type, doer }
  }
}

function follow(
  context: UserContext,
  { userId, operateType }: { userId?: unknown; operateType?: OperateType },
) {
  const other = String(userId)
  if (other === context.userId) throw new Refusal('不能关注自己')
  if (!posterOf(context, other)) throw new Refusal('用户不存在')
  const followed = followedBy(context, context.userId)
  setListed(followed, other, operateType === DO)
  context.state.social.follows.set(context.userId, followed)
  return null
}

function serveLists({ serve }: Router<UserContext>) {
  const search = ({ state }: UserContext, keyword?: string) =>
    state.social.topics.filter(topic => matches(keyword, topic.title, topic.contentPlain))

  serve(api.query, (context, { type, topicType, keyword, ...page }) => {
    const topics = search(context, keyword)
      .filter(topic => !topicType || topic.topicType === topicType)
      .filter(topic => type !== TopicView.published || topic.userId === context.userId)
      .filter(topic => type !== TopicView.collected || topic.collectors.includes(context.userId))
    return pageOf(
      topics.map(topic => rowOf(context, topic)),
      page,
    )
  })

  serve(api.queryFollowedFeed, (context, { keyword, ...page }) => {
    const rows = search(context, keyword).flatMap(topic => {
      const deed = findDeed(topic, followedBy(context, context.userId))
      return deed
        ? { ...rowOf(context, topic), type: deed.type, baseUserVO: posterOf(context, deed.doer) }
        : []
    })
    return pageOf(rows, page)
  })

  serve(api.queryOfPerson, (context, { userId, ...page }) => {
    const topics = search(context).filter(topic => topic.userId === String(userId))
    return pageOf(
      topics.map(topic => rowOf(context, topic)),
      page,
    )
  })

  serve(api.loadHotWords, () => ({ keyWords: HOT_WORDS }))
}

function serveFollows({ serve }: Router<UserContext>) {
  serve(api.follow, follow)
  serve(api.followAuthor, follow)
  serve(api.queryFollowed, (context, page) =>
    pageOf(postersOf(context, followedBy(context, context.userId)), page),
  )
  serve(api.queryFans, (context, page) => pageOf(postersOf(context, fansOf(context, context.userId)), page))
  serve(api.listColumnists, context => postersOf(context, Object.keys(columnists)))
  serve(api.loadColumnist, (context, userId) => {
    const columnist = posterOf(context, userId)
    if (!columnist?.isSpecialGuest) throw new Refusal('特约作者不存在')
    const fans = fansOf(context, userId)
    return {
      baseSocialUserVO: { ...columnist, specialGuestInfo: columnists[userId] },
      isFocus: fans.includes(context.userId),
      focusCount: fans.length,
      friendFocusCount: fans.filter(fan => areFriends(context.state.im, context.userId, fan)).length,
    }
  })
}

export function serveTopics(user: Router<UserContext>) {
  serveLists(user)
  serveFollows(user)

  user.serve(api.load, (context, id) => {
    const { state, userId } = context
    const topic = findEntry(state.social.topics, id)
    return {
      ...pick(topic, ['id', 'version', 'source', 'goodsCategory']),
      updateTime: inSeconds(topic.updatedAt),
      isSelf: topic.userId === userId,
      isFocusUser: followedBy(context, userId).includes(topic.userId),
      isLike: topic.likes.includes(userId),
      isCollection: topic.collectors.includes(userId),
      socialTopicVO: rowOf(context, topic),
    }
  })

  user.serve(api.save, (context, draft) => {
    const { topics } = context.state.social
    const title = demandText(draft.title, '请输入标题')
    const content = demandText(draft.contentPlain, '请输入内容')
    if (title.length > 40) throw new Refusal('标题不能超过40个字')
    const goodsCategory = demandKey('focus_goods_category', draft.goodsCategory, '请选择大类')
    const stored = draft.id ? claimEntry(topics, draft) : undefined
    if (stored) demandOwn(context, stored)
    if (stored?.source === TopicSource.pc) throw new Refusal('该话题只能在PC端修改')
    const fields = {
      title,
      content,
      contentPlain: content,
      topicType: draft.topicType ?? TopicType.ordinary,
      goodsCategory,
      source: TopicSource.app,
      attachments: keepAttachments(context, draft.attachmentDTOS),
    }
    if (stored) touch(Object.assign(stored, fields), context.now)
    else topics.unshift({ ...newPost(context), ...fields, likes: [], collectors: [], comments: [] })
    return null
  })

  user.serve(api.remove, (context, key) => {
    const { topics } = context.state.social
    const topic = claimEntry(topics, key)
    demandOwn(context, topic)
    removeEntry(topics, topic)
    return null
  })

  for (const [endpoint, list] of [
    [api.like, 'likes'],
    [api.collect, 'collectors'],
  ] as const)
    user.serve(endpoint, ({ state, userId }, { id, operateType }) => {
      setListed(findEntry(state.social.topics, id)[list], userId, operateType === DO)
      return null
    })
}
