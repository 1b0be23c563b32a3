import type { Page } from '@playwright/test'
import { tradesOf, type Books } from '../sandbox/erp/books.ts'
import { describeProduct, storageNameOf } from '../sandbox/erp/descriptions.ts'
import { showMoney, showWeight } from '../sandbox/erp/figures.ts'
import * as adjustment from '../src/api/erp/adjustment.ts'
import * as inventory from '../src/api/erp/inventory.ts'
import {
  answer,
  booksIn,
  button,
  chooseRow,
  delayCall,
  dropCall,
  expect,
  expectRoute,
  expectToast,
  field,
  leftOf,
  openPage,
  openTab,
  refuseCall,
  rows,
  screen,
  sheet,
  SHEN,
  tab,
  test,
  turnWheelTo,
  watchCall,
} from './fixtures.ts'

test.use({ user: SHEN })

const STORE = '/pages/information/store'
const PICKER = '/pages/information/archives/bill/index'
const sortBy = async (page: Page, name: string) => {
  await button(page, /排序/).click()
  await screen(page).getByRole('option', { name }).click()
}

/** The newest spot purchase that still holds plenty of its first goods. */
function findLot(books: Books) {
  const purchase = tradesOf(books, 'purchase').findLast(
    ({ id, lines }) => lines[0] && leftOf(books, id, lines[0].goodsId) > 1000,
  )!
  const { goodsId, unitAmount } = purchase.lines[0]!
  return {
    purchase,
    price: unitAmount!,
    goods: describeProduct(books, goodsId),
    warehouse: storageNameOf(books, purchase.storageId),
    left: () => leftOf(books, purchase.id, goodsId),
  }
}

test('a count finds 12 kg missing', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const { purchase, price, goods, warehouse, left } = findLot(books)
  const before = left()
  const entry = rows(page).filter({ hasText: goods.goodsNo })

  await test.step('the form asks for the warehouse first', async () => {
    await openTab(page, '经营')
    await button(page, /库存$/).click()
    await button(page, '新增库存调整单').click()
    await button(page, /添加单据/).click()
    await expectToast(page, '请选择店仓')
    await field(page, '店仓').click()
    await chooseRow(page, warehouse)
    await button(page, '过账').click()
    await expectToast(page, '请添加单据')
  })

  await test.step('choosers inside the picker answer the picker, and ways back answer nobody', async () => {
    await button(page, /添加单据/).click()
    await button(page, /筛选/).click()
    await screen(page).getByText('业务员', { exact: true }).click()
    await screen(page).getByRole('checkbox', { name: purchase.businessUserName }).click()
    await button(page, '确认').click()
    await button(page, '确定').click()
    await chooseRow(page, purchase.orderNo)
    await expect(entry).toBeVisible()
    await page.goBack()
    await expectRoute(page, PICKER)
    await button(page, '确认').click()
    await expect(entry).toBeVisible()
  })

  await test.step('no entry gets round the stock', async () => {
    await entry.getByRole('textbox').fill('-500')
    await button(page, '确认').click()
    await expectToast(page, '请输入12位整数，3位小数')
    await entry.getByRole('button', { name: '增加' }).click()
    await expect(entry.getByRole('textbox')).toHaveValue('')
    await entry.getByRole('textbox').fill(`${before}.001`)
    await button(page, '确认').click()
    await expectToast(page, '减少数量不能大于剩余数量')
    await entry.getByRole('textbox').fill('１２')
    await button(page, '确认').click()
  })

  await test.step('the form two pages below has the answer, and its purchase is locked in the picker', async () => {
    await expectRoute(page, `${STORE}/revision/form`)
    await expect(rows(page)).toContainText(`调后数量(kg) ${showWeight(before - 12)}`)
    await expect(rows(page)).toContainText(`货值减少(￥) ${showMoney(12 * price)}`)
    await button(page, /添加单据/).click()
    await expect(screen(page).getByRole('radio', { name: purchase.orderNo })).toBeDisabled()
    await screen(page).getByRole('radio', { disabled: false }).first().click()
    await button(page, '确认').click()
    await expect(screen(page).getByPlaceholder('请输入商品名称')).toBeVisible()
    await button(page, '确认').click()
    await expectRoute(page, `${STORE}/revision/form`)
    await expect(rows(page)).toHaveCount(1)
  })

  await test.step('it is posted once, also after a lost connection', async () => {
    const count = tradesOf(books, 'adjustment').length
    const reconnect = await dropCall(page, adjustment.save)
    await button(page, '过账').click()
    await expect(page.getByText('内容可能已经保存')).toBeVisible()
    reconnect()
    await button(page, '过账').click()
    await sheet(page).getByRole('button', { name: '再次提交' }).click()
    await expectRoute(page, `${STORE}/index`)
    expect(tradesOf(books, 'adjustment')).toHaveLength(count + 1)
    expect(left()).toBe(before - 12)
  })

  await test.step('the query shows it, down to the purchase', async () => {
    await button(page, /库存查询/).click()
    await screen(page).getByRole('searchbox').fill(goods.goodsNo)
    await expect(rows(page)).toHaveCount(1)
    await rows(page).click()
    await screen(page).getByPlaceholder('请输入单据编码').fill(purchase.orderNo)
    await expect(rows(page)).toHaveCount(1)
    await expect(rows(page)).toContainText(`剩余库存(kg) ${showWeight(before - 12)}`)
  })

  await test.step('the carton turns up: a delete by force gives the kilograms back', async () => {
    await openPage(page, `${STORE}/revision/index`)
    await expect(rows(page).first()).toContainText(showMoney(-12 * price))
    await rows(page).first().click()
    await expectRoute(page, `${STORE}/revision/view`)
    await expect(rows(page)).toContainText('数量减少(kg) 12')
    await button(page, /强制删除/).click()
    await answer(page)
    await expectRoute(page, `${STORE}/revision/index`)
    await expect(rows(page).first()).not.toContainText(showMoney(-12 * price))
    expect(left()).toBe(before)
  })
})

test('an empty draft is kept, and a posted adjustment is changed by force', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const posted = tradesOf(books, 'adjustment').at(-1)!
  const saves = watchCall(page, adjustment.save)

  await openPage(page, `${STORE}/revision/index`)
  await button(page, '新增库存调整单').click()
  await button(page, '存为草稿').click()
  await expect(rows(page).first()).toContainText('草稿')
  await rows(page).first().click()
  await expect(button(page, /删除/)).toBeVisible()

  await test.step('nothing can be saved before the record is there', async () => {
    const recover = await refuseCall(page, adjustment.load)
    await button(page, /修改/).click()
    await expect(button(page, '重试')).toBeVisible()
    await expect(button(page, '存为草稿')).toHaveCount(0)
    recover()
    await button(page, '重试').click()
    await button(page, '过账').click()
    await expectToast(page, '请添加店仓')
    await expect(field(page, '单据编号').getByRole('textbox')).toHaveValue('')
    await page.goBack()
  })

  await rows(page).filter({ hasText: posted.orderNo }).click()
  await button(page, /强制修改/).click()
  await answer(page)
  await expect(field(page, '单据编号').getByRole('textbox')).toHaveValue(posted.orderNo)
  await expect(rows(page)).toContainText(posted.lines[0]!.weight! < 0 ? '数量减少' : '数量增加')

  await test.step('its purchases stay when the warehouse changes, which the gateway refuses', async () => {
    await field(page, '店仓').click()
    await chooseRow(page, '默认店仓')
    await button(page, '保存').click()
    await expect(page.getByText('不在所选店仓')).toBeVisible()
    await field(page, '店仓').click()
    await chooseRow(page, storageNameOf(books, posted.storageId))
  })

  await screen(page).getByPlaceholder('请输入备注信息').fill('复盘无误')
  await button(page, '保存').click()
  await expectRoute(page, `${STORE}/revision/index`)
  expect(saves.at(-1)!.postDataJSON()).toMatchObject({
    id: posted.id,
    isModify: 1,
    inventoryChangeStatus: 20,
  })
  expect(posted).toMatchObject({ memo: '复盘无误', version: 2 })

  await test.step('a reset of the list takes its search text and its sort back for good', async () => {
    const lists = watchCall(page, adjustment.list)
    const search = screen(page).getByRole('searchbox')
    await search.fill('冷库')
    await sortBy(page, '过账日期 （由远到近）')
    await button(page, /筛选/).click()
    await button(page, '重置').click()
    await expect(search).toHaveValue('')
    await search.fill('牛')
    await expect.poll(() => lists.at(-1)?.postDataJSON()).toMatchObject({ keyword: '牛', sortFlag: 0 })
  })
})

test('the stock is looked up through its filters', async ({ page, sandbox }) => {
  const { goods, warehouse, purchase } = findLot(booksIn(sandbox))
  const [lists, details] = [watchCall(page, inventory.list), watchCall(page, inventory.purchases)]
  const expectAsked = (calls: typeof lists, query: Record<string, unknown>) =>
    expect.poll(() => calls.at(-1)?.postDataJSON()).toMatchObject(query)

  await openPage(page, `${STORE}/query/index`)
  await expectAsked(lists, { goodsType: 0, onSale: 1, isZero: 1, sortFlag: 0 })
  await screen(page).getByText('全部品类').click()
  await turnWheelTo(page, goods.goodsCategoryDesc)
  await expectAsked(lists, { onSale: null, isZero: 1, goodsCategorys: [expect.anything()] })
  await sortBy(page, '库存 （由高到低）')
  await button(page, /筛选/).click()
  await button(page, '重置').click()
  await expectAsked(lists, { isZero: 0, sortFlag: 3, goodsCategorys: [expect.anything()] })
  await sortBy(page, '库存 （由高到低）')
  await expectAsked(lists, { sortFlag: null })
  await tab(page, '组合').click()
  await expectAsked(lists, { goodsType: 1, onSale: 1, isZero: 1, goodsCategorys: [] })
  await tab(page, '商品').click()
  await screen(page).getByRole('searchbox').fill(goods.goodsNo)
  await expect(rows(page)).toHaveCount(1)
  await rows(page).click()

  await expectRoute(page, `${STORE}/query/storeDetails`)
  await button(page, /全部店仓/).click()
  await chooseRow(page, warehouse)
  await expectAsked(details, { storageIds: [purchase.storageId], warehouseName: warehouse })
  await button(page, new RegExp(warehouse.slice(0, 4))).click()
  await chooseRow(page, '全部店仓')
  await expectAsked(details, { storageIds: [] })

  await screen(page).getByRole('searchbox').fill('J')
  await button(page, /筛选/).click()
  await button(page, '已结算').click()
  await screen(page).getByText('供应商', { exact: true }).click()
  await screen(page).getByRole('checkbox', { name: purchase.partnerName }).click()
  await button(page, '确认').click()
  await button(page, '确定').click()
  await expectAsked(details, { purchaseOrderStatus: 20, supplierIds: [purchase.partnerId] })
  await tab(page, '期货进货单').click()
  const cleared = { purchaseOrderStatus: null, supplierIds: [], sortFlag: 0 }
  await expectAsked(details, { ...cleared, purchaseOrderCategory: 10020, keyWord: 'J' })
})

test('each view of the analysis keeps its own sort, and gets its own answer', async ({ page, sandbox }) => {
  const { warehouse, goods } = findLot(booksIn(sandbox))
  const [stores, groups] = [watchCall(page, inventory.byWarehouse), watchCall(page, inventory.byGoods)]
  const table = screen(page).getByRole('table')

  await openPage(page, `${STORE}/revision/inventoryAnalysis`)
  await expect(table).toContainText(warehouse)
  await tab(page, '商品分析').click()
  await button(page, /库存数量/).click()
  await screen(page).getByText('按大类统计').click()
  await turnWheelTo(page, '按商品统计')
  await expect(table.getByRole('columnheader')).toHaveCount(5)
  await expect(table).toContainText(goods.goodsName)

  const release = await delayCall(page, inventory.byWarehouse)
  await tab(page, '店仓分析').click()
  await expect(table).not.toContainText(goods.goodsName)
  await tab(page, '商品分析').click()
  await expect(table).toContainText(goods.goodsName)
  release()
  await (await stores.at(-1)!.response())!.finished()
  await expect(table).toContainText(goods.goodsName)
  expect(stores.at(-1)!.postDataJSON()).toEqual({ sortFlag: '' })
  expect(groups.at(-1)!.postDataJSON()).toMatchObject({ type: 2, sortName: 'weightDesc', sortType: 'desc' })
})
