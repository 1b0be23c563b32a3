import type { Page } from '@playwright/test'
import * as comments from '../src/api/info/comments.ts'
import * as market from '../src/api/info/market.ts'
import * as news from '../src/api/info/news.ts'
import { reminders, RemindKind } from '../src/api/info/reminders.ts'
import {
  button,
  delayCall,
  dragFinger,
  dropCall,
  expect,
  expectRoute,
  field,
  LIN,
  loseAnswer,
  openPage,
  openTab,
  refuseCall,
  rows,
  screen,
  sheet,
  SHEN,
  tab,
  test,
  watchCall,
} from './fixtures.ts'

const PAGES = '/pages/cia/subPackage'
const ARTICLE = '巴西牛前报价连涨三周，港口现货跟涨乏力'

test.use({ user: SHEN })

const choose = (page: Page, name: string) => tab(page, name).click()
const heading = (page: Page, name: string) => screen(page).getByRole('heading', { name, exact: true })
const products = (page: Page) => screen(page).locator('tbody').getByRole('row')
const dialogButton = (page: Page, name: string) => sheet(page).getByRole('button', { name, exact: true })

async function goBack(page: Page, route: string) {
  await button(page, '返回').click()
  await expectRoute(page, route)
}

async function search(page: Page, text: string) {
  await screen(page).getByRole('searchbox').fill(text)
  await page.keyboard.press('Enter')
}

async function openQuotes(page: Page, tab: string) {
  await openTab(page, '情报')
  await choose(page, '行情')
  await choose(page, tab)
}

async function shareWith(page: Page, friend: string) {
  await button(page, '分享').click()
  await expectRoute(page, '/pages/common/selectUser')
  await screen(page).getByText(friend).click()
  await button(page, '完成').click()
}

test('reads the news without waiting for the quotes, joins the talk, and filters', async ({ page }) => {
  await delayCall(page, market.listPrincipal)
  await openTab(page, '情报')
  const row = rows(page).filter({ hasText: ARTICLE })
  const reads = row.getByTitle('阅读数')
  const readsBefore = Number(await reads.textContent())
  await row.click()

  const talk = screen(page).getByRole('region', { name: '评论区' }).getByRole('article')
  const bar = screen(page).getByPlaceholder('我来说两句')
  await talk.filter({ hasText: '下月船期的报价' }).getByRole('button', { name: '回复' }).click()
  await bar.fill('长'.repeat(101))
  await button(page, '发布').click()
  await expect(page.getByText('评论回复不能大于100个字！')).toBeVisible()
  await expect(page.getByText('评论回复不能大于100个字！')).toBeHidden()
  const recover = await refuseCall(page, comments.save)
  await bar.fill('周五出')
  await Promise.all([page.waitForResponse(/NewsComment$/), button(page, '发布').click()])
  await expect(bar).toHaveValue('周五出')
  recover()
  await button(page, '发布').click()
  const mine = talk.filter({ hasText: /回复 周文博:\s*周五出/ })
  const toggles = watchCall(page, '/info/infoAppId/save.*(CommentLike|Collect/.*)')
  const letToggle = await delayCall(page, '/info/infoAppId/save.*')
  await mine.getByRole('button', { name: '赞' }).dblclick()
  await button(page, '收藏').dblclick()
  letToggle()
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
  expect(toggles).toHaveLength(2)
  await expect(mine.getByRole('button', { name: '赞', pressed: true })).toHaveText('1')
  await mine.getByRole('button', { name: '更多操作' }).click()
  await button(page, '删除').click()
  await expect(talk.filter({ hasText: '该回复已删除' })).toBeVisible()

  await goBack(page, '/pages/cia/index')
  await expect(reads).toHaveText(String(readsBefore + 1))
  await refuseCall(page, news.loadReadCount)
  await row.click()
  await Promise.all([page.waitForResponse(/getNewsReportCount/), goBack(page, '/pages/cia/index')])
  await expect(reads).toHaveText(String(readsBefore + 1))

  await button(page, '筛选').click()
  await dialogButton(page, '视频').click()
  await dialogButton(page, '确认').click()
  await expect(rows(page)).toHaveCount(2)
  await expect(screen(page).getByRole('region', { name: '头条' })).toContainText(ARTICLE)
})

test('the top news fail, come after the rows, and move none of them', async ({ page }) => {
  const bringTop = await refuseCall(page, news.listTop)
  const release = await delayCall(page, news.listTop)
  await openTab(page, '情报')
  const row = screen(page).locator('.news-item').first()
  await expect(row).toBeVisible()
  const { y } = (await row.boundingBox())!
  release()
  await expect(screen(page).getByText('加载失败')).toBeVisible()
  expect(await row.boundingBox()).toMatchObject({ y })
  bringTop()
  await button(page, '重试').first().click()
  await expect(screen(page).getByRole('region', { name: '头条' })).toBeVisible()
  expect(await row.boundingBox()).toMatchObject({ y })
})

test('swipes to the reports that did not come, and back to pull the news', async ({ page }) => {
  const reconnect = await dropCall(page, news.listLibrary)
  const bringHot = await refuseCall(page, news.listHot)
  await openTab(page, '情报')
  await expect(screen(page).getByText('加载失败')).toHaveCount(2)
  bringHot()
  await button(page, '重试').first().click()
  await expect(screen(page).getByRole('region', { name: '热门推荐' })).toBeAttached()
  await expect(page.getByText('网络连接不可用')).toBeHidden()
  async function swipeTo(name: string, across: number) {
    // Above the hot items, which a finger moves themselves.
    await dragFinger(page, [195 - across / 2, 240], [across, 10])
    await expect(screen(page).getByRole('tab', { name, selected: true })).toBeVisible()
    await expect(screen(page).getByRole('tabpanel')).toHaveCount(1)
  }
  await swipeTo('要闻', -240)
  await swipeTo('研报', -240)
  reconnect()
  await button(page, '重试').click()
  await expect(screen(page).getByRole('region', { name: '独家分析' })).toBeVisible()

  await swipeTo('要闻', 240)
  await Promise.all([page.waitForResponse(/queryNewsImportantList/), dragFinger(page, [195, 300], [0, 240])])
  await expectRoute(page, '/pages/cia/index')
})

test('shares an article, a video, a report and a watched quote; the friend opens each', async ({
  page,
  openPhone,
  sandbox,
}) => {
  const lin = await openPhone(LIN)
  await screen(lin).locator('.conversation', { hasText: '沈国梁' }).first().click()
  async function expectShared(title: string, route: string) {
    await shareWith(page, '林晓燕')
    await expectRoute(page, route)
    await screen(lin).getByText(title).last().click()
    await expectRoute(lin, route)
    await expect(heading(lin, title).first()).toBeVisible()
    await lin.goBack()
  }

  for (const [name, id, title] of [
    ['articleDetail', 7001, ARTICLE],
    ['videoDetail', 7003, '十秒看懂：一柜牛肉从装船到入库'],
    ['reportDetail', 8001, '进口牛肉月报：库存拐点已现'],
  ] as const) {
    await openPage(page, `${PAGES}/${name}/index?id=${id}`)
    await expect(heading(page, title)).toBeVisible()
    await expectShared(title, `${PAGES}/${name}/index`)
    await goBack(page, '/pages/index/index')
  }

  // It is not on her watch-list.
  await openQuotes(page, '自选')
  await products(page).filter({ hasText: '肥牛' }).click()
  await expectShared('肥牛', `${PAGES}/marketDetail/index`)

  sandbox.state.im.accounts.get('20002')!.blackList.add('20001')
  await shareWith(page, '林晓燕')
  await expect(page.getByText('分享失败')).toBeVisible()
})

test('searches, tidies the collection, and keeps the history from a stranger’s id', async ({ page }) => {
  await openPage(page, `${PAGES}/infoSearch/index`)
  await search(page, '巴西')
  await rows(page)
    .filter({ hasText: /巴西牛周期/ })
    .click()
  await expectRoute(page, `${PAGES}/reportDetail/index`)
  await goBack(page, `${PAGES}/infoSearch/index`)
  await screen(page).getByRole('region', { name: '研报' }).getByRole('button', { name: '查看全部' }).click()
  await expect(rows(page)).toHaveText([/巴西牛周期/])
  await button(page, '清空').click()
  await expect(screen(page).getByRole('region', { name: '搜索历史' })).toContainText('巴西')
  // Still among the reports, which have nothing on it.
  await search(page, '十秒看懂')
  await button(page, '搜索全部内容').click()
  await expect(rows(page)).toHaveText([/十秒看懂/])
  await search(page, '三文鱼')
  await expect(screen(page).getByText('暂无搜索结果')).toBeVisible()

  await openPage(page, `${PAGES}/videoDetail/index?id=../deleteInfoAppMyBrowse`)
  await goBack(page, `${PAGES}/infoSearch/index`)

  await openPage(page, `${PAGES}/myCollection/index`)
  // The browser must not take a swipe to the right for its own way back.
  await choose(page, '要闻')
  await dragFinger(page, [60, 520], [240, 10])
  await expect(screen(page).getByRole('tab', { name: '精选', selected: true })).toBeVisible()
  await choose(page, '研报')
  await rows(page).filter({ hasText: '进口牛肉月报' }).getByRole('button', { name: '更多操作' }).click()
  await button(page, '取消').click()
  await expect(rows(page)).toHaveText([/冷库容量/, /经营状况/])

  await choose(page, '浏览记录')
  await expect(rows(page)).toHaveCount(5)
  const bringHistory = await refuseCall(page, news.listBrowsed)
  await choose(page, '我的收藏')
  await choose(page, '浏览记录')
  await expect(button(page, '重试')).toBeVisible()
  await expect(rows(page)).toHaveCount(0)
  bringHistory()
  await button(page, '重试').click()
  await expect(rows(page)).toHaveCount(5)
  const recover = await refuseCall(page, news.clearBrowsed)
  await button(page, '清除记录').click()
  await Promise.all([page.waitForResponse(/deleteInfoAppMyBrowse/), dialogButton(page, '确认').click()])
  recover()
  const bringRest = await delayCall(page, news.listBrowsed)
  await dialogButton(page, '确认').click()
  await expect(screen(page).getByText('昨天', { exact: true })).toBeHidden()
  bringRest()
  await expect(screen(page).getByText('暂无数据')).toBeVisible()
})

test('one scroll through the search of everything brings one more page', async ({ page }) => {
  const asked = watchCall(page, news.search)
  await page.route(`**${news.search.declaration.path}`, route => {
    const { pageNum } = route.request().postDataJSON()
    const list = [...Array(10).keys()].map(id => ({ id, nrType: 10, title: `第${pageNum}页` }))
    return route.fulfill({
      json: { code: 200, result: { selectedList: { list, hasNextPage: pageNum < 4 } } },
    })
  })
  await page.setViewportSize({ width: 390, height: 1200 })
  await openPage(page, `${PAGES}/infoSearch/index`)
  await search(page, '牛')
  for (const shown of ['第1页', '第2页']) {
    await expect(heading(page, shown).first()).toBeInViewport()
    await screen(page)
      .locator('.paging-list')
      .evaluate(list => (list.scrollTop = list.scrollHeight))
  }
  await expect(heading(page, '第3页').first()).toBeInViewport()
  expect(asked).toHaveLength(3)
})

test('an alarm that is not saved yet belongs to its product, also after a restart', async ({ page }) => {
  await page.clock.install()
  const limit = field(page, '价格涨到：').getByRole('textbox')
  async function openAlarm(name: string) {
    await openQuotes(page, '总览')
    await products(page).filter({ hasText: name }).click()
    await button(page, '提醒').click()
    await expect(screen(page)).toContainText(name)
  }
  await openAlarm('牛霖')
  await limit.fill('77')
  // The draft is written after a pause.
  await page.waitForTimeout(900)
  page.on('dialog', dialog => dialog.accept())
  await page.reload()
  await expect(page.locator('.modal')).toContainText('“牛霖的提醒”还没有保存')
  await page.locator('.modal').getByRole('button', { name: '继续' }).click()
  await expect(limit).toHaveValue('77')

  // Refused after he has left it, it waits for him.
  await refuseCall(page, reminders[RemindKind.spot].save)
  const refuse = await delayCall(page, reminders[RemindKind.spot].save)
  await button(page, '完成').click()
  await expect(page.getByText('正在提交')).toBeVisible()
  await page.clock.fastForward(6000)
  await page.goBack()
  await dialogButton(page, '离开').click()
  refuse()
  await expect(page.getByText('服务繁忙')).toBeVisible()
  await openAlarm('板腱')
  await expect(limit).toHaveValue('')
  await button(page, '返回').click()
  await goBack(page, '/pages/cia/index')
  await openAlarm('牛霖')
  await expect(limit).toHaveValue('77')
})

test('keeps a watch-list, and hears in the chat when a price is past his limit', async ({ page }) => {
  // Added while the list is not there: it must still hear of the next one.
  await openQuotes(page, '总览')
  await products(page).filter({ hasText: '板腱' }).click()
  await button(page, '加自选').click()
  await expect(button(page, '已自选')).toBeVisible()
  await goBack(page, '/pages/cia/index')
  await choose(page, '自选')
  await button(page, /添加更多/).click()
  await button(page, '请输入产品名称').click()
  await search(page, '眼肉')
  await screen(page).getByRole('checkbox').click()
  await button(page, '加自选').click()
  await expect(products(page)).toHaveText([/眼肉/, /板腱/, /牛腱子/, /牛霖/, /肥牛/])

  await products(page).first().click()
  await expect(screen(page).locator('canvas')).toBeVisible()
  await button(page, '已自选').click()
  await expect(button(page, '加自选')).toBeVisible()
  await button(page, '提醒').click()
  const [rise, fall] = [field(page, '价格涨到：'), field(page, '价格跌到：')]
  await fall.getByRole('switch').click()
  await rise.getByRole('textbox').pressSequentially('20。509')
  await expect(rise.getByRole('textbox')).toHaveValue('20.509')
  await page.keyboard.press('Backspace')
  await expect(rise.getByRole('textbox')).toHaveValue('20.50')
  await rise.getByRole('switch').click()
  await expect(rise.getByRole('switch')).toBeChecked()
  await expect(fall.getByRole('switch')).not.toBeChecked()
  await button(page, '完成').click()
  await expectRoute(page, `${PAGES}/marketDetail/index`)
  await expect(button(page, '提醒')).toHaveAttribute('aria-pressed', 'true')
  await goBack(page, '/pages/cia/index')
  await expect(products(page)).toHaveCount(4)

  await openPage(page, `${PAGES}/allRemind/index`)
  const recover = await refuseCall(page, reminders[RemindKind.spot].load)
  await rows(page).filter({ hasText: '眼肉' }).getByRole('button', { name: '编辑' }).click()
  await expect(button(page, '重试')).toBeVisible()
  await expect(button(page, /完成|删除/)).toHaveCount(0)
  recover()
  await button(page, '重试').click()
  await expect(rise.getByRole('textbox')).toHaveValue('20.5')
  // Switched off from inside its field, it stays off.
  await rise.getByRole('textbox').click()
  await rise.getByRole('switch').click()
  await rise.getByRole('textbox').blur()
  await expect(rise.getByRole('switch')).not.toBeChecked()
  await button(page, '删除').click()
  await dialogButton(page, '确认').click()
  await expect(rows(page)).toHaveText([/牛霖/])
  await loseAnswer(page, reminders[RemindKind.spot].remove)
  await button(page, '删除').click()
  await dialogButton(page, '确认').click()
  await expect(rows(page)).toHaveCount(0)
  await dialogButton(page, '取消').click()

  await goBack(page, '/pages/cia/index')
  await openTab(page, '社交')
  await screen(page).locator('.conversation', { hasText: '价格提醒' }).click()
  await expect(screen(page).getByText(/眼肉.*已涨至您设置的 ¥20.50/)).toBeVisible()
})

test('pages through the spot goods with the filter that was applied, not one that was ticked', async ({
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 600 })
  const requests = watchCall(page, market.listSpot)
  const release = await delayCall(page, market.listSpot)
  await openPage(page, `${PAGES}/spotGoodsList/index`)
  await button(page, '国家').click()
  await screen(page).getByRole('dialog', { name: '国家' }).getByText('澳大利亚').click()
  await button(page, '国家(澳大利亚)').click()
  release()
  await products(page).nth(9).scrollIntoViewIfNeeded()
  await expect(products(page).nth(10)).toBeAttached()
  expect(requests[1]!.postDataJSON()).toMatchObject({ pageNum: 2, country: [] })

  await button(page, '规格').click()
  await screen(page).getByRole('dialog', { name: '规格' }).getByText('谷饲').click()
  await dialogButton(page, '150天').click()
  const bringFiltered = await delayCall(page, market.listSpot)
  await dialogButton(page, '确认').click()
  await expect(screen(page).getByText('加载中').first()).toBeInViewport()
  bringFiltered()
  await expect(products(page)).toHaveText([/眼肉/])
  await expect(button(page, '规格(谷饲150天)')).toBeVisible()
})
