import type { Page } from '@playwright/test'
import { findTrade, tradesOf } from '../sandbox/erp/books.ts'
import { showWeight } from '../sandbox/erp/figures.ts'
import { holdingsOf } from '../sandbox/erp/stock.ts'
import * as salesOrder from '../src/api/erp/salesOrder.ts'
import {
  answer,
  booksIn,
  dropCall,
  expect,
  expectRoute,
  field,
  findDocument,
  leftOf,
  openTab,
  rows,
  screen,
  searchBox,
  sheet,
  SHEN,
  signIn,
  test,
  watchCall,
  type Sandbox,
} from './fixtures.ts'

const button = (page: Page, name: string) => screen(page).getByRole('button', { name })

/** Goods that two purchases still hold in one warehouse, as the trader knows them by heart. */
function findGoods(sandbox: Sandbox) {
  const books = booksIn(sandbox)
  const holdings = holdingsOf(books)
  for (const storage of books.storages)
    for (const goods of books.goods) {
      const held = holdings
        .filter(
          lot =>
            lot.purchaseId && lot.goodsId === goods.id && lot.storageId === storage.id && lot.weight > 200,
        )
        .map(({ purchaseId, weight }) => ({ purchase: findTrade(books, purchaseId)!, left: weight }))
      if (held.length > 1) return { books, storage, goods, held }
    }
  throw new Error('no goods in two purchases')
}

type Stock = ReturnType<typeof findGoods>

async function openSales(page: Page) {
  await signIn(page, SHEN)
  await openTab(page, '经营')
  await button(page, '销售').click()
}

async function typeNewCustomer(page: Page, name: string) {
  await screen(page).getByRole('checkbox', { name: '新增客户' }).click()
  await field(page, '客户名称').getByRole('textbox').fill(name)
}

async function chooseWarehouse(page: Page, { storage }: Stock) {
  await field(page, '出库店仓').click()
  await screen(page).getByRole('radio', { name: storage.storageName }).click()
  await button(page, '确认').click()
}

/** As far as the purchases that hold the goods. */
async function chooseGoods(page: Page, { goods }: Stock) {
  await screen(page).getByText('添加商品').click()
  await screen(page).getByRole('searchbox').fill(goods.goodsName)
  await expect(rows(page)).toHaveCount(1)
  await screen(page).getByRole('radio', { name: goods.goodsName, exact: true }).click()
  await button(page, '确认').click()
}

/** The field for the kilograms out of one purchase. */
const drawOn = (page: Page, stock: Stock, index: number) =>
  rows(page).filter({ hasText: stock.held[index]!.purchase.orderNo }).getByLabel('调用库存(kg)')

/** 100 kg at 60 yuan out of the first purchase. */
async function addLine(page: Page, stock: Stock) {
  await chooseGoods(page, stock)
  await drawOn(page, stock, 0).fill('100')
  await button(page, '确认').click()
  await screen(page).getByLabel('销售单价').fill('60')
}

test(
  'the owner sells goods out of two purchases, and the next sale finds less of them',
  { tag: '@old-phones' },
  async ({ page, sandbox }) => {
    const stock = findGoods(sandbox)
    const [first, second] = stock.held.map(({ left }) => left)
    const due = screen(page).getByText('应收：')

    await openSales(page)
    await button(page, '新增现货销售单').click()

    await test.step('what is missing is named', async () => {
      await expect(due).toHaveText('应收：-')
      await button(page, '过账').click()
      await expect(page.getByText('请添加客户')).toBeVisible()
      await expect(field(page, '客户名称')).toHaveAttribute('data-fault')
      await typeNewCustomer(page, '江湾路烤肉店')
      await chooseWarehouse(page, stock)
    })

    await test.step('no more can be drawn than a purchase holds', async () => {
      await chooseGoods(page, stock)
      await drawOn(page, stock, 0).fill(`${first! + 0.5}`)
      await expect(page.getByText('调用库存不能大于剩余库存')).toBeVisible()
      await expect(drawOn(page, stock, 0)).toHaveValue('')
      await drawOn(page, stock, 0).fill('99.5')
      // A search leaves the first purchase out, but not what was drawn from it.
      await searchBox(page).fill(stock.held[1]!.purchase.orderNo)
      await searchBox(page).press('Enter')
      await expect(rows(page)).toHaveCount(1)
      await drawOn(page, stock, 1).fill('50.5')
      await expect(screen(page).getByText('总调用库存')).toContainText('150')
      await button(page, '确认').click()
      await expect(rows(page)).toContainText('收起关联单据明细(2)')
    })

    await test.step('price, discount and a fee make the amount due', async () => {
      await button(page, '过账').click()
      await expect(screen(page).locator('[data-fault]')).toContainText('销售单价')
      await screen(page).getByLabel('销售单价').fill('60')
      await expect(due).toContainText('￥9,000.00')
      await field(page, '整单打折').getByRole('textbox').fill('0.9')
      await field(page, '费用').getByText('去添加').click()
      await sheet(page).getByLabel('费用类型').fill('装卸费')
      await sheet(page).getByLabel('费用金额').fill('45.0001')
      await answer(page, '确认')
      await expect(due).toContainText('￥8,055.00')
    })

    await test.step('a tap too many saves one sale, which opens in the list', async () => {
      const before = tradesOf(stock.books, 'sale').length
      const saves = watchCall(page, salesOrder.save)
      await button(page, '过账').click()
      await expect(sheet(page)).toContainText('您确认要过账单据吗？')
      await sheet(page).getByRole('button', { name: '确定' }).dblclick()
      await expectRoute(page, '/pages/information/sale/invoice/index')
      const row = rows(page).filter({ hasText: '江湾路烤肉店' })
      await expect(row).toContainText('已过账')
      await expect(row).toContainText('￥8,055.00')
      expect(tradesOf(stock.books, 'sale').length).toBe(before + 1)
      const [line] = saves[0]!.postDataJSON().goodsInfo
      expect(line.associatedDocumentDetails, 'with all that the gateway has told of them').toMatchObject(
        stock.held.slice(0, 2).map(({ purchase }) => ({ supplierId: purchase.partnerId })),
      )
    })

    await test.step('the next sale', async () => {
      await button(page, '新增销售单').click()
      await chooseWarehouse(page, stock)
      await chooseGoods(page, stock)
      await expect(rows(page).filter({ hasText: showWeight(first! - 99.5) })).toHaveCount(1)
      await expect(rows(page).filter({ hasText: showWeight(second! - 50.5) })).toHaveCount(1)
    })
  },
)

test('a sale that was left half written is a draft, and is posted later', async ({ page, sandbox }) => {
  const stock = findGoods(sandbox)
  await openSales(page)
  await screen(page).getByText('现货销售单').click()
  const draft = rows(page).filter({ hasText: '江湾路烤肉店' })

  await test.step('only what has changed is worth a question', async () => {
    await button(page, '新增销售单').click()
    await field(page, '客户名称').waitFor()
    await page.goBack()
    await button(page, '新增销售单').click()
    await typeNewCustomer(page, '江湾路烤肉店')
    await page.goBack()
    await expect(sheet(page)).toContainText('是否保存为草稿？')
    await page.goBack()
    await expect(sheet(page)).toHaveCount(0)
    await expect(field(page, '客户名称').getByRole('textbox')).toHaveValue('江湾路烤肉店')
    await page.goBack()
    await answer(page, '取消')
    await expect(rows(page).first()).toBeVisible()
    await expect(draft).toHaveCount(0)
  })

  await test.step('keeps it', async () => {
    await button(page, '新增销售单').click()
    await typeNewCustomer(page, '江湾路烤肉店')
    await chooseWarehouse(page, stock)
    await page.goBack()
    await answer(page, '确定')
    await expect(draft).toContainText('草稿')
  })

  await test.step('goes on with it, and keeps it again', async () => {
    await draft.click()
    await button(page, '修改').click()
    await expect(field(page, '客户名称')).toContainText('江湾路烤肉店')
    await addLine(page, stock)
    await page.goBack()
    await answer(page, '确定')
  })

  await test.step('posts it', async () => {
    await button(page, '修改').click()
    await button(page, '过账').click()
    await answer(page, '确定')
    await expect(screen(page).locator('[aria-current]')).toHaveText('过账')
    await page.goBack()
    await expect(draft).toContainText('￥6,000.00')
  })
})

test('a save that fails keeps all that was typed, and can be tried again', async ({ page, sandbox }) => {
  const stock = findGoods(sandbox)
  const { books, held, goods } = stock
  const post = async () => {
    await button(page, '过账').click()
    await answer(page, '确定')
  }
  await openSales(page)
  await button(page, '新增现货销售单').click()
  await typeNewCustomer(page, books.customers[0]!.customerName)
  await chooseWarehouse(page, stock)
  await addLine(page, stock)

  await test.step('without a connection', async () => {
    const reconnect = await dropCall(page, salesOrder.save)
    await post()
    await expect(page.getByText('内容可能已经保存')).toBeVisible()
    reconnect()
  })

  await test.step('when a colleague was faster', async () => {
    const line = held[0]!.purchase.lines.find(({ goodsId }) => goodsId === goods.id)!
    line.weight = Number(line.weight) - held[0]!.left + 80
    await post()
    await expect(sheet(page)).toContainText('再次提交可能产生重复记录')
    await answer(page, '再次提交')
    await expect(sheet(page)).toContainText('库存不足，剩余80kg')
    await answer(page, '先看一看')
    await expect(screen(page).locator('[data-changed]')).toHaveText('剩余80kg')
    await screen(page).getByPlaceholder('请输入数量').fill('80')
    await expect(screen(page).getByText('应收：')).toContainText('￥4,800.00')
  })

  await test.step('when there is a customer of that name', async () => {
    await post()
    // The refusal of the second try said nothing of the first.
    await answer(page, '再次提交')
    await expect(sheet(page)).toContainText('客户列表中存在重名客户')
    await answer(page, '确定')
    await expect(rows(page).first()).toContainText('￥4,800.00')
    expect(
      books.customers.filter(({ customerName }) => customerName === books.customers[0]!.customerName),
    ).toHaveLength(2)
  })
})

test('the owner changes what a posted sale draws, but no settled one', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const draw = screen(page).getByPlaceholder('请输入数量')
  const openForm = async (status: 20 | 30) => {
    const sale = findDocument(books, 'sale', status, ({ lines }) => lines.length === 1)
    await screen(page).getByRole('searchbox').fill(sale.orderNo)
    await rows(page).filter({ hasText: sale.orderNo }).click()
    await button(page, '强制修改').click()
    await answer(page, '确定')
    await expect(draw).toHaveValue(Number(sale.lines[0]!.weight).toLocaleString('en'))
    return sale
  }
  const save = async () => {
    await button(page, '保存').click()
    await answer(page, '确定')
  }
  await openSales(page)
  await screen(page).getByText('现货销售单').click()

  await test.step('what it had drawn may be drawn again, and no more than that', async () => {
    const sale = await openForm(20)
    const { goodsId, draws } = sale.lines[0]!
    const { purchaseId, weight } = draws[0]!
    const most = leftOf(books, purchaseId, goodsId) + weight
    await draw.fill(`${most}.01`)
    await expect(draw).toHaveValue('')
    await draw.fill(`${most}`)
    await save()
    await expect(button(page, '强制修改')).toBeVisible()
    expect(leftOf(books, purchaseId, goodsId)).toBe(0)
    await page.goBack()
  })

  await test.step('the money that settled a sale stands in the way', async () => {
    await openForm(30)
    await draw.fill('1')
    await save()
    await expect(sheet(page)).toContainText('无法强制修改')
    await expect(sheet(page).getByRole('listitem').first()).toContainText('收款单')
    await answer(page, '确定')
    await expect(draw).toHaveValue('1')
  })
})
