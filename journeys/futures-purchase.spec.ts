/*
 * Drives futures purchase contracts through the app's pages and compares what the screen shows
 * with the sandbox's books. The first journey takes one contract from draft to its last stage; its
 * steps share that contract and must run in order, because each starts from the page and the
 * amounts that the one before has left. The other two stand alone: one holds back the answers on
 * rates to see which value wins, the other refuses loading calls and then changes, copies and
 * deletes. Amounts are worked out by hand, so a changed rate or rounding shows up here.
 */
import type { Page } from '@playwright/test'
import { tradesOf } from '../sandbox/erp/books.ts'
import { debtOf } from '../sandbox/erp/money.ts'
import { holdingsOf, weightIn } from '../sandbox/erp/stock.ts'
import * as futures from '../src/api/erp/futures.ts'
import * as futuresPurchase from '../src/api/erp/futuresPurchase.ts'
import * as rates from '../src/api/erp/rates.ts'
import {
  answer,
  booksIn,
  button,
  delayCall,
  expect,
  expectRoute,
  field,
  findDocument,
  input,
  loseAnswer,
  openPage,
  openTab,
  refuseCall,
  rows,
  screen,
  sheet,
  SHEN,
  test,
  turnWheelTo,
  watchCall,
} from './fixtures.ts'
import { addGoods, choose, total } from './helpers/documents.ts'
import { pickPicture } from './helpers/myTab.ts'

test.use({ user: SHEN })

const CONTRACTS = '/pages/information/stock/fetures'
const cell = (page: Page, label: string) => screen(page).locator('.cell', { hasText: label })

/**
 * Opens the wheel of countries and turns it to the given one. The force change further down opens
 * the same wheel but answers without turning it, to choose the same country again.
 */
async function chooseOrigin(page: Page, country: string) {
  await field(page, '期货来源').locator('.selector-picker').click()
  await turnWheelTo(page, country)
}

/**
 * Accepts the date that the picker opens with. It returns only when the sheet has gone, because
 * several dates are chosen in a row and the next answer could otherwise hit the sheet that is
 * still leaving.
 */
async function chooseToday(page: Page, label: string) {
  await field(page, label).getByText('请选择').click()
  await answer(page)
  await expect(sheet(page)).toHaveCount(0)
}

/**
 * Moves the target of the stage form without submitting it. Two buttons with similar names matter
 * here: “确定” settles the chosen stage, “确认” submits the form. Pressing “确认” first must only bring
 * the hint, and the line with the current stage proves that the target has moved.
 */
async function aimAt(page: Page, stage: string) {
  await screen(page).getByRole('radio', { name: stage }).click()
  await button(page, '确认').click()
  await expect(page.getByText(`请先点“确定”，把状态改为“${stage}”`)).toBeVisible()
  await button(page, '确定').click()
  await expect(screen(page).getByText(`当前期货采购单状态为“${stage}”`)).toBeVisible()
}

test('a contract goes from draft to the last stage, and is sold on the way', async ({ page, sandbox }) => {
  // Triples the time limit, since one contract passes through all the steps below.
  test.slow()
  const books = booksIn(sandbox)
  const { id: goodsId } = books.goods.find(({ goodsName }) => goodsName === '牛脖肉')!
  const warehouse = books.storages[1]!
  // Looked up anew at each call, as the contract doesn't exist yet when this is defined. It takes
  // the newest purchase, so no step may add another one before the journey ends.
  const contract = () => tradesOf(books, 'futuresPurchase').at(-1)!
  // Weighs the goods of this contract in this one warehouse. It stays 0 while they are at sea,
  // whatever has been sold of them.
  const stored = () =>
    weightIn(holdingsOf(books), { goodsId, purchaseId: contract().id, storageId: warehouse.id })
  const card = rows(page).filter({ hasText: '潘帕斯牧业' })

  await test.step('the estimate follows the day’s rates; the back key keeps a draft', async () => {
    await openTab(page, '经营')
    await button(page, /采购$/).click()
    await button(page, '新增期货进货单').click()
    await button(page, /添加商品/).click()
    // The tap on adding goods is turned down until an origin is chosen, so the origin has to come
    // before addGoods.
    await expect(page.getByText('请选择期货来源')).toBeVisible()
    await screen(page).getByRole('checkbox', { name: '新增供应商' }).click()
    await input(page, '供应商名称').fill('潘帕斯牧业')
    await chooseOrigin(page, '乌拉圭')
    await screen(page)
      .getByRole('switch', { name: /是否垫资/ })
      .click()
    await addGoods(page, '牛脖肉')
    // Full-width digits and a Chinese full stop, as a Chinese keyboard may type them, must be read
    // as 20000 and 4.5; the total below would not come out otherwise.
    await input(page, '进货数量（kg）').fill('２００００')
    await input(page, '进货单价（$/kg）').fill('4。5')
    await input(page, '预估杂费(¥)').fill('6000')
    await expect(input(page, '增值税率')).toHaveValue('9')
    // $90,000 × 7.12 × 1.12 × 1.09 + 6,000
    await expect(total(page)).toContainText('应付金额(预估)：¥788,288.64')
    await page.goBack()
    await expect(sheet(page)).toContainText('是否保存为草稿？')
    await answer(page)
    await expectRoute(page, `${CONTRACTS}/index`)
    await expect(card).toContainText('草稿')
  })

  await test.step('the draft is signed', async () => {
    await card.click()
    await expect(cell(page, '预估应付金额')).toContainText('¥788,288.64')
    await expect(cell(page, '关税税率')).toContainText('12%')
    await expect(cell(page, '增值税率')).toContainText('9%')
    await expect(button(page, '结算')).toHaveCount(0)
    await button(page, /修改$/).click()
    await button(page, '创建期货订单').click()
    await expectRoute(page, `${CONTRACTS}/view`)
    await expect(cell(page, '待结算')).toContainText('¥788,288.64')
    // The supplier was created along with this contract, so the whole debt to it is this one
    // estimate.
    expect(debtOf(books, contract().partnerId!)).toBe(788288.64)
  })

  await test.step('it is shipped: what is typed stays while the target moves', async () => {
    await button(page, /状态修改/).click()
    await aimAt(page, '已付定金')
    await input(page, '定金金额').fill('190000')
    await field(page, '定金收款水单').click()
    await pickPicture(button(page, '上传'))
    await expect(screen(page).getByText('已上传1个附件')).toBeVisible()
    await page.goBack()
    // The deposit stage was never submitted. Aiming at a later stage must keep its amount and its
    // attachment, and they are sent together with the shipment.
    await aimAt(page, '已发货')
    await expect(input(page, '定金金额')).toHaveValue('190000')
    await expect(field(page, '定金收款水单')).toContainText('已上传（1）')
    await button(page, '确认').click()
    await expect(page.getByText('发货日期未填写')).toBeVisible()
    await chooseToday(page, '发货日期')
    await button(page, '确认').click()
    await expect(sheet(page)).toContainText('订单即将“发货”')
    await answer(page)

    await expectRoute(page, `${CONTRACTS}/supplementForm`)
    await input(page, '柜号(可修改)').fill('MSCU1234567')
    // 200 kg fewer were loaded: 19,800 × 4.5 = $89,100, and × 7.12 × 1.12 × 1.09 + 6,000 gives
    // ¥780,465.75.
    await input(page, '进货数量（kg）').fill('19800')
    await expect(total(page)).toContainText('预估应付金额：¥780,465.75')
    await button(page, '正本').click()
    await pickPicture(button(page, '上传'))
    await expect(screen(page).getByText('已上传1个附件')).toBeVisible()
    await page.goBack()
    await button(page, '确认修改').click()
    await expect(cell(page, '柜号')).toContainText('MSCU1234567')
    await expect(button(page, '正本（1）')).toBeVisible()
    await expect(screen(page).getByRole('listitem').filter({ hasText: '已付定金' })).toContainText(
      '190,000.00',
    )
  })

  await test.step('8,000 kg are sold at sea, and the contract can’t shrink below them', async () => {
    await openPage(page, '/pages/information/sale/fetures/form')
    await choose(page, '客户名称', books.customers[0]!.customerName)
    await choose(page, '关联期货采购单', contract().orderNo)
    await screen(page).getByLabel('销售数量').fill('8000')
    await screen(page).getByLabel('销售单价').fill('43')
    // The sale draws on the contract while it is at sea: 19,800 − 8,000 leaves 11,800 kg.
    await total(page).getByRole('button').last().click()
    await expect(cell(page, '剩余数量')).toContainText('11,800')

    await button(page, /补充修改/).click()
    // 7,000 kg would be less than the 8,000 already sold. The refusal has to name the sale that
    // stands in the way, and the contract keeps its 19,800 kg, as the stored weight shows later.
    await input(page, '进货数量（kg）').fill('7000')
    await button(page, '确认修改').click()
    await expect(sheet(page)).toContainText('无法补充修改')
    await expect(sheet(page)).toContainText(tradesOf(books, 'futuresSale').at(-1)!.orderNo)
    await answer(page)
    await expect(sheet(page)).toHaveCount(0)
    // The contract is read again: that mask takes the back key.
    await expect(page.getByText('正在核对')).toHaveCount(0)
    await page.goBack()
    // Nothing has reached the warehouse, although part of the goods is sold.
    expect(stored()).toBe(0)
  })

  await test.step('it is stored, and its cost becomes exact', async () => {
    await button(page, /状态修改/).click()
    await aimAt(page, '已入库')
    await input(page, '尾款金额').fill('444392')
    for (const date of ['到港日期', '清关日期', '入库日期']) await chooseToday(page, date)
    await choose(page, '入库店仓', warehouse.storageName)
    const recover = await loseAnswer(page, futures.changeStage)
    await button(page, '确认').click()
    await expect(sheet(page)).toContainText('订单即将“入库”')
    recover()
    await answer(page)

    await screen(page).getByRole('switch', { name: '是否已付尾款和税款' }).click()
    // With the switch on, the tax becomes a required field, so this first attempt must be stopped
    // by the form.
    await button(page, '确认修改').click()
    await expect(page.getByText('请输入税款')).toBeVisible()
    await input(page, '税款(¥)').fill('139500.5')
    await button(page, '确认修改').click()
    // What was paid now replaces the estimate: 190,000 deposit + 444,392 balance + 139,500.50 tax
    // + 6,000 of other costs = 779,892.50. Deposit and balance together are 634,392, which is
    // 19,800 × 4.5 × 7.12.
    await expect(cell(page, '应付金额')).toHaveText('应付金额¥779,892.50')
    await expect(screen(page).getByText('入库商品')).toBeVisible()
    await expect(button(page, /补充修改/)).toHaveCount(0)
    // The warehouse receives what is left after the sale at sea, and the debt has moved from the
    // estimate to the exact cost.
    expect([stored(), debtOf(books, contract().partnerId!)]).toEqual([11800, 779892.5])
  })

  await test.step('its papers are redeemed, and the rest can go back or be paid', async () => {
    await button(page, /状态修改/).click()
    await aimAt(page, '已赎单')
    await button(page, '确认').click()
    await expect(screen(page).locator('.state-box')).toHaveText('已赎单')
    await button(page, /退货/).click()
    // The return offers only what is still there, not the 19,800 kg that were bought.
    await expect(field(page, '数量合计')).toContainText('11,800kg')
    await page.goBack()

    await button(page, '结算').click()
    await expectRoute(page, '/pages/information/financial/payment/add')
    await expect(screen(page)).toContainText(contract().orderNo)
  })

  await test.step('the list finds it under its stage', async () => {
    // Must listen before the list opens, or its first queries would be missed.
    const queries = watchCall(page, futuresPurchase.list)
    await openPage(page, `${CONTRACTS}/index`)
    await screen(page).getByRole('tab', { name: '已签约' }).click()
    // An array of one pattern also demands exactly one row, so a list that ignores the tab would
    // fail here.
    await expect(rows(page)).toHaveText([/已签约/])
    await screen(page).getByRole('tab', { name: '已赎单' }).click()
    await expect(card).toContainText('应付金额¥779,892.50')
    // Filters that nobody has set still travel with the query, as empty values.
    const unusedFilters = { storageId: [], orderBy: '', scenes: '' }
    expect(queries.at(-1)!.postDataJSON()).toMatchObject({ stageType: '90', ...unusedFilters })
    await button(page, '筛选').click()
    await button(page, '在途').click()
    await button(page, '确定').click()
    // No row meets both the tab and the filter. The reset below must clear the two together: the
    // first tab is selected again and signed contracts are back.
    await expect(rows(page)).toHaveCount(0)
    await button(page, '筛选').click()
    await button(page, '重置').click()
    await expect(screen(page).getByRole('tab', { selected: true })).toHaveText('全部')
    await expect(rows(page).filter({ hasText: '已签约' })).toBeVisible()
  })
})

test('the newest rates win, but not over a typed one; a supplier’s name is not doubled unasked', async ({
  page,
  sandbox,
}) => {
  const saves = watchCall(page, futuresPurchase.save)
  const brazil = (url: URL) => url.searchParams.get('country') === '巴西'
  const slowTaxes = page.waitForRequest(request => brazil(new URL(request.url())))
  let answerBrazil = () => {}
  const asked = new Promise<void>(resolve => (answerBrazil = resolve))
  // The taxes for this one country wait until answerBrazil is called; fallback then hands the
  // request on as if nothing had held it. Requests for other countries pass at once.
  await page.route(brazil, route => asked.then(() => route.fallback()))
  const answerDollar = await delayCall(page, rates.dollar)

  await openPage(page, `${CONTRACTS}/form`)
  await chooseOrigin(page, '巴西')
  await addGoods(page, '牛脖肉')
  await input(page, '进货数量（kg）').fill('10')
  await input(page, '进货单价（$/kg）').fill('5')
  await expect(total(page)).toContainText('¥426.50')
  await chooseOrigin(page, '澳大利亚')
  // Both answers for the first country and the dollar are still held, so this is 10 × 5 × 6.8 ×
  // 1.09, without tariff.
  await expect(total(page)).toContainText('¥370.60')
  await input(page, '实时汇率（美元:人民币）').fill('7')
  answerDollar()
  answerBrazil()
  // Waits until the late taxes have fully reached the browser. Without this, the saves below could
  // pass simply because the outdated answer had not come yet.
  await (await (await slowTaxes).response())!.finished()

  await screen(page).getByRole('checkbox', { name: '新增供应商' }).click()
  await input(page, '供应商名称').fill(booksIn(sandbox).suppliers[0]!.supplierName)
  await button(page, '创建期货订单').click()
  await expect(sheet(page)).toContainText('档案中存在重名供应商')
  await answer(page)
  await expect(page.getByText('保存成功')).toBeVisible()
  // The typed 7 outlives the dollar rate that came after it, and the second country's taxes
  // outlive the first one's: 10 × 5 × 7 × 1.09 = 381.50.
  const estimate = { scenes: 2, currentRate: '7', tariffRate: 0, vatRate: 9, orderAmountPayment: 381.5 }
  // Exactly two saves with the same content: the first is sent without consent to the double name,
  // the second only after the question was answered.
  expect(saves.map(save => save.postDataJSON())).toMatchObject([
    { ...estimate, confirmTheSameNameFlag: false },
    { ...estimate, confirmTheSameNameFlag: true },
  ])
})

test('a posted contract is not saved before it has loaded; it is changed by force, copied and deleted', async ({
  page,
  sandbox,
}) => {
  const books = booksIn(sandbox)
  const { id, orderNo } = findDocument(books, 'futuresPurchase', 20)
  await openPage(page, `${CONTRACTS}/index`)
  await rows(page).filter({ hasText: orderNo }).click()

  for (const [action, load, save] of [
    [/状态修改/, futures.stages, '确认'],
    [/补充修改/, futuresPurchase.load, '确认修改'],
  ] as const) {
    // The view has to be complete before the call is refused, so that the refusal meets the page
    // opened next and not any loading that this one still does.
    await expect(screen(page).getByText('状态流转')).toBeVisible()
    await expect(cell(page, '单据编号')).toBeVisible()
    const restore = await refuseCall(page, load)
    await button(page, action).click()
    await expect(screen(page).getByText('加载失败')).toBeVisible()
    // Without a save button, a form that failed to load can't overwrite the contract with empty
    // fields. The retry brings the button back.
    await expect(button(page, save)).toHaveCount(0)
    restore()
    await button(page, '重试').click()
    await expect(button(page, save)).toBeVisible()
    await page.goBack()
  }

  await button(page, /更多/).click()
  await button(page, /强制修改/).click()
  await answer(page)
  const taxes = watchCall(page, rates.taxes)
  await field(page, '期货来源').locator('.selector-picker').click()
  // Answers without turning the wheel, so the country stays the same and no taxes may be asked
  // for.
  await answer(page)
  // It is still on its way out when the next one comes.
  await expect(sheet(page)).toHaveCount(0)
  await input(page, '单据备注').fill('改走洋山港')
  await page.goBack()
  await expect(sheet(page)).toContainText('是否保存？')
  await answer(page)
  await expect(cell(page, '单据备注')).toContainText('改走洋山港')
  expect(taxes, 'the same country keeps the taxes that were agreed').toEqual([])

  await button(page, /复制单据/).click()
  await answer(page)
  await expectRoute(page, `${CONTRACTS}/index`)
  const copy = tradesOf(books, 'futuresPurchase').at(-1)!
  // Makes sure that the newest purchase is really the copy; the deletion below must hit that one
  // and not the contract it was made from.
  expect(copy.id).not.toBe(id)
  const card = rows(page).filter({ hasText: copy.orderNo })
  await card.click()
  await button(page, /删除/).click()
  await answer(page)
  await expectRoute(page, `${CONTRACTS}/index`)
  await expect(card).toHaveCount(0)
})
