import type { Locator, Page } from '@playwright/test'
import { tradesOf, type Trade } from '../sandbox/erp/books.ts'
import { balanceOf, debtOf, openAmountOf, statusOf } from '../sandbox/erp/money.ts'
import { formatMoney } from '../src/utils/numbers.ts'
import { collection, payment } from '../src/api/erp/settlement.ts'
import {
  answer,
  booksIn,
  button,
  callGatewayAs,
  cell,
  expect,
  expectRoute,
  field,
  findDocument,
  input,
  openPage,
  openTab,
  refuseCall,
  rows,
  screen,
  sheet,
  SHEN,
  test,
  watchCall,
} from './fixtures.ts'

test.use({ user: SHEN })

const BUSINESS = '/pages/information'

/** The account that is touched first takes all of it. */
async function payAllFrom(page: Page, row: string, account: string) {
  await field(page, row).click()
  await input(page, `${account}(￥)`).click()
  await button(page, '确认').click()
  await expect(field(page, row)).toContainText(account)
}

test('a sale is settled in two parts over two accounts, and one part is reversed', async ({
  page,
  sandbox,
}) => {
  const books = booksIn(sandbox)
  const sale = findDocument(books, 'sale', 20)
  const [cash = 0, wechat = 0] = books.accounts.map(({ id }) => balanceOf(books, id))
  const balances = () => books.accounts.slice(0, 2).map(({ id }) => balanceOf(books, id))
  const debt = debtOf(books, sale.partnerId)
  async function settle() {
    await rows(page).filter({ hasText: sale.orderNo }).click()
    await button(page, '结算').click()
    await answer(page)
    await expect(field(page, '付款方名称')).toContainText(sale.partnerName)
  }
  await openPage(page, `${BUSINESS}/sale/invoice/index`)

  await test.step('the first part: in cash and by phone, with a little let off', async () => {
    await settle()
    await input(page, '收款金额(￥)').fill('10000')
    await button(page, '过账').click()
    await expect(page.getByText('请添加收款账户')).toBeVisible()
    await field(page, '收款账户').click()
    await input(page, '现金(￥)').click()
    await expect(input(page, '现金(￥)')).toHaveValue('10000')
    await input(page, '现金(￥)').fill('10050')
    await input(page, '微信(￥)').pressSequentially('-50')
    await button(page, '确认').click()
    await expect(page.getByText('金额不能小于0')).toBeVisible()
    await input(page, '微信(￥)').fill('')
    await input(page, '微信(￥)').pressSequentially('1,500')
    await expect(input(page, '微信(￥)')).toHaveValue('1,500')
    await input(page, '微信(￥)').fill('')
    await input(page, '现金(￥)').fill('6000.1')
    await input(page, '付款优惠(￥)').fill('20')
    await input(page, '微信(￥)').click()
    await expect(input(page, '微信(￥)')).toHaveValue('3979.9')
    await button(page, '确认').click()
    await expect(field(page, '收款账户')).toContainText('现金,微信,优惠')
    await button(page, '过账').dblclick()
    await expectRoute(page, `${BUSINESS}/sale/invoice/index`)
    expect(openAmountOf(books, sale)).toBe(sale.amountDue - 10_000)
    expect(balances()).toEqual([cash + 6000.1, wechat + 3979.9])
  })
  const first = books.settlements.at(-1)!

  await test.step('the rest: no more than is open', async () => {
    await settle()
    await input(page, '收款金额(￥)').fill('99999999')
    await payAllFrom(page, '收款账户', '农业银行基本户')
    await expect(input(page, '收款总金额(￥)')).toHaveValue(formatMoney(sale.amountDue - 10_000))
    await button(page, '过账').click()
    await expect(rows(page).filter({ hasText: sale.orderNo })).toContainText('已结算')
  })

  await test.step('the first part opens again with what was let off', async () => {
    await openPage(page, `${BUSINESS}/financial/collection/add?id=${first.id}`)
    await field(page, '收款账户').click()
    await expect(input(page, '付款优惠(￥)')).toHaveValue('20.00')
    await page.goBack()
    await expect(field(page, '收款账户')).toContainText('现金,微信,优惠')
    await page.goBack()
  })

  await test.step('the first part was a mistake', async () => {
    await openPage(page, `${BUSINESS}/financial/collection/list`)
    const card = rows(page).filter({ hasText: first.orderNo })
    await card.click()
    await expect(cell(page, '现货销售单').last()).toContainText(sale.orderNo)
    await button(page, /^收款明细/).click()
    await expect(cell(page, '微信')).toContainText('￥3,979.90')
    await button(page, /红冲/).click()
    await answer(page)
    await expect(card).toContainText('已红冲')
    expect([statusOf(books, sale), openAmountOf(books, sale), balances()]).toEqual([
      20,
      10_000,
      [cash, wechat],
    ])
    expect(debtOf(books, sale.partnerId)).toBe(debt - sale.amountDue + 10_000)
  })
})

test('several documents of a supplier are paid at once, by way of a draft', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const open = tradesOf(books, 'futuresPurchase').filter(trade => openAmountOf(books, trade))
  const [one, other] = open
    .map(({ partnerId }) => open.filter(trade => trade.partnerId === partnerId))
    .find(same => same.length > 1) as [Trade, Trade]
  const mark = ({ orderNo }: Trade) => screen(page).getByRole('checkbox', { name: orderNo })
  async function openPicker() {
    await field(page, '选择结算单据').click()
    await screen(page).getByRole('tab', { name: '期货进货单' }).click()
  }
  await openTab(page, '经营')
  await button(page, '财务').click()
  await screen(page).getByText('付款单', { exact: true }).click()
  await expectRoute(page, `${BUSINESS}/financial/payment/list`)
  await button(page, '新增付款单').click()

  await test.step('what was chosen before a search stays ticked, and a chooser inside the picker is its own', async () => {
    await field(page, '收款方名称').click()
    await screen(page).getByRole('tab', { name: '供应商' }).click()
    await screen(page).getByRole('radio', { name: one.partnerName }).click()
    await button(page, '确认').click()
    await openPicker()
    await mark(one).click()
    await button(page, /全部店仓/).click()
    await screen(page).getByRole('radio', { name: '默认店仓' }).click()
    await button(page, '确认').click()
    await expect(screen(page).getByText('暂无数据')).toBeVisible()
    await button(page, /筛选/).click()
    await button(page, '重置').click()
    await expect(mark(one)).toBeChecked()
    await button(page, '确认').click()
    await openPicker()
    await expect(mark(one)).toBeDisabled()
    await mark(other).click()
    await button(page, '确认').click()
    await expect(field(page, '选择结算单据')).toContainText('共2张')
  })

  await test.step('a chooser that is confirmed empty changes nothing', async () => {
    await field(page, '收款方名称').click()
    await screen(page).getByRole('tab', { name: '客户' }).click()
    await button(page, '确认').click()
    await expect(rows(page)).toHaveCount(2)
  })

  await test.step('a refused post can still be kept as a draft, once', async () => {
    await payAllFrom(page, '付款账户', '招商银行一般户')
    const recover = await refuseCall(page, payment.save)
    await button(page, '过账').click()
    await expect(page.getByText('服务繁忙')).toBeVisible()
    // It reads the debts again.
    await expect(button(page, '过账')).toBeEnabled()
    recover()
    const count = books.settlements.length
    await page.goBack()
    await answer(page)
    await expect(page.getByText('提交成功')).toBeVisible()
    await expect(rows(page).first()).toContainText('草稿')
    expect(books.settlements).toHaveLength(count + 1)
  })

  await test.step('the draft is posted', async () => {
    await rows(page).first().click()
    await button(page, /修改/).click()
    await expect(field(page, '付款账户')).toContainText('招商银行一般户')
    await button(page, '过账').click()
    await expect(screen(page).locator('[aria-current]')).toHaveText('过账')
    expect([statusOf(books, one), statusOf(books, other)]).toEqual([30, 30])
  })
})

test('what a colleague collects meanwhile is not collected twice', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const sale = findDocument(books, 'sale', 20)
  const open = () => formatMoney(openAmountOf(books, sale))
  const cash = books.accounts[0]!
  const collectAs = callGatewayAs(sandbox, '20001')
  const collect = (amount: number) =>
    collectAs(collection.save.declaration.path, {
      infundDate: sale.orderDate,
      payerId: sale.partnerId,
      infundOrderDtos: [{ orderId: sale.id, orderActualInfundAmount: amount }],
      actualInfundAmount: amount,
      accountDtos: [{ accountId: cash.id, amount }],
      businessUserId: '20001',
      financeInfundOrderStatus: 20,
    })
  const account = field(page, '收款账户')
  const total = input(page, '收款总金额(￥)')
  page.on('dialog', dialog => dialog.accept())
  /** A phone short of memory ends the app, once the draft is written. */
  async function restart() {
    await page.waitForTimeout(900)
    await page.reload()
    await answer(page, '继续')
    await expect(total).toBeVisible()
  }
  await openPage(page, `${BUSINESS}/sale/invoice/view?id=${sale.id}`)
  await button(page, '结算').click()
  await answer(page)
  await payAllFrom(page, '收款账户', '现金')

  await restart()
  await expect(account).toContainText('现金')

  await collect(10_000.5)
  await restart()
  await expect(total).toHaveValue(open())
  await expect(account).toContainText('请选择')
  await button(page, '过账').click()
  await expect(page.getByText('请添加收款账户')).toBeVisible()

  await payAllFrom(page, '收款账户', '现金')
  await collect(99.25)
  await button(page, '过账').click()
  await expect(sheet(page)).toContainText('内容已有变化')
  await answer(page, '先看一看')
  await expect(field(page, '应收(￥)')).toContainText(open())
  await expect(total).toHaveValue(open())

  // The customer has 5,000 with him.
  await total.fill('5000')
  await payAllFrom(page, '收款账户', '现金')
  await expect(input(page, '收款金额(￥)')).toHaveValue('5,000.00')
  const before = [balanceOf(books, cash.id), openAmountOf(books, sale)] as const
  await button(page, '过账').click()
  await expect.poll(() => balanceOf(books, cash.id)).toBe(before[0] + 5000)
  expect(openAmountOf(books, sale)).toBe(Number((before[1] - 5000).toFixed(2)))
})

test('a total that is corrected pays the documents anew, and what lies beyond them is asked about once', async ({
  page,
  sandbox,
}) => {
  const books = booksIn(sandbox)
  const open = tradesOf(books, 'sale').filter(trade => openAmountOf(books, trade))
  const [one, other] = open
    .map(({ partnerId }) => open.filter(trade => trade.partnerId === partnerId))
    .find(same => same.length > 2) as [Trade, Trade]
  const [due, rest] = [openAmountOf(books, one), openAmountOf(books, other)]
  const total = input(page, '收款总金额(￥)')
  const amounts = input(page, '收款金额(￥)')
  const type = async (figure: number) => {
    await total.fill(String(figure))
    await total.blur()
  }
  await openPage(page, `${BUSINESS}/financial/collection/add?customerId=${one.partnerId}`)
  await field(page, '选择结算单据').click()
  for (const sale of [one, other]) {
    await expect(rows(page).filter({ hasText: sale.orderNo })).toContainText(
      `待结算￥${formatMoney(openAmountOf(books, sale))}`,
    )
    await screen(page).getByRole('checkbox', { name: sale.orderNo }).click()
  }
  await button(page, '确认').click()

  await type(15)
  await expect(amounts.first()).toHaveValue('15.00')
  await type(due + 100)
  await expect(amounts.first()).toHaveValue(formatMoney(due))
  await expect(amounts.last()).toHaveValue('100.00')
  await type(due + rest + 100)
  await payAllFrom(page, '收款账户', '现金')
  await button(page, '过账').click()
  await expect(sheet(page)).toContainText('多出￥100.00')
  await answer(page)
  await expect.poll(() => [one, other].map(sale => openAmountOf(books, sale))).toEqual([0, 0])

  await openPage(page, `${BUSINESS}/financial/collection/add?id=${books.settlements.at(-1)!.id}`)
  await screen(page).getByPlaceholder('请输入备注信息').fill('多付的下次抵扣')
  await button(page, '过账').click()
  await expect.poll(() => books.settlements.at(-1)!.memo).toBe('多付的下次抵扣')
})

test('every other kind of document is settled from its page', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const kinds = [
    ['purchase', 'stock/invoice', '现货进货单', '付款', true],
    ['futuresPurchase', 'stock/fetures', '期货进货单', '付款', false],
    ['purchaseReturn', 'stock/returnPurchase', '进货退货单', '收款', false],
    ['futuresSale', 'sale/fetures', '期货销售单', '收款', true],
    ['salesReturn', 'sale/returnPurchase', '销售退货单', '付款', true],
  ] as const
  for (const [category, folder, name, word, asks] of kinds)
    await test.step(name, async () => {
      const trade = tradesOf(books, category).findLast(other => statusOf(books, other) === 20)!
      await openPage(page, `${BUSINESS}/${folder}/view?id=${trade.id}`)
      await button(page, '结算').click()
      if (asks) await answer(page)
      await expect(rows(page).getByRole('heading', { name })).toBeVisible()
      await payAllFrom(page, `${word}账户`, '农业银行基本户')
      await button(page, '过账').click()
      await expect(field(page, `${word}账户`)).toHaveCount(0)
      expect(statusOf(books, trade)).toBe(30)
    })
})

test('an advance proposes the debt, and keeps what was due when it is changed', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const customer = books.customers.find(({ id }) => debtOf(books, id) > 5000)!
  const debt = debtOf(books, customer.id)
  await openPage(page, `${BUSINESS}/financial/collection/add?customerId=${customer.id}`)
  // A thumb lands before the 0 that stands there.
  await input(page, '收款总金额(￥)').tap()
  await page.keyboard.type('500')
  await expect(input(page, '收款总金额(￥)')).toHaveValue('500')
  await field(page, '是否按单据结算').getByRole('switch').click()
  await expect(input(page, '收款总金额(￥)')).toHaveValue(formatMoney(debt))

  await test.step('a comma makes no other amount, here or on an account', async () => {
    const typeComma = async (label: string, next: Locator) => {
      await input(page, label).click()
      await input(page, label).clear()
      await input(page, label).pressSequentially('52，5')
      await next.click()
      await expect(page.getByText('请输入正确的数字')).toBeVisible()
      await expect(input(page, label)).toHaveValue('52,5')
    }
    await typeComma('收款总金额(￥)', field(page, '收款账户'))
    await input(page, '收款总金额(￥)').fill('5000')
    await field(page, '收款账户').click()
    await typeComma('支付宝(￥)', button(page, '确认'))
    await page.goBack()
    await expectRoute(page, `${BUSINESS}/financial/collection/add`)
  })

  await test.step('no more than is owed, without a question', async () => {
    await input(page, '收款总金额(￥)').fill(`${debt + 1}`)
    await payAllFrom(page, '收款账户', '支付宝')
    await button(page, '过账').click()
    await expect(sheet(page)).toContainText('收款多于应收')
    await answer(page, '取消')
    await input(page, '收款总金额(￥)').fill('5000')
  })

  await payAllFrom(page, '收款账户', '支付宝')
  await button(page, '过账').click()
  await expect.poll(() => debtOf(books, customer.id)).toBe(debt - 5000)

  await openPage(page, `${BUSINESS}/financial/collection/list`)
  await button(page, '筛选').click()
  await button(page, '非按单结算').click()
  await screen(page).getByText('付款主体').click()
  await screen(page).getByRole('checkbox', { name: customer.customerName }).click()
  await button(page, '确认').click()
  await button(page, '确定').click()
  await expect(screen(page).getByText('收款合计')).toContainText('￥5,000.00')

  await test.step('confirmed on the other tab with nobody ticked, the filter is empty', async () => {
    const queries = watchCall(page, collection.list)
    await button(page, '筛选').click()
    await screen(page).getByText('付款主体').click()
    await expect(screen(page).getByRole('checkbox', { name: customer.customerName })).toBeChecked()
    await screen(page).getByRole('tab', { name: '供应商' }).click()
    await expect(screen(page).getByRole('tab', { selected: true })).toHaveText('供应商')
    await button(page, '确认').click()
    // Without a "确定": the list beneath the panel must not keep a choice that the panel no longer shows.
    await expect.poll(() => queries.at(-1)?.postDataJSON().payerIds).toEqual([])
  })

  const recover = await refuseCall(page, collection.load)
  await openPage(page, `${BUSINESS}/financial/collection/add?id=${books.settlements.at(-1)!.id}`)
  await expect(page.getByText('获取信息失败')).toBeVisible()
  await expect(button(page, '过账')).toHaveCount(0)
  recover()
  await button(page, '重试').click()
  await expect(field(page, '应收(￥)')).toContainText(debt.toLocaleString('en'))
  const saves = watchCall(page, collection.save)
  await button(page, '过账').click()
  await expect
    .poll(() => saves[0]?.postDataJSON())
    .toMatchObject({ infundAmount: expect.any(Number), infundOriginAmount: debt })
})
