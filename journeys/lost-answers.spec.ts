/** What a lost answer, an ended app and a colleague do to a form. */
import type { Page } from '@playwright/test'
import { tradesOf } from '../sandbox/erp/books.ts'
import { balanceOf } from '../sandbox/erp/money.ts'
import { isOnTheWay } from '../sandbox/erp/stages.ts'
import * as offerSheet from '../src/api/erp/offerSheet.ts'
import { collection } from '../src/api/erp/settlement.ts'
import { formatMoney } from '../src/utils/numbers.ts'
import {
  answer,
  booksIn,
  button,
  expect,
  field,
  findDocument,
  input,
  openPage,
  rows,
  screen,
  sheet,
  SHEN,
  test,
  type Sandbox,
} from './fixtures.ts'

test.use({ user: SHEN })
const BUSINESS = '/pages/information'

/** The gateway saves, and the phone ends the app before the answer comes. The next start goes on with the form. */
async function endWhileSaving(page: Page, path: string, save: string) {
  // The draft is written after a pause.
  await page.waitForTimeout(900)
  let hasArrived = false
  await page.route(`**${path}`, async route => void (await route.fetch(), (hasArrived = true)), { times: 1 })
  await button(page, save).click()
  await expect.poll(() => hasArrived).toBe(true)
  page.on('dialog', dialog => dialog.accept())
  await page.reload()
  await page.locator('.modal').getByRole('button', { name: '继续' }).click()
}

async function addToSheet(page: Page, sandbox: Sandbox) {
  const { goods, offerSheet: offered } = booksIn(sandbox)
  const [mine, theirs] = goods.filter(({ id }) => !offered.rows.some(row => row.goodsId === id))
  await openPage(page, `${BUSINESS}/offer/report/modify`)
  await button(page, /从商品库中添加/).click()
  await screen(page).getByRole('searchbox').fill(mine!.goodsName)
  await expect(rows(page).first()).toContainText(mine!.goodsName)
  await page.waitForTimeout(1000)
  await rows(page).first().click()
  await button(page, /^确认/).click()
  const fields = screen(page).getByRole('textbox')
  await expect(fields.last()).toBeVisible()
  const count = await fields.count()
  await fields.nth(count - 2).fill('50')
  await fields.nth(count - 1).fill('1000')
  const countMine = () => offered.rows.filter(({ goodsId }) => goodsId === mine!.id).length
  return { offered, theirs: theirs!, countMine }
}

test('a collection is not posted twice unasked', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const sale = findDocument(books, 'sale', 20)
  const cash = () => balanceOf(books, books.accounts[0]!.id)
  const before = cash()
  async function settle() {
    await openPage(page, `${BUSINESS}/sale/invoice/index`)
    await rows(page).filter({ hasText: sale.orderNo }).click()
    await button(page, '结算').click()
    await answer(page)
  }
  await settle()
  await expect(field(page, '付款方名称')).toContainText(sale.partnerName)
  await input(page, '收款金额(￥)').fill('10000')
  await field(page, '收款账户').click()
  await input(page, '现金(￥)').click()
  await button(page, '确认').click()
  await endWhileSaving(page, collection.save.declaration.path, '过账')
  await expect(page.getByText('已恢复上次填写的内容')).toBeVisible()
  await button(page, '过账').click()
  await expect(sheet(page)).toContainText('可能已经保存')
  await answer(page, '取消')
  await page.goBack()
  await expect(sheet(page)).toContainText('离开后请查看是否已经保存')
  expect(cash()).toBe(before + 10_000)

  // He has seen it in the list, and collects the rest.
  await answer(page, '离开')
  await settle()
  await answer(page, '重新填写')
  await expect(input(page, '收款金额(￥)')).toHaveValue(formatMoney(sale.amountDue - 10_000))
})

test('an added row is saved once', async ({ page, sandbox }) => {
  const { countMine } = await addToSheet(page, sandbox)
  await endWhileSaving(page, offerSheet.save.declaration.path, '确认修改')
  await expect(page.getByText('上次提交的内容已经保存')).toBeVisible()
  await button(page, '确认修改').click()
  await expect(page.getByText('修改成功')).toBeVisible()
  expect(countMine()).toBe(1)
})

test('a colleague’s new row is not taken for mine', async ({ page, sandbox }) => {
  const { offered, theirs, countMine } = await addToSheet(page, sandbox)
  offered.rows = [...offered.rows, { ...offered.rows[0]!, id: 'theirs', goodsId: theirs.id }]
  offered.version += 1
  await page.route(`**${offerSheet.save.declaration.path}`, route => route.abort(), { times: 1 })
  await button(page, '确认修改').click()
  await sheet(page).getByRole('button', { name: '再次提交' }).click()
  await expect.poll(countMine).toBe(1)
})

test('a stage can be changed after a colleague has saved the contract', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const contract = tradesOf(books, 'futuresPurchase').find(
    trade => isOnTheWay(books, trade) && trade.contract!.stages.length === 1,
  )!
  await openPage(page, `${BUSINESS}/stock/fetures/stateChange?id=${contract.id}`)
  await screen(page).getByRole('radio').nth(1).click()
  await button(page, '确定').click()
  contract.version += 1
  await button(page, '确认').click()
  await sheet(page).getByRole('button', { name: '再次提交' }).click()
  await expect.poll(() => contract.contract!.stages.length).toBe(2)
})
