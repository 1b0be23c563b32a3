import type { Page } from '@playwright/test'
import { tradesOf } from '../sandbox/erp/books.ts'
import { holdingsOf, weightIn } from '../sandbox/erp/stock.ts'
import * as purchaseOrder from '../src/api/erp/purchaseOrder.ts'
import * as salesReturn from '../src/api/erp/salesReturn.ts'
import {
  answer,
  answerCall,
  booksIn,
  button,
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
  tab,
  test,
  turnWheelTo,
  watchCall,
} from './fixtures.ts'
import { addGoods, choose, findGoods, total } from './helpers/documents.ts'

test.use({ user: SHEN })

const STOCK = '/pages/information/stock'
const SALE = '/pages/information/sale'

async function post(page: Page) {
  await button(page, '过账').click()
  await answer(page)
}

test('goods are bought, partly sold, partly taken back and returned: the stock is what it was', async ({
  page,
  sandbox,
}) => {
  const books = booksIn(sandbox)
  const goods = books.goods.find(
    ({ goodsName }) => books.goods.filter(other => other.goodsName.includes(goodsName)).length === 1,
  )!
  const { storageName } = books.storages[1]!
  const stock = () => weightIn(holdingsOf(books), { goodsId: goods.id })
  const before = stock()

  await test.step('500 kg from a new supplier', async () => {
    await openTab(page, '经营')
    await button(page, /采购$/).click()
    await button(page, '新增现货进货单').click()
    await screen(page).getByRole('checkbox', { name: '新增供应商' }).click()
    await field(page, '供应商名称').getByRole('textbox').fill('北仑港畜产')
    await choose(page, '入库店仓', storageName)
    await addGoods(page, goods.goodsName)
    await screen(page).getByPlaceholder('输入数量').fill('50,0')
    await screen(page).getByPlaceholder('输入金额').fill('52。5')
    await button(page, '过账').click()
    await expect(page.getByText('请输入正确的数字')).toBeVisible()
    await screen(page).getByPlaceholder('输入数量').fill('５００')
    await expect(total(page)).toContainText('应付:￥26,250.00')
    await expect(field(page, '应付金额')).toContainText('￥26,250.00')

    // The chooser answers what is on the form already, too.
    await findGoods(page, goods.goodsName)
    await button(page, '确认').click()
    await expect(screen(page).getByPlaceholder('输入数量')).toHaveValue('500')

    await field(page, '整单优惠￥').getByRole('textbox').fill('1..5')
    await button(page, '过账').click()
    await expect(page.getByText('请输入正确的数字')).toBeVisible()
    await field(page, '整单优惠￥').getByRole('textbox').fill('')
    await field(page, '柜号').getByRole('textbox').fill('SZLU8271900，MNBU3608796')
    await post(page)
    await expectRoute(page, `${STOCK}/invoice/index`)
    await expect(rows(page).filter({ hasText: '北仑港畜产' })).toContainText('¥26,250.00')
    await expect(rows(page).filter({ hasText: 'SZLU8271900,MNBU3608796' })).toHaveCount(1)
    expect(stock()).toBe(before + 500)
  })

  await test.step('200 kg of them are sold', async () => {
    const { orderNo } = tradesOf(books, 'purchase').at(-1)!
    await openPage(page, `${SALE}/invoice/form?jumpType=2`)
    await screen(page).getByRole('checkbox', { name: '新增客户' }).click()
    await field(page, '客户名称').getByRole('textbox').fill('江湾路烤肉店')
    await choose(page, '出库店仓', storageName)
    await findGoods(page, goods.goodsName)
    await screen(page).getByRole('radio', { name: goods.goodsName }).click()
    await button(page, '确认').click()
    const draw = rows(page).filter({ hasText: orderNo }).getByLabel('调用库存(kg)')
    await draw.fill('50..5')
    await button(page, '确认').click()
    await expect(page.getByText('请输入正确的数字')).toBeVisible()
    await draw.fill('200')
    await button(page, '确认').click()
    await screen(page).getByLabel('销售单价').fill('60')
    await post(page)
    await rows(page).filter({ hasText: '江湾路烤肉店' }).click()
    expect(stock()).toBe(before + 300)
  })

  await test.step('the customer sends 50 kg back', async () => {
    await button(page, /退货/).click()
    await expect(total(page)).toContainText('应退：￥12,000.00')
    await button(page, /查看关联单据明细/).click()
    const draw = screen(page).getByPlaceholder('请输入数量')
    await draw.fill('201')
    await expect(draw).toHaveValue('')
    await draw.fill('50')
    await post(page)
    await expectRoute(page, `${SALE}/returnPurchase/index`)
    await rows(page).filter({ hasText: '江湾路烤肉店' }).click()
    await expect(screen(page).locator('.cell', { hasText: '应退金额' })).toContainText('¥3,000.00')
    expect(stock()).toBe(before + 350)
  })

  await test.step('the purchase can’t be deleted now, but its rest goes back to the supplier', async () => {
    await openPage(page, `${STOCK}/invoice/view?id=${tradesOf(books, 'purchase').at(-1)!.id}`)
    await button(page, /更多/).click()
    await button(page, /强制删除/).click()
    await answer(page)
    await expect(sheet(page)).toContainText('无法强制删除')
    await expect(sheet(page).getByRole('listitem').first()).toContainText('销售')
    await answer(page)

    await button(page, /退货/).click()
    await expect(total(page)).toContainText('应退:￥18,375.00')
    await post(page)
    await expectRoute(page, `${STOCK}/invoice/view`)
    expect(stock()).toBe(before)
    await openPage(page, `${STOCK}/returnPurchase/index`)
    await expect(rows(page).filter({ hasText: '北仑港畜产' })).toContainText('350')
  })

  await test.step('without the return, the 350 kg are there again', async () => {
    await rows(page).filter({ hasText: '北仑港畜产' }).click()
    await button(page, /强制删除/).click()
    await answer(page)
    await expectRoute(page, `${STOCK}/returnPurchase/index`)
    await expect(rows(page).filter({ hasText: '北仑港畜产' })).toHaveCount(0)
    expect(stock()).toBe(before + 350)
  })
})

test('goods, combinations and goods made on the way are chosen together', async ({ page }) => {
  await openPage(page, `${STOCK}/invoice/form`)
  await choose(page, '入库店仓', '默认店仓')
  await button(page, /添加商品/).click()
  await rows(page).first().click()
  await tab(page, '组合').click()
  await rows(page).first().click()
  await tab(page, '商品').click()
  await button(page, '新增').click()
  await input(page, '商品名称').fill('牛筋')
  await field(page, '商品分类').getByText('请选择').click()
  await turnWheelTo(page, '牛肉')
  await field(page, '原产国').getByText('请选择').click()
  await answer(page, '中国')
  await answer(page)
  await button(page, '保存').click()
  await expect(screen(page).getByPlaceholder('输入数量')).toHaveCount(3)
  await expect(screen(page).getByText('牛筋')).toBeVisible()
})

test('an answer that saved nothing is no success, and no other document is settled', async ({
  page,
  sandbox,
}) => {
  const books = booksIn(sandbox)

  await test.step('a draft whose supplier exists already', async () => {
    const saves = watchCall(page, purchaseOrder.save)
    const restore = await answerCall(page, purchaseOrder.save, { repeatFlag: 1 })
    await openPage(page, `${STOCK}/invoice/form?jumpType=2`)
    await screen(page).getByRole('checkbox', { name: '新增供应商' }).click()
    await field(page, '供应商名称').getByRole('textbox').fill(books.suppliers[0]!.supplierName)
    await page.goBack()
    await answer(page)
    await expect(sheet(page)).toContainText('档案中存在重名供应商')
    restore()
    await answer(page)
    await expectRoute(page, `${STOCK}/invoice/index`)
    expect(saves.map(save => save.postDataJSON())).toMatchObject([
      { scenes: 1, confirmTheSameNameFlag: false },
      { scenes: 1, confirmTheSameNameFlag: true },
    ])
  })

  await test.step('a purchase that did not load can’t be saved', async () => {
    const restore = await refuseCall(page, purchaseOrder.load)
    const { id, orderNo } = findDocument(books, 'purchase', 20)
    await openPage(page, `${STOCK}/invoice/form?editType=5&id=${id}`)
    await expect(screen(page).getByText('加载失败')).toBeVisible()
    await expect(button(page, '保存')).toHaveCount(0)
    restore()
    await button(page, '重试').click()
    await expect(field(page, '单据编号').getByRole('textbox')).toHaveValue(orderNo)
    await page.goBack()
    await expectRoute(page, `${STOCK}/invoice/index`)
  })

  await test.step('a return made from a purchase is settled under its own number', async () => {
    const { id } = findDocument(books, 'purchase', 20)
    await openPage(page, `${STOCK}/returnPurchase/form?pageType=invoice&id=${id}`)
    await button(page, '结算').click()
    await answer(page)
    await expectRoute(page, '/pages/information/financial/collection/add')
    await expect(screen(page)).toContainText(tradesOf(books, 'purchaseReturn').at(-1)!.orderNo)
  })

  await test.step('a return made from a sale, whose answer names no document', async () => {
    await answerCall(page, salesReturn.save, null)
    await openPage(
      page,
      `${SALE}/returnPurchase/form?isReturn=invoice&id=${findDocument(books, 'sale', 20).id}`,
    )
    await expect(rows(page).first()).toBeVisible()
    await page.goBack()
    await expect(sheet(page)).toContainText('单据未保存')
    await page.goBack()
    await button(page, '结算').click()
    await answer(page)
    await expectRoute(page, `${SALE}/returnPurchase/index`)
  })
})
