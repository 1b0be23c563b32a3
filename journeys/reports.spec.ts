import type { Locator, Page } from '@playwright/test'
import * as financeReport from '../src/api/erp/financeReport.ts'
import * as salesReport from '../src/api/erp/salesReport.ts'
import {
  booksIn,
  button,
  expect,
  expectRoute,
  field,
  openPage,
  openTab,
  refuseCall,
  rows,
  screen,
  searchBox,
  sheet,
  SHEN,
  tab,
  test,
  turnWheelTo,
  watchCall,
} from './fixtures.ts'

test.use({ user: SHEN })

const filter = (page: Page, text: string) => button(page, text).filter({ visible: true })
const lines = (page: Page) => screen(page).locator('tbody tr').filter({ visible: true })
const totals = (page: Page) => screen(page).getByRole('group', { name: '合计' }).filter({ visible: true })
const figure = (page: Page, name: string) => screen(page).getByRole('figure', { name })
const toNumber = (text: string) => Number(text.replace(/[^\d.-]/g, ''))

/** The figures of a column, counted from 1, rise from row to row. */
async function expectRising(page: Page, column: number) {
  await expect(async () => {
    const figures = (await lines(page).locator(`td:nth-child(${column})`).allTextContents()).map(toNumber)
    expect(figures.length).toBeGreaterThan(2)
    expect(figures).toEqual(figures.toSorted((one, other) => one - other))
  }).toPass()
}

/** Ticks rows on the chooser that is opening, and confirms. */
async function choose(page: Page, ...names: string[]) {
  await expect(screen(page)).toHaveAttribute('data-route', /archives/)
  for (const name of names) await rows(page).getByLabel(name).click()
  await button(page, /确[定认]/).click()
}

/** A tab of an analysis; the one before has slid away. */
async function turnTo(page: Page, name: string) {
  await tab(page, name).click()
  await expect(screen(page).getByRole('tabpanel')).toHaveCount(1)
}

async function goBack(page: Page, to: string) {
  await page.goBack()
  await expectRoute(page, `/pages/information/${to}`)
}

test("the owner follows the day's sales from the home into the reports", async ({ page, sandbox }) => {
  await openTab(page, '经营')
  await expect(screen(page).locator('.amount')).toHaveText(/\d,\d{3}\.\d\d/)
  const today = (await screen(page).locator('.amount').textContent())!.trim()
  await button(page, '报表').click()

  await test.step('the daily report begins with them', async () => {
    await button(page, /销售日报/).click()
    await expect(lines(page).first()).toContainText(today)
    await expect(screen(page).locator('canvas')).toBeVisible()
    await lines(page).nth(100).scrollIntoViewIfNeeded()
    await expect(button(page, /毛利 ?⇅/)).toBeInViewport()
  })

  await test.step('a slow answer for years does not replace the months', async () => {
    const path = `**${salesReport.dailyRows.declaration.path}`
    const held = new Promise<() => Promise<void>>(resolve =>
      page.route(path, route => resolve(() => route.fallback()), { times: 1 }),
    )
    await tab(page, '年').click()
    const release = await held
    await expect(screen(page).getByText('正在加载')).toBeVisible()
    await tab(page, '月').click()
    await expect(lines(page).first().getByRole('button')).toHaveText(/^\s*\d{4}-\d\d\s*$/)
    await Promise.all([
      page.waitForEvent('requestfinished', request => request.postDataJSON()?.dayType === 4),
      release(),
    ])
    await lines(page).first().getByRole('button').click()
    await expect(lines(page).nth(1)).toContainText(today)
    await goBack(page, 'report/index')
  })

  await test.step('the analysis comes to the same, and keeps to a warehouse', async () => {
    await button(page, /销售分析/).click()
    await turnTo(page, '客户')
    await filter(page, '全部时间').click()
    await turnWheelTo(page, '本季')
    await filter(page, '本季').click()
    await turnWheelTo(page, '本日')
    await expect(totals(page)).toContainText(today)

    await turnTo(page, '商品')
    await filter(page, '按大类统计').click()
    await turnWheelTo(page, '按商品统计')
    await button(page, /实际销售金额/).dblclick()
    await expectRising(page, 5)
    await expect(lines(page).first().getByRole('cell').first()).toBeInViewport({ ratio: 0.9 })
    const rightEdges = (cells: Locator) =>
      cells.evaluateAll(all => all.slice(-3).map(cell => cell.getBoundingClientRect().right))
    const heads = screen(page).locator('thead th').filter({ visible: true })
    expect(await rightEdges(totals(page).locator('td'))).toEqual(await rightEdges(heads))

    const all = (await totals(page).textContent())!
    const { storageName } = booksIn(sandbox).storages[1]!
    await filter(page, '全部店仓').click()
    await choose(page, storageName)
    await expect(filter(page, storageName)).toBeVisible()
    await expect(totals(page)).not.toHaveText(all)
    await filter(page, storageName).click()
    await choose(page, '全部店仓')
    await expect(totals(page)).toHaveText(all)
    await goBack(page, 'report/index')
  })

  await test.step('a refused reconciliation shows no rows of another period', async () => {
    await button(page, /客户对账/).click()
    await expect(lines(page)).toHaveCount(booksIn(sandbox).customers.length)
    const recover = await refuseCall(page, salesReport.reconciliation)
    await filter(page, '本月').click()
    await turnWheelTo(page, '本年')
    await expect(lines(page)).toHaveCount(0)
    await expect(figure(page, '期末应收')).toContainText('-')
    recover()
    await button(page, '加载失败，点击重试').click()
    await screen(page).getByRole('searchbox').fill('望潮')
    await page.keyboard.press('Enter')
    await expect(lines(page)).toHaveText([/望潮/])
  })

  await test.step('suppliers are sorted by what was bought, not by how it is spelt', async () => {
    await openPage(page, '/pages/information/report/buyAnalyse')
    await turnTo(page, '供应商')
    await button(page, /实际采购金额/).dblclick()
    await expectRising(page, 3)
  })

  await test.step('on a narrow phone no figure runs into the next', async () => {
    await page.setViewportSize({ width: 320, height: 640 })
    const overflowing = await lines(page)
      .getByRole('cell')
      .evaluateAll(cells =>
        cells.filter(cell => cell.scrollWidth > cell.clientWidth).map(cell => cell.textContent),
      )
    expect(overflowing).toEqual([])
  })
})

test('the owner looks into the statements, down to their documents', async ({ page, sandbox }) => {
  const { accounts, customers, suppliers } = booksIn(sandbox)

  await test.step('an expense leads to the documents that make it up', async () => {
    await openPage(page, '/pages/information/statement/businessCircumstance')
    await tab(page, /支出/).click()
    const entry = button(page, /销售退款/)
    const amount = (await entry.locator('b').textContent())!.replace('¥', '')
    const count = toNumber((await entry.locator('small').textContent())!)
    await entry.click()
    await expect(rows(page)).toHaveCount(count)
    await expect(totals(page)).toContainText(amount)
    await goBack(page, 'statement/businessCircumstance')
  })

  await test.step('a range of days can be chosen, and cleared again', async () => {
    const profit = figure(page, '利润合计')
    const ofAllTime = (await profit.textContent())!
    await filter(page, '全部时间').click()
    await sheet(page).locator('.van-calendar__day').first().click()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(profit).not.toHaveText(ofAllTime)
    await button(page, '清除').click()
    await expect(profit).toHaveText(ofAllTime)
  })

  await test.step('an account shows the documents of one day at a time', async () => {
    await openPage(page, '/pages/information/statement/accountBalanceStatement')
    await expect(figure(page, '账户余额合计')).toContainText('******')
    await button(page, '显示金额').click()
    await expect(figure(page, '账户余额合计')).toContainText(/\d,\d{3}/)
    await button(page, /银行/).first().click()
    for (const day of [0, 1]) await rows(page).nth(day).getByRole('button').click()
    await expect(rows(page).nth(1)).toContainText('编号')
    await expect(rows(page).nth(0)).not.toContainText('编号')
  })

  await test.step('the flows keep to the accounts and the partners that are chosen', async () => {
    const requests = watchCall(page, financeReport.cashFlow)
    const chosen = accounts.slice(-3)
    await openPage(page, '/pages/information/statement/accountBalance')
    await filter(page, '全部账户').click()
    await choose(page, ...chosen.map(({ accountName }) => accountName))
    await expect(button(page, /、.*等/)).toBeVisible()

    await field(page, '登记主体').click()
    await choose(page, customers.at(-1)!.customerName)
    await field(page, '登记主体').click()
    await tab(page, '供应商').click()
    await choose(page, suppliers[0]!.supplierName)
    await expect(field(page, '登记主体')).toHaveText(`登记主体${suppliers[0]!.supplierName}`)
    await tab(page, /支出/).click()
    await expect(lines(page).first()).toContainText('付款单')
    const asked = requests.at(-1)!.postDataJSON()
    expect(asked).toMatchObject({ financeType: 2, userType: 2, userIds: [suppliers[0]!.id] })
    expect(asked.accountIds.toSorted()).toEqual(chosen.map(({ id }) => id))
  })

  await test.step('a figure leads to its document, on to the money and back, and a number can be copied', async () => {
    const number = await lines(page).first().getByRole('link').innerText()
    await lines(page).first().click()
    await expectRoute(page, '/pages/information/financial/payment/list')
    await expect(searchBox(page)).toHaveValue(number)
    await rows(page).click()
    await screen(page)
      .getByRole('link', { name: /^[JXQ]/ })
      .first()
      .click()
    const settlement = screen(page).getByRole('link', { name: number })
    await expect(settlement).toBeVisible()
    await screen(page)
      .getByText('单据编号')
      .locator('..')
      .getByText(/^[JXQ]/)
      .dblclick()
    expect(await page.evaluate('String(getSelection())')).toMatch(/^[JXQ]\w\d+$/)
    await settlement.click()
    await expect(rows(page)).toContainText(number)
    await openPage(page, '/pages/information/report/clientReconciliation')
    const customer = await lines(page).first().getByRole('link').innerText()
    await lines(page).first().click()
    await button(page, '现货销售单').click()
    await expect(rows(page).first()).toContainText(customer)
  })

  await test.step('the stock detail follows its search', async () => {
    await openPage(page, '/pages/information/report/inventoryDetail')
    await screen(page).getByRole('searchbox').fill('眼肉')
    await expect(rows(page).first()).toContainText('眼肉')
    await screen(page).getByRole('searchbox').fill('没有这种肉')
    await expect(screen(page).getByText('暂无数据')).toBeVisible()
  })
})
