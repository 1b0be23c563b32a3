/*
 * Plays whole trading stories through the ERP's API modules and compares what the API then reports
 * with sums worked out by hand. Each test gets a freshly opened company in `us`, whose builders
 * make the requests and whose `books` are read directly for ids and versions. Calls wrapped in
 * `done` or `saved` are expected to succeed, while a refusal is checked by reading `message` from
 * the bare reply. The steps within a test build on each other, so moving or dropping one changes
 * the figures expected after it.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import * as account from '@/api/erp/account'
import * as bills from '@/api/erp/bills'
import * as customer from '@/api/erp/customer'
import * as futures from '@/api/erp/futures'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import * as futuresSale from '@/api/erp/futuresSale'
import * as goods from '@/api/erp/goods'
import * as operationReport from '@/api/erp/operationReport'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as purchaseReturn from '@/api/erp/purchaseReturn'
import * as rates from '@/api/erp/rates'
import * as salesOrder from '@/api/erp/salesOrder'
import * as salesReturn from '@/api/erp/salesReturn'
import { collection, payment, type Settlement, type SettlementApi } from '@/api/erp/settlement'
import { httpGet, httpPost } from '@/api/http'
import type { DocumentReply } from '@/api/erp/shared'
import * as sourceDocuments from '@/api/erp/sourceDocuments'
import * as supplier from '@/api/erp/supplier'
import { deriveDrawnLine } from '@/pages/information/components/lines'
import { returnPurchase } from '@/pages/information/documents/rules/returns'
import { done } from '../testing.ts'
import { openCompany, saved, type Company } from './testing.ts'

let us: Company
// `void` keeps the company from becoming the hook's return value, because Vitest treats a function
// returned from `beforeEach` as a cleanup to run.
beforeEach(async () => void (us = await openCompany()))

/**
 * The default for `goodsId` is evaluated at each call, so it follows the company that the current
 * test opened. Without a `storageId` the weight isn't tied to one warehouse, and goods still on
 * the way count as well.
 */
const stock = async (storageId?: string, goodsId = us.goodsIds[0]) =>
  (await done(goods.load(goodsId, { storageId }))).currentWeight
const receivable = async () => (await done(customer.load(us.customerIds[0]))).amount
const payable = async () => (await done(supplier.load(us.supplierIds[0]))).amount
const balances = async () => (await done(account.list({}))).list.map(({ accountDesc }) => accountDesc)
/**
 * Gives the ids in the order of the reply, so the expectations below also fix the order in which
 * the blocking documents are listed. An accepted request names none and gives undefined.
 */
const namedIn = (reply: DocumentReply | null) =>
  reply?.associateDocumentInfo?.map(({ documentId }) => documentId)
/**
 * Reads the version from the books at the moment of the call, so a key has to be built anew after
 * each change of the document. An unknown id throws here instead of sending a request without a
 * version.
 */
const keyOf = (id: string) => ({
  id,
  version: [...us.books.trades, ...us.books.settlements].find(row => row.id === id)!.version,
})
/**
 * The scene has to match the state of the document: 2 is for a posted one, and a draft sent with
 * it would be refused as changed.
 */
const byForce = (id: string) => ({ ...keyOf(id), scenes: 2 as const })

const settle = (api: SettlementApi, record: Settlement) => api.save(record)
/**
 * The reply isn't used for the id, which comes from the last settlement in the books. That holds
 * for a new settlement; after a change of an older one, the last entry could be another.
 */
async function settled(api: SettlementApi, record: Settlement) {
  await done(settle(api, record))
  return us.books.settlements.at(-1)!.id
}

describe('spot goods', () => {
  it('are bought, partly sold, partly taken back and returned, and then the stock is what it was', async () => {
    const fees = { feeInfo: [{ feeType: '运费', fee: '100' }] }
    const purchase = await saved(purchaseOrder.save({ ...us.purchase(1000, 50), ...fees }))
    const sale = await saved(salesOrder.save({ ...us.toCustomer(us.drawn(60, [[purchase, 400]])), ...fees }))
    // 400 of the 1000 kg are sold, which leaves 600. The fee works in opposite directions: the
    // customer owes 400 × 60 − 100 = 23,900, the company owes 1000 × 50 + 100 = 50,100.
    expect([await stock(), await receivable(), await payable()]).toEqual([600, 23_900, 50_100])

    // A return made from an order carries that order's id.
    const back = await saved(
      salesReturn.save({ ...us.toCustomer(us.drawn(60, [[sale, 150]])), ...fees, id: sale }),
    )
    expect(back).not.toBe(sale)
    expect([await stock(), await receivable()]).toEqual([750, 14_800])
    // The report nets the return against the sale: 400 − 150 = 250 kg and 23,900 − 9,100 = 14,800.
    // The purchase fee is part of the cost, 50,100 / 1000 = 50.10 per kg, so the profit is 14,800
    // − 250 × 50.10 = 2,275.
    expect(await done(operationReport.sale({ dayType: 1 }))).toMatchObject({
      weightDesc: '250',
      totalAmountDesc: '14,800.00',
      grossProfitDesc: '2,275.00',
    })

    // 600 kg were never sold and 150 came back, so 750 are left. Returning them takes 750 × 50 +
    // 100 = 37,600 off the debt, and 12,500 of the 50,100 remain.
    const [{ remainingWeight = 0 } = {}] = (await done(purchaseOrder.load(purchase))).goodsInfo
    const rest = await saved(
      purchaseReturn.save({ ...us.toSupplier(us.drawn(50, [[purchase, remainingWeight]])), ...fees }),
    )
    expect([await stock(), await payable()]).toEqual([0, 12_500])
    expect(await done(purchaseReturn.load(rest))).toMatchObject({
      purchaseFeeInfo: [{ feeDesc: '100.00' }],
      goodsInfo: [{ associatedDocumentDetails: [{ currentWeight: 0, changeWeight: 750 }] }],
    })

    // What came back has gone on to the supplier.
    expect(namedIn(await done(salesReturn.remove(byForce(back))))).toEqual([sale, rest])
    expect(namedIn(await done(salesOrder.remove(byForce(sale))))).toEqual([back])
    // Scene 5 is a change by force, so the larger weight doesn't help: it is turned down for
    // whatever rests on the purchase, including the customer's return, which reaches it through
    // the sale.
    expect(
      namedIn(await done(purchaseOrder.save({ ...us.purchase(2000, 50), ...keyOf(purchase), scenes: 5 }))),
    ).toEqual([sale, back, rest])
  })

  it('come back to the purchases that they came from, into any warehouse, and only once', async () => {
    const [first, second] = [
      await saved(purchaseOrder.save(us.purchase(30, 50))),
      await saved(purchaseOrder.save(us.purchase(30, 54))),
    ]
    const sale = await saved(
      salesOrder.save(
        us.toCustomer(
          us.drawn(60, [
            [first, 30],
            [second, 20],
          ]),
        ),
      ),
    )
    const takeBack = (weight: number) => ({
      ...us.toCustomer(us.drawn(60, [[sale, weight]])),
      storageId: us.storageIds[1],
    })
    // The 40 kg are handed back in the order in which the sale drew them: the first purchase gets
    // its 30 and the second the other 10. The list that follows relies on this split.
    const back = await saved(salesReturn.save(takeBack(40)))

    const { list } = await done(
      sourceDocuments.purchases({
        scenes: 2,
        goodsId: us.goodsIds[0],
        storageId: us.storageIds[1],
        sortFlag: 6,
      }),
    )
    expect(list).toMatchObject([
      { orderId: first, currentWeight: 30 },
      { orderId: second, currentWeight: 10 },
    ])
    // The sale had 50 kg and 40 are back, so 10 can still be returned and 10.5 is half a kilo too
    // much.
    expect((await salesReturn.save(takeBack(10.5))).message).toBe('牛腱最多可退10kg')
    expect((await salesReturn.save({ ...takeBack(1), customerId: us.customerIds[1] })).message).toContain(
      '不属于所选客户',
    )

    const loaded = await done(salesReturn.load(back))
    expect(loaded.goodsInfo[0]!.associatedDocumentDetails).toMatchObject([
      { salesOrderId: sale, changeWeight: 40, currentWeight: 50 },
    ])
    // Saving the loaded return again must not count it twice. Its own 40 kg are open again while
    // it is being changed, which is why it was loaded with 50 available, and the warehouse still
    // holds 40 afterwards.
    await saved(salesReturn.save({ ...loaded, scenes: 5 }))
    expect(await stock(us.storageIds[1])).toBe(40)

    // The purchase offers for a return only what lies in its own warehouse.
    const [{ remainingWeight = 0 } = {}] = (await done(purchaseOrder.load(second))).goodsInfo
    // The second purchase has 30 − 20 = 10 kg in its own warehouse. The 10 that came back lie in
    // the other one and are left out, in the loaded document as well as in the list.
    const rows = (await done(purchaseOrder.list({}))).pageInfo!.list
    expect([remainingWeight, rows.find(({ id }) => id === second)?.remainingWeightDesc]).toEqual([10, '10'])
    await saved(purchaseReturn.save(us.toSupplier(us.drawn(54, [[second, remainingWeight]]))))
  })

  it('that were there at the start lie in the first warehouse, and can be sold once', async () => {
    const goodsId = us.goodsIds[1]
    // A source of null draws on the opening stock instead of on a purchase.
    const sell = (weight: number, storageId: string) =>
      salesOrder.save({ ...us.toCustomer(us.drawn(60, [[null, weight]], goodsId)), storageId })
    const offered = () =>
      Promise.all(
        us.storageIds.map(async storageId => (await done(goods.load(goodsId, { storageId }))).initialWeight),
      )
    expect((await sell(10, us.storageIds[1])).message).toBe('牛腩的初始库存不在所选店仓')

    const setInitialWeight = async (id: string, initialWeight: number) =>
      (await goods.save({ ...(await done(goods.load(id))), initialWeight })).message
    // Every article gets a purchase first, to show that buying alone doesn't lock an opening stock
    // that exists. The first article has none and has been traded, so it can no longer be given
    // one.
    for (const id of us.goodsIds) await saved(purchaseOrder.save(us.purchase(10, 50, id)))
    for (const weight of [0, 120])
      expect(await setInitialWeight(goodsId, weight), 'none of it is sold yet').toBe('操作成功')
    expect(await setInitialWeight(us.goodsIds[0], 5), 'traded without any').toContain('无法修改初始库存')
    await saved(sell(90, us.storageIds[0]))
    // 120 − 90 = 30 kg are left of the opening stock. The 10 kg bought above are a separate lot,
    // so they neither show up here nor help the sale of 30.5.
    expect(await offered()).toEqual([30, 0])
    expect((await sell(30.5, us.storageIds[0])).message).toBe('初始库存中“牛腩”库存不足，剩余30kg')

    expect(await setInitialWeight(goodsId, 9000)).toContain('无法修改初始库存')
    // With the opening weight sent back as it was loaded, other fields of a sold article can still
    // be edited.
    await done(goods.save({ ...(await done(goods.load(goodsId))), memo: '换新包装' }))
  })

  it('count in no total while they are a draft', async () => {
    await saved(purchaseOrder.save(us.purchase(10, 50)))
    // The draft is a row of the list, hence a total of 2, but its 99 kg are missing from both
    // sums: 10 × 50 = 500.
    await saved(purchaseOrder.save({ ...us.purchase(99, 50), scenes: 1 }))
    expect(await done(purchaseOrder.list({}))).toMatchObject({
      pageInfo: { total: 2 },
      totalAmountDesc: '500.00',
      totalWeightDesc: '10',
    })
  })

  it('are corrected after a count, in their own warehouse and never below nothing', async () => {
    const purchase = await saved(purchaseOrder.save(us.purchase(100, 50)))
    await saved(us.adjust(purchase, -12))
    // A count moves the weight, 100 − 12 = 88, and leaves the debt to the supplier at 5000. That
    // makes 88 the most that a further correction may take away.
    expect([await stock(), await payable()]).toEqual([88, 5000])
    expect((await us.adjust(purchase, -88.5)).message).toContain('库存不足')
    expect((await us.adjust(purchase, 5, { storageId: us.storageIds[1] })).message).toContain('不在所选店仓')
  })
})

describe('a futures contract', () => {
  it('goes from a draft to the cold store, and is sold on the way', async () => {
    const id = await saved(futuresPurchase.save({ ...us.contract(200, 5), scenes: 1 }))
    const draft = await done(futuresPurchase.load(id))
    expect(draft).toMatchObject({ stageType: null, stageTypeDesc: '草稿', orderAmountPayment: 8301.44 })
    expect(draft).toMatchObject({ tariffRate: 12, tariffRateDesc: '12', vatRate: 9, vatRateDesc: '9' })
    // Scene 4 posts the draft. This has to come before the sale, since the contract has nothing to
    // sell ahead until it is posted.
    await saved(futuresPurchase.save({ ...draft, scenes: 4 }))
    const sale = await saved(futuresSale.save(us.saleAhead(id, 120, 55)))
    expect((await futuresSale.save(us.saleAhead(id, 81, 55))).message).toBe(
      `${draft.orderNo}中“牛腱”库存不足，剩余80kg`,
    )
    expect(await done(futuresSale.statistics())).toMatchObject({
      totalNumberOnWayDesc: '120',
      totalOrderQuantityOnWay: 1,
    })
    // The 80 kg are 200 bought less 120 sold ahead, all still at sea. The warehouse therefore
    // shows 0, although the whole contract is already owed.
    expect([await stock(), await stock(us.storageIds[0]), await payable()]).toEqual([80, 0, 8301.44])

    await done(us.moveTo(id, 50))
    // The contract moved to 50, while the sale reports 40, with signing and shipping as its
    // stages. Its line shows 200 kg because its own 120 count as open beside the 80 left.
    expect(await done(futuresSale.load(sale))).toMatchObject({
      stageType: 40,
      goodsInfo: [{ remainingWeight: 200 }],
    })
    expect(
      (await done(futures.stages({ orderId: sale, scenes: 2 })))?.map(stage => stage.stageTypeDesc),
    ).toEqual(['已签约', '已发货'])
    expect((await salesReturn.save(us.toCustomer(us.drawn(55, [[sale, 5]])))).message).toContain('还未入库')

    // From 50 the contract can't jump to 90. Reaching 80 puts the goods into the warehouse, and
    // from then on spot sales and returns may draw on them.
    expect((await us.moveTo(id, 90)).message).toBe('订单状态不正确')
    await done(us.moveTo(id, 80))
    expect(await done(futuresPurchase.statistics())).toMatchObject({ totalOrderQuantityOnWayDesc: '0' })
    await saved(salesOrder.save(us.toCustomer(us.drawn(58, [[id, 30]]))))
    await saved(salesReturn.save(us.toCustomer(us.drawn(55, [[sale, 5]]))))
    // 80 kg arrived unsold, 30 went out by the spot sale and 5 came back from the sale made ahead:
    // 80 − 30 + 5 = 55. With those movements in place, the arrival can't be undone.
    expect(await stock(us.storageIds[0])).toBe(55)
    expect((await us.moveTo(id, 70)).message).toContain('无法撤销入库')
  })

  it('takes an exact fee below 0 from a supplement only', async () => {
    const id = await saved(futuresPurchase.save(us.contract(200, 5)))
    const exact = { ...us.contract(200, 5), isExactAmount: 1 as const, tax: 500, otherFeeAmount: -20 }
    for (const [scenes, orderAmountPayment] of [
      [6, 480],
      [5, 500],
    ] as const) {
      // The key is built inside the loop because the first save changes the version. The
      // supplement (6) counts the fee, 500 − 20 = 480, and the change by force (5) leaves it out,
      // so 500 remain.
      await saved(futuresPurchase.save({ ...exact, ...keyOf(id), scenes }))
      expect(await done(futuresPurchase.load(id))).toMatchObject({ orderAmountPayment })
    }
  })

  it('is supplemented, as long as enough is left for what was sold and paid', async () => {
    const id = await saved(futuresPurchase.save(us.contract(200, 5)))
    const sale = await saved(futuresSale.save(us.saleAhead(id, 120, 55)))
    const paid = await settled(payment, us.settlement(us.supplierIds[0], 3000, { [id]: 3000 }))
    const supplement = (weight: number, rest = {}) =>
      futuresPurchase.save({ ...us.contract(weight, 5), ...keyOf(id), scenes: 6, ...rest })
    const exact = {
      isExactAmount: 1,
      depositAmount: 100,
      finalPaymentAmount: '300',
      tax: 50.5,
      otherFeeAmount: 20,
    }

    // 120 kg are sold, so a weight of 119 would leave the sale one short, and the sale is named as
    // the obstacle.
    expect(namedIn(await done(supplement(119)))).toEqual([sale])
    // The weight is enough this time, but the exact amounts add up to 100 + 300 + 50.5 + 20 =
    // 470.5, less than the 3000 already paid, so the payment stands in the way.
    expect(namedIn(await done(supplement(200, exact)))).toEqual([paid])
    // A deposit of 6000 raises the total to 6,370.5, and 3,370.5 stay open after the payment. The
    // request also asks for `isNeedJr`, which a posted contract doesn't take over, so it is read
    // back as 0.
    await saved(supplement(150, { ...exact, depositAmount: 6000, isNeedJr: 1 }))
    expect(await done(futuresPurchase.load(id))).toMatchObject({
      stageType: 10,
      isNeedJr: 0,
      paidAmount: 3000,
      amountToBeSettled: 3370.5,
    })

    await done(futuresPurchase.copy(id))
    // The copy is the newest entry in the books, and its amount is an estimate again: 150 kg of a
    // contract that costs 8,301.44 for 200 make 6,226.08, plus the fee of 20 that was kept.
    const copy = await done(futuresPurchase.load(us.books.trades.at(-1)!.id))
    expect(copy).toMatchObject({ stageTypeDesc: '草稿', isExactAmount: 0, orderAmountPayment: 6246.08 })
  })

  it('is sold with lines only, and the sale’s supplement stays with it', async () => {
    const id = await saved(futuresPurchase.save(us.contract(200, 5)))
    const other = await saved(futuresPurchase.save(us.contract(200, 6)))
    expect((await futuresSale.save({ ...us.saleAhead(id, 1, 55), goodsInfo: [] })).message).toBe('请选择商品')
    const sale = await saved(futuresSale.save(us.saleAhead(id, 120, 55)))
    const supplement = (contract: string) =>
      futuresSale.save({ ...us.saleAhead(contract, 100, 55), ...keyOf(sale), scenes: 6 })
    // A supplement may lower the weight from 120 to 100, but only on the contract that the sale
    // was made from, even though the other one has enough goods.
    expect((await supplement(other)).message).toContain('不能更换')
    await saved(supplement(id))
  })

  it('that goes back whole leaves no debt', async () => {
    const id = await saved(futuresPurchase.save({ ...us.contract(26_350, 4.87), otherFeeAmount: 6500 }))
    await done(us.moveTo(id, 80))
    const { goodsInfo = [] } = returnPurchase(await done(futuresPurchase.load(id)))
    goodsInfo.forEach(deriveDrawnLine)
    // A fee of 6500 spread over 26,350 kg gives no round price per kilo, so a rounded price times
    // the weight could miss the total by some cents. The return must match the debt exactly, or a
    // remainder would stay in the supplier's account.
    expect(Number(goodsInfo[0]!.changeGoodsAmount)).toBe(await payable())
    await saved(purchaseReturn.save(us.toSupplier(...goodsInfo)))
    expect([await stock(), await payable()]).toEqual([0, 0])
  })

  it.each([
    [{ orderDate: '2025-02-30' }, '日期格式不正确'],
    [{ country: 77 }, '请选择期货来源'],
    [{ tariffRate: -1 }, '汇率、税率和金额不能小于0'],
    [{ currentRate: 0 }, '应付金额必须大于0'],
  ])('is refused with %j', async (fields, message) => {
    // Each row spoils one field of an otherwise good contract. A rate of 0 passes as a rate but
    // makes the amount 0, and the message is therefore about the amount.
    expect((await futuresPurchase.save({ ...us.contract(200, 5), ...fields })).message).toBe(message)
  })

  it('needs the dates of its stages, and takes its deposit from them', async () => {
    const id = await saved(futuresPurchase.save(us.contract(200, 5)))
    const list = [{ stageType: 30 as const, depositAmount: '2500', attachmentInfo: [] }]
    // Moving to 40 fails because the list brings details for stage 30 alone. The refusal leaves
    // the contract unchanged, so the next request can start from the same state and carry its
    // deposit over as a number.
    expect((await futures.changeStage({ ...keyOf(id), stageType: 40, list })).message).toBe('发货日期未填写')
    await done(futures.changeStage({ ...keyOf(id), stageType: 30, list }))
    expect((await done(futuresPurchase.load(id))).depositAmount).toBe(2500)
  })

  it('is taxed by goods and country', async () => {
    expect(await done(rates.taxes({ hscode: '0202300090', country: '巴西' }))).toEqual({
      tariffRate: 12,
      vatRate: 9,
    })
    expect(await done(rates.taxes({ hscode: '0204420000', country: '新西兰' }))).toMatchObject({
      tariffRate: 0,
    })
  })
})

describe('money', () => {
  let first: string, second: string
  beforeEach(async () => {
    // Starting point for every test in this group: 100 × 50 = 5000 owed to the supplier, and two
    // sales of 10 × 60 = 600 and 20 × 60 = 1200, together 1800 owed by the customer.
    const purchase = await saved(purchaseOrder.save(us.purchase(100, 50)))
    first = await saved(salesOrder.save(us.toCustomer(us.drawn(60, [[purchase, 10]]))))
    second = await saved(salesOrder.save(us.toCustomer(us.drawn(60, [[purchase, 20]]))))
  })
  const open = async () =>
    (await done(bills.list({ orderCategory: 2, orderType: 2, sortFlag: 6 }))).list.map(
      row => row.originAmount,
    )

  it('settles several documents out of several accounts, and a reversal moves it all back', async () => {
    // The accounts and the amount let off have to make up the settlement: 900 + 90.5 + 9.5 = 1000,
    // which is also 600 + 400 on the documents. The 9.5 lowers the debt without reaching an
    // account.
    const split = {
      accountDtos: [
        { accountId: us.bank, amount: '900' },
        { accountId: us.cash, amount: 90.5 },
      ],
      amountOff: 9.5,
    }
    const id = await settled(collection, {
      ...us.settlement(us.customerIds[0], 1000, { [first]: 600, [second]: 400 }),
      ...split,
    })
    expect([await open(), await receivable(), await balances()]).toEqual([
      [800],
      800,
      ['90.50', '0.00', '0.00', '100,900.00'],
    ])
    expect((await done(salesOrder.load(first))).salesOrderStatus).toBe(30)
    expect(await done(salesOrder.settlements(second))).toMatchObject([{ actualInfundAmountDesc: '400.00' }])
    // Past the declaration, to see the gateway's own names.
    expect(await done(httpGet(collection.load.declaration.path.replace(':id', id)))).toMatchObject({
      financeInfundOrderStatus: 20,
      payerName: '客户甲',
      actualInfundAmountDesc: '1,000.00',
      erpFmInfundOrderVos: [{ orderActualInfundAmount: 600 }, { originAmountDesc: '1,200.00' }],
    })

    await done(collection.reverse(keyOf(id)))
    expect([await open(), await receivable(), await balances()]).toEqual([
      [600, 1200],
      1800,
      ['0.00', '0.00', '0.00', '100,000.00'],
    ])
    // The key is up to date, so it is the status that refuses a second reversal. Otherwise the
    // money would be moved back twice.
    expect((await collection.reverse(keyOf(id))).message).toContain('状态已变更')
    // A reversed settlement no longer protects its documents from deletion, yet it can still be
    // loaded itself, with status 30.
    expect(await done(salesOrder.remove(byForce(first)))).toEqual({})
    expect(await done(collection.load(id))).toMatchObject({ settlementStatus: 30 })
  })

  it('has nothing to do with a document of which it pays nothing', async () => {
    // The line with 0 must leave no link to the second sale, since a settlement naming a document
    // would block its deletion.
    await settled(collection, us.settlement(us.customerIds[0], 500, { [first]: 500, [second]: 0 }))
    expect(await done(salesOrder.settlements(second))).toEqual([])
    expect(await done(salesOrder.remove(byForce(second)))).toEqual({})
  })

  it('pays no more than is open, and what it paid itself is open again when it is changed', async () => {
    const pay = (amount: number) => us.settlement(us.customerIds[0], amount, { [first]: amount })
    const id = await settled(collection, pay(500))
    expect((await settle(collection, pay(100.001))).message).toContain('待结算金额为100.00')
    // Changing the collection frees its own 500 first, so the full 600 can be paid although just
    // 100 were open to a new one.
    await done(settle(collection, { ...pay(600), ...keyOf(id) }))
    expect(await open()).toEqual([1200])
    await done(collection.remove({ deletedDtos: [keyOf(id)] }))
    expect(await open()).toEqual([600, 1200])
  })

  // Each case bends one valid collection of 100. The negative account is paired with 150 so that
  // the sum still fits and the sign alone is at fault; the last case sends a sale to the payment
  // side.
  it.each<[string, () => Partial<Settlement>, SettlementApi?]>([
    ['必须等于', () => ({ amountOff: 1 })],
    [
      '不能小于0',
      () => ({
        accountDtos: [
          { accountId: us.bank, amount: 150 },
          { accountId: us.cash, amount: -50 },
        ],
      }),
    ],
    ['不能用此收款单结算', () => ({ partnerId: us.customerIds[1] })],
    ['不能用此付款单结算', () => ({}), payment],
  ])('is refused with "%s"', async (message, change, api = collection) => {
    expect(
      (await settle(api, { ...us.settlement(us.customerIds[0], 100, { [first]: 100 }), ...change() }))
        .message,
    ).toContain(message)
  })

  it('paid in advance lowers the debt and leaves the documents open', async () => {
    await settled(payment, us.settlement(us.supplierIds[0], 6000))
    // 5000 owed less 6000 paid gives −1000, a credit with the supplier. No document is named in
    // the settlement, so none is paid by it.
    expect(await payable()).toBe(-1000)
    expect(await done(httpPost(payment.list.declaration.path, { isOrderRel: false }))).toMatchObject({
      paymentVos: { list: [{ payeeName: '供应商甲', financePaymentOrderStatusDesc: '已过账' }] },
      actualPayAmountTotalDesc: '6,000.00',
    })
  })
})
