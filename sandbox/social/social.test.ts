/*
 * Runs the client's API functions against a sandbox filled with the sample data and checks both
 * what succeeds and how refusals are worded. Each test starts its own sandbox as one user and may
 * switch to another with actAs, after which the same calls are answered for that user. Many
 * expected values come straight from the samples, so a change there can break a test here.
 */
import { expect, test } from 'vitest'
import * as moments from '@/api/social/friendCircle'
import * as nearby from '@/api/social/nearby'
import * as jobs from '@/api/social/recruitment'
import { DO, UNDO } from '@/api/social/shared'
import * as topics from '@/api/social/topic'
import * as findPeople from '@/api/uac/findPeople'
import { HOME } from '../map/geometry.ts'
import { done, startSandbox } from '../testing.ts'
import { chen, lin, ma, shen, wu, zheng, zhou } from './samples/sampler.ts'

const OWN_TOPIC = '7001'
/**
 * Reads the message without done, which the tests keep for calls that should succeed.
 */
const refusal = async (answer: Promise<{ message: string }>) => (await answer).message
const loadTopic = async (id: string) => (await done(topics.load(id)))!

// The refused calls come first and must leave the version as it was. Shen's save then raises it by
// one, so deleting with the version read before fails and version + 1 passes. The last list is
// empty because the samples hold just this one topic by shen.
test('a topic is changed and deleted by its author only, with the version that he has read', async () => {
  const { actAs } = startSandbox(shen)
  const { version, socialTopicVO: topic } = await loadTopic(OWN_TOPIC)
  const edit = { ...topic, version, title: '改过的标题', source: 1, goodsCategory: 1, attachmentDTOS: [] }

  actAs(lin)
  expect(await refusal(topics.save(edit))).toBe('只能操作自己发布的内容')
  expect(await refusal(topics.remove({ id: OWN_TOPIC, version }))).toBe('只能操作自己发布的内容')

  actAs(shen)
  await done(topics.save(edit))
  expect(await refusal(topics.remove({ id: OWN_TOPIC, version }))).toContain('已被他人修改')
  await done(topics.remove({ id: OWN_TOPIC, version: version! + 1 }))
  expect((await done(topics.query({ type: topics.TopicView.published })))!.list).toEqual([])
})

test('likes, collections and follows count once, and fill the lists', async () => {
  startSandbox(zheng)
  const { likeCount } = (await loadTopic(OWN_TOPIC)).socialTopicVO
  // The second like is deliberate: liking twice must raise the count by one, not two.
  for (const toggle of [topics.like, topics.like, topics.collect])
    await done(toggle({ id: OWN_TOPIC, operateType: DO }))
  expect((await loadTopic(OWN_TOPIC)).socialTopicVO.likeCount).toBe(Number(likeCount) + 1)
  expect((await done(topics.query({ type: topics.TopicView.collected })))!.list).toMatchObject([
    { id: OWN_TOPIC },
  ])

  // Zheng follows nobody in the samples, so the feed holds chen's posts alone, and undoing the
  // follow empties it. The expected types depend on which sample posts chen has. The focusCount of
  // 4 is made of lin, huang and wu from the samples, plus zheng.
  await done(topics.follow({ userId: chen, operateType: DO }))
  const feed = (await done(topics.queryFollowedFeed({})))!.list
  expect(feed.map(({ type }) => type)).toEqual([2, 3, 3, 1])
  expect(await done(topics.loadColumnist(chen))).toMatchObject({ isFocus: true, focusCount: 4 })
  await done(topics.follow({ userId: chen, operateType: UNDO }))
  expect((await done(topics.queryFollowedFeed({})))!.list).toEqual([])
})

test('a reply to a reply stands under the first comment, and tells the author and the one answered', async () => {
  const { state } = startSandbox(wu)
  // A user who has no such chat yet counts as 0. The samples may already hold notices, so the test
  // compares with the numbers from before.
  const countNotices = () =>
    [shen, zhou, ma, wu].map(
      userId => state.im.accounts.get(userId)!.views.get('c2c_10002')?.chat.messages.length ?? 0,
    )
  // First-level comments come newest first, so of the three threads index 1 is ma's, the one with
  // two replies.
  const loadThread = async () => (await done(topics.queryComments({ id: OWN_TOPIC })))!.list[1]!
  const before = countNotices()

  const { id: stair, refCommentVOS } = await loadThread()
  const reply = refCommentVOS![0]!.id
  // Each id is sent in the field meant for the other level, and neither may be found there.
  for (const swapped of [{ refCommentId: stair }, { stairCommentId: reply }])
    expect(await refusal(topics.reply({ ...swapped, content: '同问' }))).toContain('不存在')
  await done(topics.reply({ refCommentId: reply, content: '同问' }))
  const thread = await loadThread()
  expect(thread.refCommentVOS!.at(-1)).toMatchObject({ content: '同问', refUserName: '周文博', isSelf: true })
  // In order: shen wrote the topic and zhou is the one answered, so each hears once. Ma, whose
  // comment heads the thread, is told nothing, and neither is wu, who wrote the reply.
  expect(countNotices().map((count, place) => count - before[place]!)).toEqual([1, 1, 0, 0])

  expect(await refusal(topics.removeComment({ id: thread.id, isStairComment: true }))).toContain('自己')
  await done(topics.removeComment({ id: thread.refCommentVOS!.at(-1)!.id, isStairComment: false }))
  // The count leaves out deleted comments, so it falls by one.
  expect((await loadThread()).commentCount).toBe(thread.commentCount! - 1)
})

test('a moment reaches friends; its comments are deleted by their writer or by the poster', async () => {
  const { actAs } = startSandbox(shen)
  // Answers for whoever is acting at the moment, so the same call shows shen's moment to lin but
  // not to zheng. The result may be undefined when the list is empty.
  const newest = async () => (await done(moments.query({ onlyShowMyFriendCircle: false })))!.list[0]
  await done(moments.save({ content: '到港了', location: '', attachmentVOS: [], isVideo: null }))

  actAs(zheng)
  expect((await newest())?.content).not.toBe('到港了')

  actAs(lin)
  const { id: fcmId, version } = (await newest())!
  await done(moments.comment({ fcmId, content: '几柜？' }))
  // Lin's comment is kept with the moment's id and version, so that zhou and shen can try the same
  // deletion. Zhou is neither writer nor poster and is refused; shen posted the moment and
  // succeeds.
  const comment = { fcmId, version, id: (await newest())!.commentVOS![0]!.id }
  expect(await refusal(moments.remove({ fcmId, version }))).toContain('自己')

  actAs(zheng)
  for (const answer of [moments.toggleLike(fcmId), moments.comment({ fcmId, content: '几柜？' })])
    expect(await refusal(answer)).toContain('还不是好友')

  actAs(zhou)
  expect(await refusal(moments.removeComment(comment))).toContain('自己')
  actAs(shen)
  await done(moments.removeComment(comment))
  expect(await newest()).toMatchObject({ content: '到港了', commentVOS: [] })
})

test('jobs come as a page or as the whole list of an organisation, and only its members post one', async () => {
  const { actAs } = startSandbox(shen)
  const ofGroup = await done(jobs.query({ groupId: '601' }))
  expect(ofGroup).toMatchObject({ isWhole: true, list: { length: 2 } })
  expect(await done(jobs.query({ myPost: 1, keyword: '销售' }))).toMatchObject({ total: 1 })

  actAs(wu)
  // Without an id and version the copy counts as a new job, so the refusal is about membership and
  // not about a job of someone else.
  const copy = { ...ofGroup.list[0]!, id: undefined, version: null, salary: [] }
  expect(await refusal(jobs.save(copy))).toBe('加入企业或组织才能发布职位')
})

test('people are found by distance, by tags and by numbers as address books write them', async () => {
  startSandbox(shen)
  // Distances follow from the sample offsets: lin at 90 and -60 is about 108 metres away, shown as
  // 110m, and the next at 150 and 110 is about 186, shown as 190m. Shen stands nearer, at about
  // 92, but is the one asking and is not listed.
  const near = (await done(nearby.queryPeople({ ...HOME, pageSize: 2 })))!.list
  expect(near.map(one => [one.baseSocialUserVO?.userId, one.distance])).toEqual([
    [lin, '110m'],
    ['20004', '190m'],
  ])

  const namesOf = async (found: ReturnType<typeof findPeople.byTags>) =>
    (await done(found))!.map(({ nickName }) => nickName)
  const providers = { userTags: [4], goodsCategorys: [] }
  expect(await namesOf(findPeople.byTags({ ...providers, isIdentification: 0 }))).toEqual(['孙立强', '吴倩'])
  expect(await namesOf(findPeople.byTags({ ...providers, isIdentification: 1 }))).toEqual(['孙立强'])
  expect(await namesOf(findPeople.byTags({ ...providers, isIdentification: 3 }))).toEqual([])
  // The country code and the hyphens must not hinder the match, and a number that belongs to
  // nobody adds no entry.
  expect(await namesOf(findPeople.byMobiles({ mobileNos: ['+86138-0000-0002', '110'] }))).toEqual(['林晓燕'])
})
