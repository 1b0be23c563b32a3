import { beforeEach, describe, expect, it } from 'vitest'
import * as adjustment from '@/api/erp/adjustment'
import * as customer from '@/api/erp/customer'
import * as finance from '@/api/erp/financeReport'
import * as home from '@/api/erp/operationReport'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as purchases from '@/api/erp/purchaseReport'
import * as purchaseReturn from '@/api/erp/purchaseReturn'
import type { AnalysisQuery, DailyQuery, DayRange } from '@/api/erp/reportQueries'
import * as salesOrder from '@/api/erp/salesOrder'
import * as sales from '@/api/erp/salesReport'
import * as salesReturn from '@/api/erp/salesReturn'
import { collection, payment } from '@/api/erp/settlement'
import { purchaseAnalyses, salesAnalyses } from '@/pages/information/report/analyses'
import { purchaseDaily, salesDaily, type DailyKind } from '@/pages/information/report/dailyReports'
import { customerReconciliation, supplierReconciliation } from '@/pages/information/report/reconciliations'
import { done, startSandbox } from '../../testing.ts'
import { tradesOf } from '../books.ts'
import { round, sumOf } from '../figures.ts'
import { booksOf } from '../state.ts'
import { openCompany, saved, type Company } from '../testing.ts'

const TODAY = '2025-06-18'
const read = (text?: string) => Number(text?.replaceAll(',', ''))
const daily = (query?: Partial<DailyQuery>): DailyQuery => ({
  createDate: null,
  dayType: 1,
  type: 0,
  sortFlag: null,
  ...query,
})
/** The last point of a line, and the newest row's figure, by the names that the screen gives them. */
async function readDaily({ loadChart, loadRows, measures, columns }: DailyKind, query = daily()) {
  const { values } = (await done(loadChart(query)))!
  const [row] = (await done(loadRows(query)))!
  return {
    drawn: (name: string) => values[measures.findIndex(measure => measure[1] === name)]?.at(-1) ?? undefined,
    listed: (title: string) => String(row?.[columns.find(column => column.title === title)!.dataIndex]),
  }
}
const analysis = (query?: Partial<sales.SalesAnalysisQuery>): sales.SalesAnalysisQuery => ({
  dayType: 1,
  storageIds: [],
  sourceType: 1,
  endDate: '',
  sortFlag: 0,
  userId: 0,
  ...query,
})
const cash = (query?: Partial<finance.CashQuery>): finance.CashQuery => ({
  financeType: 1,
  accountIds: [],
  businessUserIds: [],
  userIds: [],
  userType: null,
  ...query,
})

describe('the figures of a year of trade', () => {
  /** The one number that all of these come to; sums of rounded rows may miss it by some fen. */
  function agreed(exact: (string | number | undefined)[], ...sums: number[]) {
    const [first = NaN, ...others] = exact.map(figure => read(String(figure)))
    expect(first).not.toBeNaN()
    expect(others).toEqual(others.map(() => first))
    for (const sum of sums) expect(Math.abs(sum - first)).toBeLessThan(0.1)
    return first
  }

  async function readAll(customerId: string) {
    const card = await done(home.sale({ dayType: 1 }))
    const today = await readDaily(salesDaily)
    const goods = await done(sales.byGoods(analysis({ sourceType: 2 })))
    const people = [await done(sales.byCustomer(analysis())), await done(sales.bySalesman(analysis()))]
    const profit = await done(finance.profit({ sourceType: 3, startDate: TODAY, endDate: TODAY }))
    const sold = agreed(
      [
        card.totalAmountDesc,
        today.listed('实际销售金额'),
        today.drawn('销售金额'),
        goods.actualSaleAmountTotal,
        profit.actualSaleAmountTotalDesc,
        ...people.map(table => table.actualSaleAmountTotalDesc),
      ],
      sumOf(goods.goodsRateVos!, slice => slice.actualSaleAmount),
      ...people.map(table => sumOf(table.customerAnalyseVos!, row => read(row.actualSaleAmountDesc))),
    )
    const earned = agreed([
      card.grossProfitDesc,
      today.listed('毛利'),
      today.drawn('毛利'),
      goods.profitAmountTotal,
      profit.profitAmountTotalDesc,
    ])

    const year: AnalysisQuery = { dayType: 4, storageIds: [] }
    const bought = await readDaily(purchaseDaily, daily({ dayType: 4 }))
    agreed([
      (await done(home.purchase({ dayType: 4 }))).totalAmountDesc,
      bought.listed('实际采购金额(¥)'),
      bought.drawn('实际采购金额'),
      (await done(purchases.shares({ ...year, type: 2 }))).totalDesc,
      (await done(purchases.byGoods({ ...year, type: 3 }))).purchaseAmount,
      (await done(purchases.bySupplier(year))).purchaseAmount,
    ])

    const owed = await done(purchases.bySupplier(year))
    agreed(
      [(await done(home.purchase({ dayType: 4 }))).shouldPayDesc, owed.purchaseAveragePrice],
      sumOf(owed.tableDetailVos!, row => read(row.purchaseAveragePriceDesc)),
    )

    const fund = await done(home.fund())
    const debts = await done(sales.reconciliation({ dataType: 1, keyword: '' }))
    const register = (await done(customer.list({ pageSize: 100 }))).customerDisplayVos!.list
    expect(
      Object.fromEntries(debts.customerReconciliationVos!.map(row => [row.customerName, row.endInfundDesc])),
    ).toEqual(Object.fromEntries(register.map(row => [row.customerName, row.amountDesc])))
    const receivable = agreed([fund.shouldReceiveDesc, debts.endInfundTotalDesc])
    agreed([
      fund.shouldPayDesc,
      (await done(purchases.reconciliation({ dayType: 4, supplierName: '' }))).endShouldPayDesc,
      (await done(finance.balanceSheet({ balanceType: 2, endDate: TODAY }))).amountDesc,
    ])

    const balances = await done(finance.accountBalances())
    for (const { accountId, amountDesc } of balances.accountVos!)
      agreed([amountDesc, (await done(finance.accountDays(accountId))).bankBalanceAmountTotalDesc])
    const holdings = await done(
      home.holdings({ type: 1, sourceType: 1, createDateBegin: '', createDateEnd: '' }),
    )
    const stock = agreed(
      [(await done(home.inventory())).inventoryAmountDesc],
      sumOf(holdings.list!, row => read(row.totalCostDesc)),
    )
    const assets = agreed([
      (await done(finance.balanceSheet({ balanceType: 1, endDate: TODAY }))).amountDesc,
      round(stock + receivable + read(balances.bankBalanceAmountDesc), 3),
    ])
    return {
      sold,
      earned,
      assets,
      debt: read(register.find(row => row.customerId === customerId)?.amountDesc),
    }
  }

  it('agree, before and after a sale', async () => {
    const { state } = startSandbox('20001')
    const draft = tradesOf(booksOf(state, '601'), 'sale').findLast(
      ({ postedAt, orderDate, partnerId }) => !postedAt && partnerId && orderDate === TODAY,
    )!
    const before = await readAll(draft.partnerId!)

    await saved(salesOrder.save({ ...(await done(salesOrder.load(draft.id))), scenes: 4 }))
    const after = await readAll(draft.partnerId!)

    const { amountDue } = tradesOf(booksOf(state, '601'), 'sale').find(({ id }) => id === draft.id)!
    expect(amountDue).toBeGreaterThan(0)
    expect(after.sold - before.sold).toBeCloseTo(amountDue, 1)
    expect(after.debt - before.debt).toBeCloseTo(amountDue, 2)
    expect(after.assets - before.assets).toBeCloseTo(after.earned - before.earned, 1)
  })
})

describe('a few documents', () => {
  let us: Company
  let purchase: string

  /** 1,000 kg bought in March for 50; 20 kg sold in May and 100 kg today for 60; 5 kg of initial stock to the second customer. */
  beforeEach(async () => {
    us = await openCompany()
    purchase = await saved(purchaseOrder.save({ ...us.purchase(1000, 50), orderDate: '2025-03-31' }))
    await saved(
      salesOrder.save({ ...us.toCustomer(us.drawn(60, [[purchase, 20]])), orderDate: '2025-05-31' }),
    )
    await saved(salesOrder.save(us.toCustomer(us.drawn(60, [[purchase, 100]]))))
    await saved(
      salesOrder.save({
        ...us.toCustomer(us.drawn(44, [[null, 5]], us.goodsIds[1])),
        customerId: us.customerIds[1],
      }),
    )
  })

  it('fall into days, months and quarters, up to the last day that was asked for', async () => {
    const rowsOf = async (query: Partial<DailyQuery>) =>
      (await done(sales.dailyRows(daily(query)))).map(row => [
        row.date,
        row.actualAmountTotalDesc,
        row.logListVos?.map(({ date }) => date),
      ])
    expect(await rowsOf({ dayType: 2 })).toEqual([
      ['2025-06', '6,220.00', [TODAY]],
      ['2025-05', '1,200.00', ['2025-05-31']],
    ])
    expect(await rowsOf({ dayType: 3, sortName: 'date', sortType: 'asc' })).toEqual([
      ['2025-Q2', '7,420.00', ['2025-05', '2025-06']],
    ])
    expect(await rowsOf({ [salesDaily.dateField]: '2025-05-31' })).toEqual([
      ['2025-05-31', '1,200.00', undefined],
    ])
    expect(
      await done(purchases.dailyChart(daily({ dayType: 2, [purchaseDaily.dateField]: '2025-05-31' }))),
    ).toEqual({ xaxisArray: ['2025-03'], actualAmountYAxisArray: [50_000], actualWeightAxisArray: [1000] })
    expect((await done(sales.dailyChart(daily()))).xaxisArray).toEqual(['2025-05-31', TODAY])
    expect((await done(purchases.dailyChart(daily({ createDate: '2025-03-30' })))).xaxisArray).toEqual([])
  })

  it('are analysed by period, grouping and warehouse, and sorted by value', async () => {
    const amountsOf = async (query: Partial<sales.SalesAnalysisQuery>) =>
      (await done(sales.byGoods(analysis(query)))).goodsAnalyseVos!.map(row => [
        row.goodsName,
        row.actualSaleAmountDesc,
      ])
    expect(await amountsOf({ dayType: 5 })).toEqual([['', '7,420.00']])
    expect(await amountsOf({ sourceType: 2, sortName: 'actualSaleAmountDesc', sortType: 'asc' })).toEqual([
      ['牛腩', '220.00'],
      ['牛腱', '6,000.00'],
    ])
    const countIn = (storageIds: string[]) =>
      Promise.all(
        salesAnalyses.map(async ({ load }) => {
          const figures = await done(load({ dayType: 1, storageIds, grouping: 2 }))
          return figures!.rows.length
        }),
      )
    expect([await countIn([]), await countIn([us.storageIds[1]!])]).toEqual([
      [2, 2, 1],
      [0, 0, 0],
    ])
    const held = async (createDateBegin: string, type: home.HoldingScope = 1) =>
      (await done(home.holdings({ type, sourceType: 2, createDateBegin, createDateEnd: TODAY }))).list
    expect(await held('2025-03-31')).toMatchObject([
      { goodsName: '牛腱', totalCostDesc: '44,000.00', earnRateDesc: '20.00%' },
    ])
    expect([await held('2025-04-01'), await held('', 3)]).toEqual([[], []])
  })

  it.each([
    [1, '甲', ['1,200.00', '6,000.00', '7,200.00']],
    [2, '甲', ['0.00', '7,200.00', '7,200.00']],
    [4, '乙', ['500.00', '220.00', '720.00']],
    [1, '丙', ['0.00', '0.00', '0.00']],
  ] as const)('reconcile in period %i for %s', async (period, name, totals) => {
    const found = await done(customerReconciliation.load({ period, name }))
    expect(found?.totals).toEqual(totals)
  })

  it('leave a debt to the supplier, in their period and their warehouse', async () => {
    await saved(purchaseOrder.save({ ...us.purchase(10, 70), storageId: us.storageIds[1] }))
    const owed = async (query: AnalysisQuery) =>
      (await done(purchaseAnalyses[1]!.load({ ...query, grouping: 1 })))?.totals
    expect(await owed({ dayType: 4, storageIds: [] })).toMatchObject({ purchaseAveragePrice: 50_700 })
    expect(await owed({ dayType: 4, storageIds: [us.storageIds[0]] })).toMatchObject({
      purchaseAveragePrice: 50_000,
    })
    expect(await owed({ dayType: 2, storageIds: [] })).toMatchObject({ purchaseAveragePrice: 700 })

    // As the screen reads it: the totals in the order of their captions, a row in that of the columns.
    const { load, columns } = supplierReconciliation
    const { totals, rows } = (await done(load({ period: 1, name: '甲' })))!
    const debts = ['50,000.00', '700.00', '50,700.00']
    expect([totals, columns.map(({ dataIndex }) => rows?.[0]?.[dataIndex])]).toEqual([
      debts,
      ['供应商甲', ...debts],
    ])
  })

  it('show an adjustment with the amount that it has in its list', async () => {
    const feeInfo = [{ feeType: '运费', fee: 180 }]
    await saved(us.adjust(await saved(purchaseOrder.save({ ...us.purchase(100, 44.725), feeInfo })), 25))
    const [listed] = (await done(adjustment.list({})))!.list
    const [surplus] = await done(finance.conditionDocuments({ dataType: 2 }))
    expect([listed?.totalAmountChangeDesc, surplus?.orderVos?.[0]?.orderAmountDesc]).toEqual([
      '1,118.125',
      '1,118.125',
    ])
  })

  it('count as one of eight kinds of income and expenses, each with its documents', async () => {
    const sale = tradesOf(us.books, 'sale')[1]!.id
    await saved(salesReturn.save(us.toCustomer(us.drawn(60, [[sale, 10]]))))
    await saved(purchaseReturn.save(us.toSupplier(us.drawn(50, [[purchase, 8]]))))
    await done(us.adjust(purchase, 2))
    await done(us.adjust(purchase, -3))
    for (const [api, partnerId, amountOff] of [
      [payment, us.supplierIds[0], 7],
      [collection, us.customerIds[0], 9],
    ] as const)
      await done(api.save({ ...us.settlement(partnerId, 100), totalAmount: 100 + amountOff, amountOff }))

    const { infundVos = [], paymentVos = [], profitAmountTotalDesc } = await done(finance.condition({}))
    const entries = [...infundVos, ...paymentVos]
    expect(entries.map(({ amountDesc }) => read(amountDesc))).toEqual([
      7420, 100, 400, 7, 50_000, 150, 600, 9,
    ])
    expect(profitAmountTotalDesc).toBe('-42,832.00')
    for (const { sourceType, amountDesc, orderNumDesc } of entries) {
      const orders = (await done(finance.conditionDocuments({ dataType: sourceType }))).flatMap(
        group => group.orderVos!,
      )
      expect([orders.length, sumOf(orders, order => read(order.orderAmountDesc))]).toEqual([
        read(orderNumDesc),
        read(amountDesc),
      ])
    }
    expect(
      (await done(finance.condition({ startDate: '2025-04-01', endDate: '2025-05-31' })))
        .profitAmountTotalDesc,
    ).toBe('1,200.00')
  })

  it.each([
    ['2025-05-31', [{ orderCategoryDesc: '收款单（红冲）', orderDate: TODAY, orderAmountDesc: '-9.00' }]],
    ['2025-07-01', []],
  ])('take a discount of %s back, and not before it was given', async (settlementDate, inJune) => {
    const paid = us.settlement(us.customerIds[0], 100)
    await done(collection.save({ ...paid, totalAmount: 109, amountOff: 9, settlementDate }))
    const { id, version } = us.books.settlements.at(-1)!
    await done(collection.reverse({ id, version }))

    const listed = async (range: DayRange) =>
      (await done(finance.conditionDocuments({ dataType: 8, ...range }))).flatMap(({ orderVos }) => orderVos)
    expect(await listed({})).toEqual([])
    expect(await listed({ startDate: '2025-06-01', endDate: TODAY })).toMatchObject(inJune)
  })

  it('count in every balance of today, also when they are dated ahead', async () => {
    const orderDate = '2025-07-01'
    const sale = await saved(salesOrder.save({ ...us.toCustomer(us.drawn(60, [[purchase, 10]])), orderDate }))
    const paid = us.settlement(us.customerIds[0], 400, { [sale]: 400 })
    await done(collection.save({ ...paid, settlementDate: orderDate }))

    const balancesOn = async (endDate: string) =>
      (await done(finance.balanceSheet({ balanceType: 1, endDate }))).financeBalanceVos
        ?.slice(-3)
        .map(row => row.endAmountDesc)
    const { endInfundTotalDesc } = await done(sales.reconciliation({ dataType: 1, keyword: '' }))
    expect(endInfundTotalDesc).toBe('8,120.00')
    expect(await balancesOn(TODAY)).toEqual([
      (await done(finance.accountBalances())).accountVos!.at(-1)!.amountDesc,
      endInfundTotalDesc,
      (await done(home.inventory())).inventoryAmountDesc,
    ])
    expect((await done(home.fund())).shouldReceiveDesc).toBe(endInfundTotalDesc)
    expect(await balancesOn('2025-06-17')).toEqual(['100,000.00', '1,700.00', '53,000.00'])
  })

  it('move money, and a reversal moves it back on its own day', async () => {
    const accountDtos = [
      { accountId: us.bank, amount: 700 },
      { accountId: us.cash, amount: 300 },
    ]
    await done(
      collection.save({
        ...us.settlement(us.customerIds[0], 1000),
        accountDtos,
        settlementDate: '2025-06-01',
      }),
    )
    const { id, version } = us.books.settlements.at(-1)!
    await done(collection.reverse({ id, version }))

    expect((await done(finance.accountDays(us.bank))).logVos).toMatchObject([
      { date: TODAY, bankBalanceAmountDesc: '100,000.00', expendAmountDesc: '700.00' },
      { date: '2025-06-01', bankBalanceAmountDesc: '100,700.00', incomeAmountDesc: '700.00' },
    ])
    const flowsOf = async (query: Partial<finance.CashQuery>) =>
      (await done(finance.cashFlow(cash(query)))).infundVos!.map(
        row => `${row.orderCategoryDesc} ${row.amountDesc}`,
      )
    expect(await flowsOf({})).toEqual(['收款单 1,000.00'])
    expect(await flowsOf({ financeType: 2, accountIds: [us.cash] })).toEqual(['收款单（红冲） 300.00'])
    for (const query of [
      { startDate: '2025-06-02' },
      { userIds: [us.customerIds[1]] },
      { businessUserIds: ['20001'] },
    ])
      expect(await flowsOf(query)).toEqual([])
    const { financeBalanceVos } = await done(finance.balanceSheet({ balanceType: 1, endDate: '2025-06-01' }))
    expect(financeBalanceVos?.slice(-3).map(row => row.endAmountDesc)).toEqual([
      '100,700.00',
      '700.00',
      '53,000.00',
    ])
  })
})

it('a statement is refused to somebody whose menu lacks it', async () => {
  const { state } = startSandbox('20002')
  for (const role of state.uac.companies.flatMap(({ roles }) => roles)) role.menuIds = []
  for (const answer of [await finance.accountBalances(), await finance.accountDays('1')])
    expect(answer.message).toBe('您没有此操作的权限')
})
