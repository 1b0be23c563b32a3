/*
 * Follows futures sales from both sides: the owner's account sells goods that are still on their
 * way, and a seller's account shows which actions are offered to it. The first journey's steps
 * build on one another, from the order through its supplement to its collection. Throughout, the
 * weight left in the purchase contract is the measure: a sale lowers it, a supplement leaves it
 * alone, and a return gives it back. Changes to the contract itself are written straight into the
 * sandbox's state, as if somebody else had made them.
 */
import { tradesOf } from '../sandbox/erp/books.ts'
import { isOnTheWay } from '../sandbox/erp/stages.ts'
import * as futuresSale from '../src/api/erp/futuresSale.ts'
import {
  answer,
  asksBeforeReload,
  booksIn,
  button,
  expect,
  expectRoute,
  field,
  findDocument,
  leftOf,
  LIN,
  openPage,
  refuseCall,
  rows,
  screen,
  sheet,
  SHEN,
  test,
} from './fixtures.ts'

test.use({ user: SHEN })

const LIST = '/pages/information/sale/fetures/index'

test('goods are sold on their way, and the order is supplemented later', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const contract = findDocument(
    books,
    'futuresPurchase',
    20,
    trade => isOnTheWay(books, trade) && trade.contract!.stages.length < 6,
  )
  // Counts afresh from the books at each call, while before keeps the weight from the start of the
  // journey.
  const left = () => leftOf(books, contract.id, contract.lines[0]!.goodsId)
  const before = left()
  const quantity = screen(page).getByLabel('销售数量')

  await test.step('no more than the contract holds', async () => {
    await openPage(page, LIST)
    await button(page, '新增期货订单').click()
    await screen(page).getByRole('checkbox', { name: '新增客户' }).click()
    await field(page, '客户名称').getByRole('textbox').fill('江湾路烤肉店')
    await field(page, '关联期货采购单').click()
    await rows(page).filter({ hasText: contract.orderNo }).click()
    await button(page, '确认').click()
    // One kilogram over the remainder is the smallest amount that has to be turned down.
    await quantity.fill(`${before + 1}`)
    await expect(page.getByText('销售数量不能大于剩余数量')).toBeVisible()
    await quantity.fill('1000')
    await screen(page).getByLabel('销售单价').fill('55.5')
  })

  await test.step('a look into the chooser keeps the lines', async () => {
    await field(page, '关联期货采购单').click()
    await expect(button(page, '确认')).toBeVisible()
    // Leaving the chooser by the back key, without confirming, must neither clear nor rebuild the
    // lines already typed.
    await page.goBack()
    await expect(quantity).toHaveValue('1,000')
    await button(page, '创建期货销售单').click()
    await expectRoute(page, LIST)
    // The goods are taken from the contract when the order is created, even though they are not in
    // any warehouse yet.
    expect(left()).toBe(before - 1000)
  })

  await test.step('the list knows its stage', async () => {
    const sale = rows(page).filter({ hasText: '江湾路烤肉店' })
    // 1,000 kg × 55.5 = ¥55,500.
    await expect(sale).toContainText('应收金额（预估）￥55,500.00')
    await screen(page).getByRole('tab', { name: '已入库' }).click()
    await expect(sale).toHaveCount(0)
    await screen(page).getByRole('tab', { name: '全部' }).click()
    await sale.click()
    await expect(screen(page).getByRole('listitem').first()).toContainText('已签约')
    await expect(screen(page).getByRole('list')).not.toContainText('单价')
  })

  await test.step('what the contract has gained comes to the sale', async () => {
    const certificate = { url: '/static/logo.svg', name: '检疫证.png' }
    // The contract changes after the sale was written. The sale's form takes over the container
    // number by itself but merely offers the certificate, which needs a tap.
    contract.cntrNo = 'MSCU1234567'
    contract.papers = [
      { futuresPurchaseOrderAttachmentType: 5, futuresPurchaseOrderStage: 70, attachmentInfo: [certificate] },
    ]
    await button(page, /补充修改/).click()
    await expect(field(page, '柜号').getByRole('textbox')).toHaveValue('MSCU1234567')
    // Nobody has typed anything yet.
    await expect.poll(() => asksBeforeReload(page)).toBe(false)
    await button(page, '采购单另有检疫证，采用').click()
    await expect(button(page, '检疫证（1）')).toBeVisible()
    const recover = await refuseCall(page, futuresSale.save)
    await button(page, '保存').click()
    await expect(page.getByText('服务繁忙')).toBeVisible()
    await expect(button(page, '保存')).toBeEnabled()
    // A refused save must leave the form as it was, ready to be sent once more.
    await expect(field(page, '柜号').getByRole('textbox')).toHaveValue('MSCU1234567')
    recover()
    await button(page, '保存').click()
    await expect(screen(page).locator('.cell', { hasText: '柜号' })).toContainText('MSCU1234567')
    // The refused attempt and the repeated one together leave a single sale with this number, and
    // the weight below shows that supplementing takes no goods a second time.
    expect(tradesOf(books, 'futuresSale').filter(({ cntrNo }) => cntrNo === 'MSCU1234567')).toHaveLength(1)
    expect(left()).toBe(before - 1000)
  })

  await test.step('its collection knows it', async () => {
    await button(page, '结算').click()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expectRoute(page, '/pages/information/financial/collection/add')
    await expect(screen(page)).toContainText(tradesOf(books, 'futuresSale').at(-1)!.orderNo)
  })
})

test('a seller writes futures sales and takes their goods back, but forces none', async ({
  openPhone,
  sandbox,
}) => {
  const books = booksIn(sandbox)
  // Takes the latest sale whose goods are still travelling and the latest whose goods have
  // arrived, since different buttons are offered for the two.
  const [onTheWay, stored] = [true, false].map(isAbroad =>
    tradesOf(books, 'futuresSale').findLast(sale => isOnTheWay(books, sale) === isAbroad)!,
  )
  // This journey doesn't ask for the page fixture, so the user set above signs in nowhere and the
  // seller's phone is the only one.
  const page = await openPhone(LIN)
  await openPage(page, LIST)
  await expect(button(page, '新增期货订单')).toBeVisible()
  await rows(page).filter({ hasText: onTheWay!.orderNo }).click()
  await expect(button(page, /补充修改/)).toBeVisible()
  await expect(button(page, /强制/)).toHaveCount(0)
  await page.goBack()

  await rows(page).filter({ hasText: stored!.orderNo }).click()
  await expect(button(page, /退货/)).toBeVisible()
  await expect(button(page, /更多/)).toHaveCount(0)
  // The draws of a line tell which contract its goods came from. The check below expects the full
  // weight back in the first of them, so it suits a line with a single draw.
  const { goodsId, weight, draws } = stored!.lines[0]!
  // Has to be read before the return is posted, as posting changes the books.
  const before = leftOf(books, draws[0]!.purchaseId, goodsId)
  await button(page, /退货/).click()
  await button(page, '过账').click()
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await answer(page, '改为今天')
  await expectRoute(page, '/pages/information/sale/returnPurchase/index')
  expect(leftOf(books, draws[0]!.purchaseId, goodsId)).toBe(before + weight!)
})
