import { expect, it } from 'vitest'
import { openApp } from '../../../../../../testing/app'
import { navigateTo } from '@/shell/navigation'
import { buildRoute } from '@/shell/routes'
import './topicDetail.vue'

const USER = '20001'
const everybody = { likes: [USER], collectors: [USER] }
const nobody = { likes: [], collectors: [] }

it('a topic tells when it was written', async () => {
  const { state, read } = await openApp(USER, '/pages/information/archives/index')
  const { id } = state.social.topics[0]!
  await navigateTo(buildRoute('/pages/index/Community/subPage/topicDetail/topicDetail', { id }))
  await expect.poll(read).toMatch(/编辑于.*6月18日 10:36/)
})

it.each([
  ['赞同', { ...nobody, collectors: [USER] }, everybody],
  ['赞同', everybody, { ...nobody, collectors: [USER] }],
  ['收藏', { ...nobody, likes: [USER] }, everybody],
  ['收藏', everybody, { ...nobody, likes: [USER] }],
])('"%s" on a topic with %j leaves %j', async (name, before, after) => {
  const { state, tap } = await openApp(USER, '/pages/information/archives/index')
  const topic = Object.assign(state.social.topics[0]!, structuredClone(before))
  await navigateTo(buildRoute('/pages/index/Community/subPage/topicDetail/topicDetail', { id: topic.id }))
  await tap(name)
  await expect.poll(() => topic).toMatchObject(after)
})
