import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { checkRelations } from '@/api/erp/goods'
import { ReportStatus } from '@/api/erp/offerReport'
import { SettlementStatus } from '@/api/erp/settlement'
import { DrawScenes } from '@/api/erp/sourceDocuments'
import { openApp } from '../../../testing/app'
import { nameDrafts } from '@/shell/drafts'
import { feedback } from '@/shell/feedback'
import { closePage, navigateTo, pressBack, windows } from '@/shell/navigation'
import { buildRoute } from '@/shell/routes'
import { endSession } from '@/shell/sessionEnd'
import { findTrade, tradesOf, type Books } from '../../../sandbox/erp/books'
import { openAmountOf } from '../../../sandbox/erp/money'
import { booksOf } from '../../../sandbox/erp/state'
import { holdingsOf } from '../../../sandbox/erp/stock'
import { customers, suppliers } from './archives/member/registers'
import { combinations, goods } from './archives/product/registers'
import {
  chooseAdjustedPurchase,
  chooseBills,
  chooseCustomer,
  chooseMoreProducts,
  chooseProducts,
  chooseReceipts,
  chooseSupplier,
  editAddresses,
} from './choosers'
import { collection } from './financial/kinds'
import './archives/account/account.vue'
import './archives/bill/index.vue'
import './archives/bill/linkGoods.vue'
import './archives/member/customer/address.vue'
import './archives/member/customer/form.vue'
import './archives/member/customer/view.vue'
import './archives/member/index.vue'
import './archives/product/goods/form.vue'
import './archives/product/index.vue'
import './archives/warehouse/form.vue'
import './archives/warehouse/warehouse.vue'
import './financial/collection/add.vue'
import './offer/report/form.vue'
import './offer/report/modify.vue'
import './sale/invoice/form.vue'
import './sale/invoice/view.vue'
import './report/clientReconciliation.vue'
import './statement/businessDetails.vue'
import './sale/fetures/form.vue'
import './sale/returnPurchase/form.vue'
import '../common/associatedReceipts/associatedReceipts.vue'
import './stock/fetures/supplementForm.vue'
import './stock/invoice/form.vue'
import './stock/returnPurchase/form.vue'
import './store/revision/form.vue'

const OWNER = '20001'
const home = '/pages/information/archives/index'
const members = '/pages/information/archives/member/index'
const products = '/pages/information/archives/product/index'

it('a document that is made before eight in the morning is dated today', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-01T07:30:00+08:00') })
  const { read } = await openApp(OWNER, home)
  for (const route of [
    '/pages/information/sale/invoice/form',
    '/pages/information/sale/fetures/form',
    '/pages/information/stock/returnPurchase/form',
    '/pages/information/store/revision/form',
    '/pages/information/financial/collection/add',
  ] as const) {
    await navigateTo(route)
    await expect.poll(read).toContain('业务日期2026-03-01')
  }
})

it.each([
  ['sale', '/pages/information/sale/invoice/form'],
  ['collection', '/pages/information/financial/collection/add'],
  ['adjustment', '/pages/information/store/revision/form'],
] as const)(
  '%s: a draft from an earlier month is not posted before its day is settled',
  async (category, form) => {
    const { state, read, tap } = await openApp(OWNER, home)
    const { trades, settlements } = booksOf(state, '601')
    const draft = [...trades, ...settlements].findLast(document => document.category === category)!
    Object.assign(draft, 'status' in draft ? { status: SettlementStatus.draft } : { postedAt: null })
    await navigateTo(buildRoute(form, { id: draft.id }))
    await tap('过账')
    if (category === 'sale') await tap('确定')
    await expect.poll(read).toContain(`这张单据的业务日期是${draft.orderDate}`)
  },
)

it('a return does not count on the day of a long past sale unasked', async () => {
  const { state, read, tap } = await openApp(OWNER, home)
  const sale = booksOf(state, '601').trades.findLast(({ category }) => category === 'sale')!
  await navigateTo(
    buildRoute('/pages/information/sale/returnPurchase/form', { id: sale.id, isReturn: 'invoice' }),
  )
  await tap('过账')
  await tap('确定')
  await expect.poll(read).toContain(`这张单据的业务日期是${sale.orderDate}`)
})

it.each([
  ['巷子深涮肉馆', customers, buildRoute(members, { type: '1' }), chooseCustomer],
  ['长白云南岛肉业', suppliers, buildRoute(members, { type: '2' }), chooseSupplier],
  ['小黄瓜条', goods, buildRoute(products, { type: '1' }), chooseMoreProducts],
  ['乌拉圭烤肉拼盘', combinations, buildRoute(products, { type: '2' }), chooseMoreProducts],
])('%s is out of use: its register has it, and no chooser offers it', async (name, register, route, ask) => {
  const { read, find, tap, type } = await openApp(OWNER, route)
  await type(register.hint, name)
  await expect.poll(read).toContain(name)

  ask().catch(() => 'left')
  await find('确认')
  if (register === combinations) await tap('组合')
  await type(register.chooserHint, name)
  await expect.poll(read).toContain(`暂无数据${register.unusable}的${register.name}不在这里`)
  expect(read()).not.toContain(name)
})

it.each([
  ['a warehouse', '/pages/information/archives/warehouse/warehouse', true],
  ['an account', '/pages/information/archives/account/account', false],
] as const)('the card of %s is a link only if there is a page behind it', async (_, route, leads) => {
  const { read } = await openApp(OWNER, route)
  await expect.poll(read).toMatch(/默认店仓|支付宝/)
  expect(document.querySelectorAll('.page--top article [role=link]').length > 0).toBe(leads)
})

it('a customer is found by a number as the address book writes it', async () => {
  const { state, read, type } = await openApp(OWNER, buildRoute(members, { type: '1' }))
  const { customerName, customerTelephone } = booksOf(state, '601').customers.at(-1)!
  await type(customers.hint, customerTelephone!.replace(/^(...)(....)/, '$1 $2-'))
  await expect.poll(read).toContain('客户总数：1')
  expect(read()).toContain(customerName)
})

it('goods that are made on the way go straight into the document', async () => {
  const { tap, type, choose } = await openApp(OWNER, home)
  const chosen = chooseProducts([])
  await tap('新增')
  await type('商品名称', '牛舌')
  await choose('商品分类', '牛肉')
  await choose('原产国', '中国')
  await tap('保存')
  expect(await chosen).toMatchObject([{ goodsName: '牛舌' }])
  expect(windows.stack).toHaveLength(1)
})

it('a customer who is made on the way stands there, ticked, whatever was searched for', async () => {
  const { state, find, tap, type, choose } = await openApp(OWNER, home)
  const chosen = chooseCustomer()
  await type(customers.chooserHint, '139 1234 5678')
  await tap('新增客户')
  expect(((await find('客户名称')) as HTMLInputElement).value).toBe('')
  await type('客户名称', '王老板')
  await choose('客户分类', booksOf(state, '601').categories[0]!.name)
  await tap('保存')
  await vi.waitFor(async () => expect((await find('王老板')).getAttribute('aria-checked')).toBe('true'))
  await tap('确认')
  expect(await chosen).toMatchObject({ customerName: '王老板' })
})

it('a customer’s debt leads to his documents alone', async () => {
  const { read, tap } = await openApp(OWNER, '/pages/information/report/clientReconciliation', state => {
    const [one, other] = booksOf(state, '601').customers
    Object.assign(one!, { customerName: '华联' })
    Object.assign(other!, { customerName: '华联冷链食品' })
  })
  await tap('华联')
  await tap('现货销售单')
  await expect.poll(read).toMatch(/业务日期.*销售合计/)
  expect(read()).toContain('华联')
  expect(read()).not.toContain('华联冷链食品')
})

it.each([
  ['the owner', OWNER, true],
  ['the accountant, who has no list of sales', '20004', false],
])('figures lead %s to documents only where they open', async (_, userId, opens) => {
  const { read } = await openApp(
    userId,
    buildRoute('/pages/information/statement/businessDetails', { type: 1, dateRange: '' }),
  )
  await expect.poll(read).toContain('现货销售单')
  expect(document.querySelectorAll('.page--top [role=link]').length > 0).toBe(opens)
})

it.each([
  ['leads the owner', OWNER, true],
  ['does not lead a seller', '20002', false],
])('a sale %s to the purchase that it draws on', async (_, userId, isLed) => {
  const { state, read, tap } = await openApp(userId, home)
  const books = booksOf(state, '601')
  const sale = tradesOf(books, 'sale').findLast(
    trade => trade.postedAt && trade.lines[0]!.draws[0]?.purchaseId,
  )!
  const { orderNo } = findTrade(books, sale.lines[0]!.draws[0]!.purchaseId)!
  await navigateTo(buildRoute('/pages/information/sale/invoice/view', { id: sale.id }))
  await tap(`查看关联单据明细(${sale.lines[0]!.draws.length})`)
  await expect.poll(read).toContain(orderNo)
  const links = [...document.querySelectorAll('.page--top [role=link]')].map(link => link.textContent)
  expect(links.includes(orderNo)).toBe(isLed)
})

it('a source that a colleague has used up stays in sight, and can no longer be drawn on', async () => {
  const { state, read, tap } = await openApp(OWNER, home)
  const books = booksOf(state, '601')
  const lot = holdingsOf(books).find(({ purchaseId, weight }) => purchaseId && weight > 100)!
  const purchase = findTrade(books, lot.purchaseId!)!
  chooseReceipts(
    { id: lot.goodsId, isPackage: 0 },
    { scenes: DrawScenes.spotSale, storageId: lot.storageId },
  ).catch(() => 'left')
  const card = await vi.waitFor(() => {
    const found = [...document.querySelectorAll('.page--top article')].find(({ textContent }) =>
      textContent.includes(purchase.orderNo),
    )
    return found ?? Promise.reject(new Error(read()!))
  })
  const field = card.querySelector('input')!
  field.value = '100'
  field.dispatchEvent(new Event('input', { bubbles: true }))
  await expect.poll(read).toContain('总调用库存(kg)：100')

  for (const line of purchase.lines) line.weight = 0
  document.dispatchEvent(new Event('visibilitychange'))
  await expect.poll(read).toContain('剩余库存(kg) 0')
  await tap('确认')
  expect(feedback.notice?.title).toBe(`${purchase.orderNo} 调用库存不能大于剩余库存`)
})

const [sale, purchase] = [
  '/pages/information/sale/invoice/form',
  '/pages/information/stock/invoice/form',
] as const

it.each([
  [
    '客户',
    'sale',
    ({ customers: [row] }: Books) =>
      buildRoute(sale, { customerId: row!.id, customerName: row!.customerName }),
  ],
  [
    '供应商',
    'purchase',
    ({ suppliers: [row] }: Books) =>
      buildRoute(purchase, { supplierId: row!.id, supplierName: row!.supplierName }),
  ],
] as const)(
  'a new %s does not get the books of the one that was chosen before',
  async (party, category, routeOf) => {
    const { state, tap, type } = await openApp(OWNER, home)
    const books = booksOf(state, '601')
    const count = tradesOf(books, category).length
    await navigateTo(routeOf(books))
    await tap(`新增${party}`)
    await type(`${party}名称`, '江湾路冻品')
    void pressBack()
    await tap('确定')
    await expect.poll(() => tradesOf(books, category)).toHaveLength(count + 1)
    expect(tradesOf(books, category).at(-1)).toMatchObject({ partnerId: null, partnerName: '江湾路冻品' })
  },
)

it('what was ticked on another tab is not settled unseen', async () => {
  const { state, tap, find } = await openApp(OWNER, home)
  const books = booksOf(state, '601')
  const open = tradesOf(books, 'sale').find(trade => openAmountOf(books, trade))!
  const chosen = chooseBills(collection.billKinds.customer, open.partnerId!, [])
  await tap(open.orderNo)
  await tap('期货销售单')
  await expect.poll(async () => (await find('期货销售单')).getAttribute('aria-selected')).toBe('true')
  await tap('确认')
  expect(await chosen).toEqual([])
})

it('what a contract costs stays as it was posted until a figure is changed', async () => {
  const { state, read, type } = await openApp(OWNER, home)
  const contract = tradesOf(booksOf(state, '601'), 'futuresPurchase').find(({ postedAt }) => postedAt)!
  contract.amountDue = 123_456
  await navigateTo(buildRoute('/pages/information/stock/fetures/supplementForm', { id: contract.id }))
  await type('柜号(可修改)', 'MSCU1234567')
  await expect.poll(read).toContain('123,456.00')
  await type('进货数量（kg）', '1')
  await expect.poll(read).not.toContain('123,456.00')
})

it('a sale draws only on what lies in its warehouse', async () => {
  const { state, read } = await openApp(OWNER, home)
  const books = booksOf(state, '601')
  const lots = holdingsOf(books).filter(({ purchaseId, weight }) => purchaseId && weight > 0)
  const here = lots.find(lot =>
    lots.some(other => other.goodsId === lot.goodsId && other.storageId !== lot.storageId),
  )!
  const numbersIn = (isHere: boolean) =>
    lots
      .filter(lot => lot.goodsId === here.goodsId && (lot.storageId === here.storageId) === isHere)
      .map(({ purchaseId }) => findTrade(books, purchaseId)!.orderNo)
  chooseReceipts(
    { id: here.goodsId, isPackage: 0 },
    { scenes: DrawScenes.spotSale, storageId: here.storageId },
  ).catch(() => 'left')
  await expect.poll(() => numbersIn(true).some(number => read()!.includes(number))).toBe(true)
  expect(numbersIn(false).filter(number => read()!.includes(number))).toEqual([])
})

it.each([
  ['a sale out of another warehouse', 'sale', '/pages/information/sale/invoice/form', '出库店仓'],
  [
    'a collection from another payer',
    'collection',
    '/pages/information/financial/collection/add',
    '付款方名称',
  ],
] as const)('%s begins without the goods or documents of the first', async (_, category, form, row) => {
  const { state, read, tap, find } = await openApp(OWNER, home)
  const { trades, settlements, storages, customers } = booksOf(state, '601')
  const draft = [...trades, ...settlements].findLast(
    document => document.category === category && document.lines.length,
  )!
  Object.assign(draft, 'status' in draft ? { status: SettlementStatus.draft } : { postedAt: null })
  await navigateTo(buildRoute(form, { id: draft.id }))
  ;(await find(row)).querySelector<HTMLElement>('[role=button]')!.click()
  const isOther = ({ id }: { id: string }) =>
    id !== ('storageId' in draft ? draft.storageId : draft.partnerId)
  await tap(category === 'sale' ? storages.find(isOther)!.storageName : customers.find(isOther)!.customerName)
  await tap('确认')
  await find(row)
  expect(read()).not.toContain('明细')
})

it.each([
  ['a customer returns', 'salesReturn', '/pages/information/sale/returnPurchase/form'],
  ['goes back to a supplier', 'purchaseReturn', '/pages/information/stock/returnPurchase/form'],
] as const)('what %s is drawn from documents with him alone', async (_, category, form) => {
  const { state, read, tap } = await openApp(OWNER, home)
  const draft = tradesOf(booksOf(state, '601'), category).findLast(({ postedAt }) => postedAt)!
  Object.assign(draft, { postedAt: null, lines: [{ ...draft.lines[0], draws: [] }] })
  await navigateTo(buildRoute(form, { id: draft.id }))
  await tap('编辑关联单据')
  await expect.poll(read).toContain('调用库存(kg)')
  const parties = [...document.querySelectorAll('.page--top article h3')].map(party => party.textContent)
  expect(new Set(parties)).toEqual(new Set([draft.partnerName]))
})

it.each(['开销售单', '收款'])('%s on a customer’s page is for him', async action => {
  const { state, read, tap, find } = await openApp(OWNER, home)
  const { id, customerName } = booksOf(state, '601').customers[0]!
  await navigateTo(buildRoute('/pages/information/archives/member/customer/view', { id }))
  await tap(action)
  await find(action === '收款' ? '付款方名称' : '出库店仓')
  expect(read()).toContain(customerName)
})

it('a seller does not read what his customer owes', async () => {
  const { state, read } = await openApp('20002', home)
  const { id, customerName } = booksOf(state, '601').customers[0]!
  await navigateTo(buildRoute('/pages/information/archives/member/customer/view', { id }))
  await expect.poll(read).toContain(`客户名称${customerName}`)
  expect(read()).not.toContain('应收欠款')
})

it('what is typed beside the goods of a purchase stays while its stock is read again', async () => {
  const { state, read } = await openApp(OWNER, home)
  const purchase = tradesOf(booksOf(state, '601'), 'purchase').findLast(({ postedAt }) => postedAt)!
  await navigateTo(buildRoute('/pages/information/archives/bill/linkGoods', { id: purchase.id }))
  const field = () => document.querySelector<HTMLInputElement>('.page--top article input')!
  await expect.poll(field).toBeTruthy()
  field().value = '12'
  field().dispatchEvent(new Event('input', { bubbles: true }))
  await nextTick()
  purchase.businessUserName = '接手的人'
  document.dispatchEvent(new Event('visibilitychange'))
  await expect.poll(read).toContain('接手的人')
  expect(field().value).toBe('12')
})

it('an adjustment offers only purchases that lie in its warehouse', async () => {
  const { state, read } = await openApp(OWNER, home)
  const books = booksOf(state, '601')
  const purchases = tradesOf(books, 'purchase').filter(({ postedAt }) => postedAt)
  const { storageId } = purchases.at(-1)!
  chooseAdjustedPurchase(storageId!, []).catch(() => 'left')
  await expect.poll(read).toContain(purchases.at(-1)!.orderNo)
  const others = purchases.filter(purchase => purchase.storageId !== storageId)
  expect(others.filter(({ orderNo }) => read()!.includes(orderNo))).toEqual([])
})

it('what goods have cost at the start stays, once documents count on it', async () => {
  const { state, read, tap, type } = await openApp(OWNER, home)
  const books = booksOf(state, '601')
  const [used] = tradesOf(books, 'sale').find(({ postedAt }) => postedAt)!.lines
  used!.draws[0]!.purchaseId = null
  await navigateTo(buildRoute('/pages/information/archives/product/goods/form', { id: used!.goodsId }))
  await type('初始库存（kg）', '7')
  await type('初始成本（￥/kg）', '99')
  const fetch = vi.fn(globalThis.fetch)
  vi.stubGlobal('fetch', fetch)
  const listAsked = () => fetch.mock.calls.map(([url]) => (url as URL).pathname)
  const { path } = checkRelations.declaration
  for (const asked of [[path], [path, path]]) {
    await expect.poll(() => tap('保存').then(listAsked)).toEqual(asked)
    await expect.poll(read).toContain('无法修改')
    await tap('确定')
  }
})

it('the back key leaves a form that asks about an unanswered save, and the next one asks again', async () => {
  // The drafts of earlier tests are gone, with their database.
  await endSession()
  const { find, tap, type } = await openApp(OWNER, home)
  const open = () => navigateTo('/pages/information/archives/warehouse/form')
  await open()
  await type('店仓名称', '洋山冷库')
  const { fetch } = globalThis
  let lose: (() => void) | undefined
  vi.stubGlobal('fetch', (url: URL, options: object) =>
    /saveOrEditStorage/.test(url.pathname)
      ? new Promise((_, reject) => (lose = () => reject(new TypeError('Failed to fetch'))))
      : fetch(url, options),
  )
  await tap('确定')
  await vi.waitFor(() => expect(lose).toBeDefined())
  await closePage(windows.stack[1]!)
  lose!()
  await expect.poll(nameDrafts).not.toBe('')

  await open()
  await find('重新填写')
  await pressBack()
  await expect.poll(() => windows.stack).toHaveLength(1)
  await open()
  await tap('继续上次的')
  expect(await find('店仓名称')).toHaveProperty('value', '洋山冷库')
})

it.each([
  [
    'offer sheet',
    () => buildRoute('/pages/information/offer/report/modify', {}),
    '指导价(¥/kg)',
    '-5',
    '确认修改',
  ],
  [
    'report',
    ({ offerReports }: Books) => {
      const report = offerReports.find(
        ({ status, lines }) => status === ReportStatus.pending && lines.length > 1,
      )
      return buildRoute('/pages/information/offer/report/form', { id: report!.id })
    },
    '提报数量（kg）',
    '99999999',
    '确认提报',
  ],
] as const)(
  'the line of the %s that is at fault is marked, not the first',
  async (_, routeOf, label, figure, save) => {
    const { state, find, tap, type } = await openApp(OWNER, home)
    await navigateTo(routeOf(booksOf(state, '601')))
    await type(label, figure)
    await tap(save)
    const field = await find(label)
    await vi.waitFor(() => expect(field.closest('[data-fault]')).not.toBeNull())
  },
)

it('a place keeps its whole id, which has more digits than a number holds', async () => {
  const { read, tap } = await openApp(OWNER, home)
  const chosen = editAddresses([])
  await tap('所属区域：请选择')
  await tap('确定')
  await expect.poll(read).toContain('北京市/东城区')
  await tap('确认')
  const [addressProvinceId, addressCityId] = ['368100109646176256', '368100109725868032']
  expect(await chosen).toMatchObject([{ addressProvinceId, addressCityId }])
})

it('a customer whose addresses did not come can’t be saved without them', async () => {
  const { state, read } = await openApp(OWNER, home)
  const { id } = booksOf(state, '601').customers.find(({ address }) => address?.length)!
  const { fetch } = globalThis
  vi.stubGlobal('fetch', (url: URL, options: object) =>
    /ReceivingAddress/.test(url.pathname)
      ? Promise.resolve(Response.json({ code: 200, message: '', result: null }))
      : fetch(url, options),
  )
  await navigateTo(buildRoute('/pages/information/archives/member/customer/form', { id }))
  await expect.poll(read).toContain('重试')
})

it('goods that nobody has bought yet can be in stock from the start', async () => {
  const { state, read, find, tap, type } = await openApp(OWNER, home, state => {
    Object.assign(booksOf(state, '601'), { trades: [], settlements: [] })
  })
  const { goods, storages } = booksOf(state, '601')
  const { id } = goods.find(({ initialWeight }) => !initialWeight)!
  const query = { id, isPackage: 0, scenes: DrawScenes.spotSale, storageId: storages[0]!.id } as const
  await navigateTo(buildRoute('/pages/common/associatedReceipts/associatedReceipts', query))
  await tap('填写初始库存')
  await type('初始库存（kg）', '1,000.00')
  await type('初始成本（￥/kg）', '41.5')
  await tap('保存')
  await vi.waitFor(() => expect(read()).toContain('您确认要编辑商品的信息吗？'))
  await tap('确定')
  await find('初始库存调用（kg）')
  expect(read()).toContain('初始库存（kg）1,000')

  // It lies in one warehouse: in another, writing it down again would not help.
  await navigateTo(
    buildRoute('/pages/common/associatedReceipts/associatedReceipts', {
      ...query,
      storageId: storages[1]!.id,
    }),
  )
  await find('更换商品或店仓')
  expect(read()).not.toContain('填写初始库存')
})
