/** What comes late finds its place empty: a thumb hits what it aimed at. And it knows what was done meanwhile. */
import type { Page } from '@playwright/test'
import { manage } from '../src/api/erp/operationReport.ts'
import { shares } from '../src/api/erp/purchaseReport.ts'
import { candidates } from '../src/api/info/factorPlans.ts'
import { listWatched } from '../src/api/info/market.ts'
import { query as queryMoments } from '../src/api/social/friendCircle.ts'
import { queryComments } from '../src/api/social/topic.ts'
import { list as listRoles } from '../src/api/uac/roles.ts'
import {
  answer,
  button,
  chooseFromMenu,
  delayAnswer,
  delayCall,
  expect,
  expectToast,
  openPage,
  region,
  relaunch,
  row,
  rows,
  screen,
  sheet,
  SHEN,
  tab,
  test,
  watchCall,
} from './fixtures.ts'

test.use({ user: SHEN })

for (const { what, route, call, comingIn, below } of [
  {
    what: 'the figures of a card',
    route: '/pages/information/report/statementOfOperations',
    call: manage,
    comingIn: (page: Page) => region(page, '经营').getByText(/\d\.\d\d$/),
    below: '资金',
  },
  {
    what: 'the ring of an analysis',
    route: '/pages/information/report/buyAnalyse',
    call: shares,
    comingIn: (page: Page) => screen(page).getByRole('group', { name: '图例' }).getByRole('button'),
    below: '商品分类',
  },
  {
    what: 'the factors of a plan',
    route: '/pages/cia/factorAdd/index',
    call: candidates,
    comingIn: (page: Page) => screen(page).getByRole('group', { name: '宏观因子' }).getByRole('link'),
    below: '供给因子',
  },
])
  test(`what comes late moves nothing below it: ${what}`, async ({ page }) => {
    const bring = await delayCall(page, call)
    await openPage(page, route)
    const place = screen(page).getByText(below, { exact: true }).first()
    await expect(place).toBeVisible()
    await expect(comingIn(page)).toHaveCount(0)
    const { y } = (await place.boundingBox())!
    bring()
    await expect(comingIn(page)).not.toHaveCount(0)
    expect((await place.boundingBox())!.y).toBeCloseTo(y, 0)
  })

test('what is added before a list has come stands in it', async ({ page }) => {
  const requests = watchCall(page, listRoles)
  const bring = await delayAnswer(page, listRoles)
  await openPage(page, '/pages/my/myOrg/roleaAlocation/index')
  await button(page, '新增 +').click()
  expect(requests).toHaveLength(1)
  await sheet(page).getByRole('textbox').fill('仓库管理员')
  await answer(page, '确定')
  await expectToast(page, '操作成功')
  bring()
  await expect(row(page, '仓库管理员')).toBeVisible()
})

test('what is changed on the rows of the last visit stays changed', async ({ page }) => {
  await test.step('a like of a moment', async () => {
    const moment = screen(page).locator('article').first()
    await button(page, '冻友圈').click()
    await expect(moment).toBeVisible()
    const bring = await delayAnswer(page, queryMoments)
    await relaunch(page, '/pages/index/index')
    await button(page, '冻友圈').click()
    await chooseFromMenu(moment, '赞')
    await expect(moment).toContainText('沈国梁')
    bring()
    await expect(rows(page).first()).toContainText('沈国梁')
  })

  await test.step('a like of a comment', async () => {
    const topic = '/pages/index/Community/subPage/topicDetail/topicDetail?id=7001'
    const like = screen(page).getByRole('article').first().getByRole('button', { name: '赞' })
    await openPage(page, topic)
    await expect(like).toHaveText('2')
    await page.goBack()
    const bring = await delayAnswer(page, queryComments)
    await openPage(page, topic)
    await like.click()
    await expect(like).toHaveText('3')
    bring()
    await expect(rows(page).first()).toBeVisible()
    await expect(like).toHaveText('3')
    await page.goBack()
  })

  await test.step('a product that is taken off the watch-list', async () => {
    const list = screen(page).locator('.paging-list').filter({ visible: true })
    const product = list.getByRole('row').filter({ hasText: '牛霖' })
    async function open() {
      await relaunch(page, '/pages/cia/index?block=market')
      await tab(page, '自选').click()
    }
    await open()
    await expect(product).toBeVisible()
    const bring = await delayAnswer(page, listWatched)
    await open()
    await product.click()
    await button(page, '已自选').click()
    await expect(button(page, '加自选')).toBeVisible()
    await page.goBack()
    await expect(product).toBeHidden()
    bring()
    await expect(list).not.toHaveAttribute('aria-busy')
    await expect(product).toBeHidden()
  })
})
