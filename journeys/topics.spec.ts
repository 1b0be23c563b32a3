import type { Page } from '@playwright/test'
import * as topics from '../src/api/social/topic.ts'
import {
  answerCall,
  button,
  callGatewayAs,
  delayCall,
  dragFinger,
  expect,
  expectRoute,
  LIN,
  loseAnswer,
  openPage,
  refuseCall,
  rows,
  screen,
  sheet,
  SHEN,
  tab,
  test,
  watchCall,
} from './fixtures.ts'

test.use({ user: SHEN })

const DETAIL = '/pages/index/Community/subPage/topicDetail/topicDetail'
const OWN_TITLE = '巴西牛腱到港成本又涨了，大家还接期货吗？'

async function deleteBehind(page: Page, mark: ReturnType<typeof button>) {
  await mark.click()
  await screen(page).getByRole('menuitem', { name: '删除' }).click()
}

test('a topic is published, edited and then deleted; what was typed stays text', async ({ page }) => {
  const typed = '<img src=x onerror="throw 1">\n第二行'
  await button(page, '圈子').click()
  await button(page, '发布').click()
  const title = screen(page).getByPlaceholder('输入标题')
  await title.fill('哪里有零下 60 度的冷库？'.repeat(3))
  await expect(button(page, '提交')).toBeDisabled()
  await screen(page).getByPlaceholder('输入内容').fill(typed)
  await screen(page).getByRole('checkbox', { name: '求助' }).click()
  const saves = watchCall(page, topics.save)
  await button(page, '提交').click()
  await expect(page.getByText('标题最多40个字')).toBeVisible()
  await title.fill('哪里有零下 60 度的冷库？')
  await button(page, '提交').dblclick()

  await tab(page, '求助').click()
  await rows(page).getByText('哪里有零下 60 度的冷库？').last().click()
  expect(saves).toHaveLength(1)
  await expect(screen(page).locator('.outside-text')).toHaveText(typed)

  const recover = await refuseCall(page, topics.load)
  await button(page, '编辑').click()
  await expect(page.getByText('获取话题详情失败')).toBeVisible()
  await expect(button(page, '修改')).toBeDisabled()
  recover()
  await button(page, '重试').click()
  await screen(page).getByPlaceholder('输入内容').fill('找到了，在嘉兴。')
  await button(page, '修改').click()
  await expect(screen(page).locator('.outside-text')).toHaveText('找到了，在嘉兴。')

  await deleteBehind(page, button(page, '更多'))
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await expectRoute(page, '/pages/index/index')
  await expect(screen(page).getByText('哪里有零下 60 度的冷库？')).toHaveCount(0)
})

test('a refused answer keeps its text; an accepted one is sent once and reaches the author', async ({
  page,
  openPhone,
}) => {
  const lin = await openPhone(LIN)
  await button(lin, '圈子').click()
  await rows(lin).getByText(OWN_TITLE).click()
  const letFollow = await delayCall(lin, topics.followAuthor)
  await button(lin, /关注$/).click()
  await button(lin, '赞同').click()
  await expect(screen(lin).getByText('4个人赞同了该话题')).toBeVisible()
  letFollow()

  const answerZhou = rows(lin).filter({ hasText: '少的主要是腱子' }).getByRole('button', { name: '回复' })
  await answerZhou.click()
  const bar = screen(lin).getByPlaceholder('评论')
  await bar.fill('  我也想问  ')
  const recover = await refuseCall(lin, topics.reply)
  await button(lin, '发布').click()
  await expect(lin.getByText('服务繁忙')).toBeVisible()
  await expect(bar).toHaveValue('  我也想问  ')
  recover()
  const warning = lin.waitForEvent('dialog')
  await lin.evaluate('setTimeout(() => location.reload())')
  await (await warning).dismiss()

  // Meant for one person, it is not offered as an answer to another.
  await button(lin, '回复').first().click()
  await expect(bar).toHaveValue('')
  await answerZhou.click()
  await expect(bar).toHaveValue('  我也想问  ')

  const release = await delayCall(lin, topics.reply)
  await bar.press('Enter')
  await bar.press('Enter')
  release()
  const reply = rows(lin).filter({ hasText: '我也想问' })
  await expect(reply).toHaveText([/回复周文博:\s*我也想问/])
  await expect(screen(lin).getByRole('heading', { name: '回复 6' })).toBeVisible()

  await screen(page).getByText('话题回复').click()
  await screen(page).getByText(OWN_TITLE).last().click()
  await expect(rows(page).filter({ hasText: '我也想问' })).toBeVisible()

  await deleteBehind(lin, reply.getByRole('button', { name: '更多' }))
  await expect(reply).toBeHidden()
  await expect(screen(lin).getByText('该回复已删除')).toBeHidden()
  await openPage(page, `${DETAIL}?id=7001`)
  await expect(screen(page).getByText('该回复已删除')).toBeVisible()

  // The answer is lost: he is advised to look in the list, so it must show what has arrived.
  await loseAnswer(page, topics.comment)
  await button(page, '回复').first().click()
  await screen(page).getByPlaceholder('评论').fill('下周再看')
  await button(page, '发布').click()
  await expect(rows(page).filter({ hasText: '下周再看' })).toHaveCount(1)
})

test("a stranger's HTML can be read, and can do nothing else", async ({ page, sandbox, errors }) => {
  sandbox.state.social.topics.find(({ id }) => id === '7002')!.content = `
    <script>throw new Error('ran')</script><img src="/none.png" onerror="throw new Error('ran')">
    <iframe src="/"></iframe><form action="/"><input name="code"></form><style>body { display: none }</style>
    <svg onload="throw new Error('ran')"></svg><img src="javascript:1">
    <p id="app" class="page" style="position: fixed; inset: 0; color: red; background: url(/track)">红字</p>
    <a href="javascript:alert(1)">脚本</a><a href="#/pages/login/login">路由</a><a href="https://example.com/">网页</a>`
  await openPage(page, `${DETAIL}?id=7002`)
  const text = screen(page).locator('.outside-text')
  const styles = { color: 'rgb(255, 0, 0)', position: 'static', 'background-image': 'none' }
  for (const [name, value] of Object.entries(styles))
    await expect(text.getByText('红字')).toHaveCSS(name, value)
  await expect(text.locator('script, iframe, form, input, style, svg, [onerror], [id], [class]')).toHaveCount(
    0,
  )
  await expect(text.locator('img')).toHaveAttribute('src', '/none.png')
  await expect(text.locator('[href]')).toHaveText(['网页'])
  await expect(text.getByRole('link')).toHaveAttribute('rel', 'noopener noreferrer')

  await openPage(page, `${DETAIL}?id=404`)
  await expect(page.getByText('获取失败')).toBeVisible()
  await button(page, '返回').click()
  await expect(text.getByText('红字')).toBeVisible()
  // The policy has stopped them before the app took them out.
  expect(errors.filter(error => !error.includes('inline event handler'))).toEqual([])
  errors.length = 0
})

test('a topic that stands twice in the followed feed leaves no row behind', async ({ page }) => {
  const feedOf = (...ids: number[]) => ({
    list: ids.map(id => ({ id, title: `话题${id}`, contentPlain: '' })),
  })
  await answerCall(page, topics.queryFollowedFeed, feedOf(1, 2, 1, 3))
  await button(page, '圈子').click()
  await tab(page, '我的关注').click()
  await expect(rows(page)).toHaveCount(4)
  await answerCall(page, topics.queryFollowedFeed, feedOf(4, 2, 1, 5))
  await dragFinger(page, [220, 400], [0, 240])
  await expect(rows(page)).toHaveText(['话题4', '话题2', '话题1', '话题5'])
})

test('views, follows and the search of the forum', async ({ page, sandbox }) => {
  await callGatewayAs(sandbox, '20001')(topics.collect.declaration.path, { id: '7003', operateType: 1 })
  await button(page, '圈子').click()
  await tab(page, '全部话题').click()
  await sheet(page).getByRole('button', { name: '我的收藏' }).click()
  await expect(rows(page)).toHaveText([/港口周报/, /化冻痕迹/, /火锅店/])

  await button(page, '搜索').click()
  const words = screen(page).getByRole('region', { name: '历史搜索' }).getByRole('button')
  for (const word of ['火锅', '清关', '火锅']) {
    await screen(page).getByRole('searchbox').fill(word)
    await page.keyboard.press('Enter')
    await expect(rows(page)).toHaveText([word === '火锅' ? /火锅店/ : /港口周报/])
    await button(page, '清空').click()
  }
  await expect(words).toHaveText(['火锅', '清关'])
  await button(page, '取消').click()

  await tab(page, '我的关注').click()
  await button(page, '孙立强').click()
  await expect(sheet(page).locator('article')).toHaveText([/青岛港/])
  await expect(screen(page).locator('.tab-bar')).toBeHidden()
  await page.goBack()
  await button(page, /所有/).click()
  await rows(page).filter({ hasText: '孙立强' }).getByRole('button', { name: '已关注' }).click()
  await expect(rows(page)).toHaveCount(3)
  await button(page, '返回').click()
  await expect(button(page, '孙立强')).toBeHidden()

  await tab(page, '特约').click()
  await rows(page).filter({ hasText: '陈嘉豪' }).last().click()
  await button(page, '关注').click()
  await expect(screen(page).getByText('4个人关注')).toBeVisible()
})
