/** Documents against a gateway that is slow, refuses, or leaves things out. */
import { tradesOf } from '../sandbox/erp/books.ts'
import { isOnTheWay } from '../sandbox/erp/stages.ts'
import * as account from '../src/api/erp/account.ts'
import * as futures from '../src/api/erp/futures.ts'
import * as futuresPurchase from '../src/api/erp/futuresPurchase.ts'
import * as futuresSale from '../src/api/erp/futuresSale.ts'
import * as reports from '../src/api/erp/offerReport.ts'
import * as offerSheet from '../src/api/erp/offerSheet.ts'
import * as salesOrder from '../src/api/erp/salesOrder.ts'
import { collection } from '../src/api/erp/settlement.ts'
import {
  answerCall,
  booksIn,
  button,
  cell,
  changeResult,
  delayCall,
  expect,
  field,
  findDocument,
  input,
  openPage,
  refuseCall,
  rows,
  screen,
  searchBox,
  SHEN,
  test,
  watchCall,
} from './fixtures.ts'
import { withNullLists, withNullValues } from './tour/nulls.ts'

test.use({ user: SHEN })

const BUSINESS = '/pages/information'

test('what did not come is not shown as nothing, and can be asked for again', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  async function retry(recover: () => void) {
    await expect(screen(page).getByText('加载失败')).toBeVisible()
    recover()
    await button(page, '重试').click()
  }

  await test.step('a total goes with its rows', async () => {
    const total = screen(page).getByText('收款合计')
    const queries = watchCall(page, collection.list)
    const release = await delayCall(page, collection.list)
    await openPage(page, `${BUSINESS}/financial/collection/list`)
    await expect(total).toHaveText('收款合计：-')
    release()
    await expect(total).toContainText(/￥[1-9]/)
    const recover = await refuseCall(page, collection.list)
    await searchBox(page).fill(
      books.settlements.findLast(({ category }) => category === 'collection')!.orderNo,
    )
    await expect(total).toHaveText('收款合计：-')
    await retry(recover)
    await expect(total).toContainText(/￥[1-9]/)
    // "No sort" is null at first, and 0 once the search bar has been used.
    expect(queries.map(query => query.postDataJSON().sortFlag)).toEqual([null, 0, 0])
  })

  await test.step('the collections of a sale', async () => {
    const recover = await refuseCall(page, salesOrder.settlements)
    await openPage(page, `${BUSINESS}/sale/invoice/view?id=${findDocument(books, 'sale', 30).id}`)
    await retry(recover)
    await expect(cell(page, '收款单1')).toContainText('SK')
  })

  await test.step('the accounts of a split', async () => {
    const recover = await refuseCall(page, account.list)
    await openPage(page, `${BUSINESS}/components/PayType/PayType?count=100`)
    await retry(recover)
    await expect(input(page, '现金(￥)')).toBeVisible()
  })

  await test.step('what is on its way', async () => {
    const recover = await refuseCall(page, futuresPurchase.statistics)
    await openPage(page, `${BUSINESS}/stock/fetures/index`)
    await retry(recover)
    await expect(cell(page, '总订单数')).toContainText(/[1-9]/)
  })

  await test.step('a contract without stages is not thrown back to its first', async () => {
    const contract = tradesOf(books, 'futuresPurchase').find(
      trade => isOnTheWay(books, trade) && trade.contract!.stages.length > 1,
    )!
    const recover = await answerCall(page, futures.stages, [])
    await openPage(page, `${BUSINESS}/stock/fetures/stateChange?id=${contract.id}`)
    await retry(recover)
    await expect(button(page, '确认')).toBeVisible()
    await expect(screen(page).getByRole('radio', { name: '已签约' })).not.toBeChecked()
  })

  await test.step('the sheet shows no rows of another search', async () => {
    await openPage(page, `${BUSINESS}/offer/index`)
    await expect(screen(page).getByRole('cell').first()).toBeVisible()
    const release = await delayCall(page, offerSheet.load)
    await screen(page).getByPlaceholder('请输入商品名称').fill('牛')
    await expect(screen(page).getByRole('cell')).toHaveCount(0)
    release()
    await expect(screen(page).getByRole('cell').first()).toContainText('牛')
  })
})

test('documents and reports with gaps can still be worked with', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)

  await test.step('goods go back from a sale that names no lines', async () => {
    const sale = tradesOf(books, 'futuresSale').findLast(trade => !isOnTheWay(books, trade))!
    await changeResult(page, futuresSale.load, withNullLists)
    await openPage(page, `${BUSINESS}/sale/fetures/view?id=${sale.id}`)
    await button(page, /退货/).click()
    await expect(field(page, '客户名称')).toContainText(sale.partnerName)
  })

  await test.step('a report without lines or names stays among the approvals', async () => {
    await changeResult(page, reports.listToDecide, result => withNullValues(withNullLists(result)))
    await openPage(page, `${BUSINESS}/offer/report/index`)
    await rows(page).first().click()
    await expect(cell(page, '提报总金额')).toContainText('￥')
  })

  await test.step('a company without a sheet has an empty one, and can begin it', async () => {
    await answerCall(page, offerSheet.load, null)
    await openPage(page, `${BUSINESS}/offer/index`)
    await expect(screen(page).getByText('暂无数据')).toBeVisible()
    await button(page, /修改/).click()
    await expect(button(page, '从商品库中添加商品/组合')).toBeVisible()
  })
})
