import type { Locator, Page } from '@playwright/test'
import { findTrade } from '../sandbox/erp/books.ts'
import { storageNameOf } from '../sandbox/erp/descriptions.ts'
import { holdingsOf } from '../sandbox/erp/stock.ts'
import { countries } from '../src/api/dictionaries.ts'
import * as market from '../src/api/social/business.ts'
import * as focusGoods from '../src/api/social/focusGoods.ts'
import {
  answer,
  booksIn,
  button,
  chooseRow,
  delayCall,
  expect,
  expectRoute,
  field,
  LIN,
  openPage,
  openTab,
  refuseCall,
  region,
  rows,
  screen,
  sheet,
  SHEN,
  signIn,
  tab,
  test,
  turnWheelTo,
  watchCall,
} from './fixtures.ts'
import { openChat } from './helpers/chat.ts'

const CHEN = '13800000007'

const sheetRow = (page: Page, name: string) => screen(page).getByRole('row', { name })

async function chooseTags(page: Page, row: Locator, ...names: string[]) {
  await row.getByRole('button').first().click()
  for (const name of [...names, '确定']) await answer(page, name)
  await expect(sheet(page)).toBeHidden()
}

async function chooseName(page: Page, row: Locator, typed: string, tapped: string) {
  await row.getByRole('button').first().click()
  await sheet(page).getByPlaceholder('搜索').fill(typed)
  await answer(page, tapped)
  await expect(sheet(page)).toBeHidden()
}

async function chooseTypeAndPlace(page: Page, place: string) {
  await chooseTags(page, field(page, '类型'), '现货')
  await field(page, place).getByRole('button').click()
  await answer(page, '确定')
  await expect(sheet(page)).toBeHidden()
}

test('stock becomes an offer, a buyer asks about it, and the approved report becomes an order', async ({
  page: lin,
  openPhone,
  sandbox,
}) => {
  test.slow()
  const books = booksIn(sandbox)
  const offered = books.offerSheet.rows[0]!
  const { goodsName } = books.goods.find(({ id }) => id === offered.goodsId)!
  const { customerName } = books.customers[0]!
  const [chen, shen] = await Promise.all([openPhone(CHEN), openPhone(SHEN), signIn(lin, LIN)])

  await test.step('the seller makes an offer of a row of the sheet', async () => {
    await button(lin, '交易').click()
    await button(lin, '报盘').click()
    await button(lin, '开始选择').click()
    await expectRoute(lin, '/pages/index/Trading/Offer/chooseOffer')
    await lin.goBack()
    await button(lin, '开始选择').click()
    await sheetRow(lin, goodsName).click()
    await button(lin, '选好了').click()
    await chooseTypeAndPlace(lin, '货物地')
    await field(lin, '报价(元/kg)').getByRole('textbox').fill('55。8')
    await button(lin, '提交').click()
    await expect(lin.getByText('重量不可为空')).toBeVisible()
    await field(lin, '重量(吨)').getByRole('textbox').fill('1.23')
    await button(lin, '提交').click()
    await expectRoute(lin, '/pages/index/index')
  })

  await test.step('the buyer follows the product, finds the offer and asks about it', async () => {
    await button(chen, '交易').click()
    await button(chen, '添加关注').click()
    await field(chen, '大类').getByRole('button').click()
    await turnWheelTo(chen, '牛肉')
    await chooseName(chen, field(chen, '产品'), goodsName.slice(0, 2), goodsName)
    await button(chen, '提交').click()
    await expectRoute(chen, '/pages/index/index')
    await expect(region(chen, '关注的产品').getByRole('button', { name: '#' })).toHaveCount(3)
    await region(chen, '关注的产品').getByRole('button', { name: '#' }).last().click()
    await expect(rows(chen).first()).toContainText(/林晓燕.*1\.23吨.*¥55\.80\/kg/)
    await rows(chen).first().getByRole('button', { name: '聊天' }).click()
    await expect(screen(chen).getByText('重量:1.23吨')).toBeVisible()
    await button(chen, '发送报盘').click()

    // It was withdrawn after the list had come.
    await chen.goBack()
    const recover = await refuseCall(chen, market.loadPost, '内容不存在')
    await rows(chen).first().getByRole('button', { name: '聊天' }).click()
    await expect(screen(chen).getByText('该报盘已撤回')).toBeVisible()
    recover()

    await button(lin, /^聊天/).click()
    await openChat(lin, '陈嘉豪')
    await expect(screen(lin).locator('[data-key]').last()).toContainText('1.23吨')
    await lin.goBack()
  })

  await test.step('the seller reports the sale', async () => {
    await openTab(lin, '经营')
    await button(lin, '报盘表').click()
    await button(lin, '报单').click()
    await sheetRow(lin, goodsName).click()
    await button(lin, '提交').click()
    const quantity = lin.getByPlaceholder('输入数量')
    await quantity.fill('8,0')
    await lin.getByPlaceholder('输入金额').fill('55.8')
    await expect(lin.getByText('请输入正确的数值')).toBeVisible()
    await quantity.tap()
    await lin.keyboard.type('80')
    await expect(quantity).toHaveValue('80')
    await expect(field(lin, '提报总金额')).toContainText('￥4,464')
    await button(lin, '确认提报').click()
    await expect(lin.getByText('请选择客户')).toBeVisible()
    await field(lin, '客户名称').click()
    await screen(lin).getByRole('searchbox').fill(customerName)
    await chooseRow(lin, customerName)
    await button(lin, '确认提报').click()
    await expectRoute(lin, '/pages/information/offer/index')
  })

  await test.step('the owner opens the notice, and approves what the report says after its edit', async () => {
    await openChat(shen, '提报审批')
    await screen(shen).getByText('林晓燕提交了销售提报').last().click()
    await expect(screen(shen).getByText('￥4,464.00')).toBeVisible()

    await button(lin, '提报记录').click()
    await rows(lin).first().click()
    await button(lin, '修改').click()
    await lin.getByPlaceholder('输入数量').fill('100')
    await button(lin, '确认提报').click()
    await expectRoute(lin, '/pages/information/offer/report/view')
    await expect(screen(lin).getByText('￥5,580.00')).toBeVisible()

    // Colleagues have sold most of it meanwhile.
    offered.weight = 90
    await field(shen, '审核备注').getByRole('textbox').fill('余下的十公斤下周补')
    await button(shen, '审核通过').click()
    await expect(shen.getByText('数据已被他人修改')).toBeVisible()
    await expect(screen(shen).getByText('￥5,580.00')).toBeVisible()
    await button(shen, '审核通过').click()
    await expect(sheet(shen)).toContainText('商品数量不足')
    await answer(shen, '确认')
    await expect(rows(shen).first()).toContainText('审核通过')
    expect(offered.weight).toBe(-10)
    await rows(shen).first().click()
    await expect(field(shen, '审核备注')).toContainText('余下的十公斤下周补')
  })

  await test.step('the seller hears of it, and posts the order for her customer', async () => {
    await lin.goto('/')
    await openChat(lin, '提报审批')
    await screen(lin).getByText('您的销售提报审核通过').last().click()
    await button(lin, '生成现货销售单').click()
    await expect(field(lin, '客户名称')).toContainText(customerName)

    const lot = holdingsOf(books).find(
      ({ goodsId, storageId, purchaseId, weight }) =>
        goodsId === offered.goodsId && storageId && purchaseId && weight >= 100,
    )!
    await field(lin, '出库店仓').click()
    await chooseRow(lin, storageNameOf(books, lot.storageId))
    await screen(lin).getByText('添加商品').click()
    await screen(lin).getByRole('searchbox').fill(goodsName)
    await expect(rows(lin)).toHaveCount(1)
    await chooseRow(lin, goodsName)
    const purchase = rows(lin).filter({ hasText: findTrade(books, lot.purchaseId)!.orderNo })
    await purchase.getByLabel('调用库存(kg)').fill('100')
    await button(lin, /^确认/).click()
    await screen(lin).getByLabel('销售单价').fill('55.8')
    await button(lin, /过账/).click()
    await answer(lin, '确定')
    await expect
      .poll(() => books.trades.filter(({ amountDue }) => amountDue === 5580))
      .toMatchObject([{ category: 'sale', partnerId: books.customers[0]!.id, businessUserName: '林晓燕' }])
  })
})

test.describe('one trader', () => {
  test.use({ user: SHEN })

  test('chips, popup and drop-downs agree on the query', async ({ page }) => {
    const asked = watchCall(page, market.browse)
    const expectQuery = (query: Record<string, unknown>) =>
      expect.poll(() => asked.at(-1)?.postDataJSON()).toMatchObject(query)
    const chips = screen(page).getByRole('list', { name: '筛选条件' }).getByRole('listitem')
    await button(page, '交易').click()
    await expect(region(page, '更多产品').first().getByRole('button', { name: /\d$/ })).not.toHaveCount(0)
    const bringLamb = await delayCall(page, market.products)
    await button(page, '牛').first().click()
    await screen(page).getByRole('menuitem', { name: '羊肉' }).click()
    await expect(screen(page).getByText('加载中').first()).toBeInViewport()
    bringLamb()
    await button(page, '羊肉').click()
    await screen(page).getByRole('menuitem', { name: '牛肉' }).click()
    await button(page, '急售区').click()
    await expect(chips).toHaveText(['牛肉', '急售', '3天内'])

    await button(page, '去掉急售').click()
    await button(page, '综合排序').click()
    await screen(page).getByRole('menuitemradio', { name: '价格降序' }).click()
    await button(page, '全部筛选').click()
    for (const name of ['巴西', '羊肉', '青岛市', '确定']) await answer(page, name)
    await expect(chips).toHaveText(['羊肉', '3天内'])
    await expectQuery({ goodsCategory: 2, country: [1], tag: [], orderRuleType: 3, pageNum: 1 })

    await button(page, '全部筛选').click()
    await expect(sheet(page).getByRole('button', { pressed: true })).toHaveText([
      '羊肉',
      '巴西',
      '青岛市',
      '3天内',
    ])
    await answer(page, '重置')
    await expect(sheet(page).getByRole('button', { pressed: true })).toHaveCount(0)
    await answer(page, '关闭')
    await expect(button(page, '全部')).toBeVisible()

    await button(page, '搜索产品/国家').click()
    await page.getByPlaceholder('搜索产品/国家').fill('乌')
    await button(page, '乌拉圭').click()
    await expectQuery({ keyword: '乌拉圭', goodsCategory: 0, updateTimeType: 0, addressProvinceIds: [] })
    await expect(rows(page).first()).toContainText('乌拉圭')
  })

  test('a buy request is published, edited, closed and deleted', async ({ page }) => {
    const first = rows(page).first()
    async function choose(item: string) {
      await first.getByRole('button', { name: '更多' }).click()
      await screen(page).getByRole('menuitem', { name: item }).click()
    }
    await button(page, '交易').click()
    await tab(page, '求购').click()
    await button(page, '求购').click()
    await field(page, '大类').getByRole('button').click()
    await turnWheelTo(page, '羊肉')
    await chooseTypeAndPlace(page, '接货地')
    await chooseTags(page, field(page, '国家'), '中国')
    await expect(field(page, '厂号')).toBeHidden()
    await chooseName(page, field(page, '产品'), '滩羊卷', '确定')
    await field(page, '重量(吨)').getByRole('textbox').fill('3')
    const chooser = page.waitForEvent('filechooser')
    await button(page, '添加图片').click()
    await (await chooser).setFiles('sandbox/social/samples/media/cartons.jpg')
    await expect(button(page, '删除图片')).toBeVisible()
    await button(page, '添加').click()
    await button(page, '删除').click()
    await answer(page, '确定')
    await button(page, '提交').click()
    await tab(page, '已发布').click()
    await expect(first).toContainText(/滩羊卷 中国.*求购价：-/)

    await test.step('a search that was left does not take the next one’s keyword', async () => {
      const searchIn = (pane: number) =>
        screen(page)
          .locator('.trading .tab-swiper__pane')
          .nth(pane)
          .getByRole('button', { name: '搜索产品/国家' })
      await searchIn(2).click()
      await button(page, '取消').click()
      await tab(page, '报盘').click()
      await searchIn(0).click()
      await screen(page).getByPlaceholder('搜索产品/国家').fill('羊蝎')
      await button(page, '羊蝎子').click()
      await expect(rows(page).first()).toContainText('羊蝎子')
      await page.goBack()
      await searchIn(0).click()
      await screen(page).getByPlaceholder('搜索产品/国家').fill('A&B=1')
      await page.keyboard.press('Enter')
      await expectRoute(page, '/pages/index/Trading/Offer/list')
      await button(page, 'A&B=1').click()
      await screen(page).getByPlaceholder('搜索产品/国家').fill('羊')
      await page.keyboard.press('Enter')
      await expect(button(page, '羊')).toBeVisible()
      await page.goBack()
      await tab(page, '已发布').click()
      await expect(searchIn(2)).toBeVisible()
    })

    await test.step('nothing can be saved before the post is there', async () => {
      const recover = await refuseCall(page, market.loadPost)
      await choose('编辑')
      await expect(button(page, '重试')).toBeVisible()
      await expect(button(page, '保存')).toBeHidden()
      recover()
      await refuseCall(page, countries)
      await button(page, '重试').click()
      // The country stays although its options did not come.
      await field(page, '国家').getByRole('button', { name: '中国' }).click()
      await expect(sheet(page).getByRole('button', { name: '重试' })).toBeVisible()
      await answer(page, '确定')
      await expect(sheet(page)).toBeHidden()
      await field(page, '求购价(元/kg)').getByRole('textbox').fill('68')
      await button(page, '保存').click()
      await expect(first).toContainText('¥68.00/kg')
      await expect(first.getByAltText('图片')).toHaveCount(1)
    })

    await choose('删除')
    await answer(page, '取消')
    await choose('关闭求购')
    await answer(page, '确定')
    await expect(first).toContainText('已关闭')
    await choose('恢复求购')
    await answer(page, '确定')
    await expect(first).not.toContainText('已关闭')
    await choose('删除')
    await answer(page, '确定')
    await expect(first).not.toContainText('滩羊卷')
  })

  test('followed products keep the order that they are dragged into, also over an edit', async ({ page }) => {
    const items = screen(page).getByRole('listitem')
    await button(page, '交易').click()
    await button(page, '编辑关注产品').first().click()
    await expect(items).toHaveText([/牛腱子/, /牛前八块/, /肥牛/])
    await items.last().getByRole('button', { name: '拖动排序' }).hover()
    await page.mouse.down()
    await expect(async () => {
      await page.mouse.move(40, (await items.first().boundingBox())!.y + 5, { steps: 4 })
      await expect(items.first()).toContainText('肥牛', { timeout: 500 })
    }).toPass()
    await page.mouse.up()
    const handle = items.nth(1).getByRole('button', { name: '拖动排序' })
    await handle.press('ArrowDown')
    await expect(items).toHaveText([/肥牛/, /牛前八块/, /牛腱子/])
    await page.keyboard.press('ArrowUp')
    await expect(items).toHaveText([/肥牛/, /牛腱子/, /牛前八块/])

    await items.nth(2).getByRole('button', { name: '编辑' }).click()
    await chooseTags(page, field(page, '厂号'), 'SIF 42')
    await button(page, '保存').click()
    await expect(items).toHaveText([/肥牛/, /牛腱子/, /牛前八块巴西 SIF 42/])
    await button(page, '保存').click()
    await expect(page.getByText('保存成功')).toBeVisible()
    await page.goBack()
    const followed = region(page, '关注的产品').first().getByRole('button', { name: '#' })
    await expect(followed).toHaveText([/肥牛/, /牛腱子/, /牛前八块/])

    // While they are read anew, those below them stay where they are.
    const placeBelow = () => region(page, '更多产品').first().boundingBox()
    const place = await placeBelow()
    await button(page, '圈子').click()
    const send = await delayCall(page, focusGoods.list)
    await button(page, '交易').click()
    await expect(region(page, '关注的产品').first()).toContainText('加载中')
    expect(await placeBelow()).toEqual(place)
    send()

    await button(page, '编辑关注产品').first().click()
    await expect(items).toHaveText([/肥牛/, /牛腱子/, /牛前八块/])
    await items.nth(1).getByRole('button', { name: '删除' }).click()
    await answer(page, '确定')
    await expect(items).toHaveText([/肥牛/, /牛前八块/])
  })

  test('a search on the sheet’s edit page loses no edit, and look-alikes are asked about', async ({
    page,
    sandbox,
  }) => {
    const books = booksIn(sandbox)
    const [first, second, third] = books.offerSheet.rows.map(row =>
      books.goods.find(({ id }) => id === row.goodsId)!,
    )
    const twin = { ...third!, id: 'twin', goodsNo: 'TWIN' }
    books.goods.push(twin)
    await openPage(page, '/pages/information/offer/index')
    await button(page, '修改').click()
    await rows(page).first().getByLabel('指导价').fill('77.7')
    await rows(page).nth(1).getByRole('button', { name: '移除' }).click()
    await screen(page).getByPlaceholder('请输入商品名称').fill(third!.goodsName)
    await expect(rows(page)).toHaveCount(1)

    await button(page, '从商品库中添加商品/组合').click()
    await screen(page).getByRole('searchbox').fill(twin.goodsNo)
    await expect(rows(page)).toHaveCount(1)
    await screen(page).getByRole('checkbox', { name: twin.goodsName }).click()
    await button(page, /^确认/).click()
    await rows(page).last().getByLabel('数量').fill('500')
    await button(page, '确认修改').click()
    await expect(page.getByText('填写的指导价需要大于0')).toBeVisible()
    await rows(page).last().getByLabel('指导价').fill('50')
    await button(page, '确认修改').click()
    await expect(sheet(page).getByRole('listitem')).toContainText([twin.goodsName])
    await answer(page, '确认')

    await expect(sheetRow(page, first!.goodsName)).toContainText('77.70')
    await expect(sheetRow(page, second!.goodsName)).toHaveCount(0)
    await expect(sheetRow(page, twin.goodsName)).toHaveCount(2)
  })
})
