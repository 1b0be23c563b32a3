/** The business home: which cards it shows, and their figures, all computed from the documents. */
import * as homepageApi from '../../src/api/erp/homepage.ts'
import * as operationReportApi from '../../src/api/erp/operationReport.ts'
import dayjs from 'dayjs'
import type { HomepageConfig } from '../../src/api/erp/homepage.ts'
import type {
  AnalysisInfo,
  DayType,
  ManageInfo,
  PurchaseInfo,
  SaleInfo,
} from '../../src/api/erp/operationReport.ts'
import { Refusal } from '../router.ts'
import { stamp, type Books, type Trade } from './books.ts'
import type { BooksRouter, BooksContext } from './context.ts'
import { showMoney, showWeight, sumOf } from './figures.ts'
import { dayOf, isBetween } from './lists.ts'
import {
  amountDueOf,
  costOf,
  customerDebt,
  feesOf,
  holdingsOf,
  isPosted,
  stockValue,
  stockWeight,
  supplierDebt,
  unsettledOf,
  weightOf,
  type Holding,
} from './stock.ts'

/** First and last day of the period, and of the one before. */
function periodsOf(now: number, dayType: DayType = 1) {
  const today = dayjs(now)
  const months = { 2: 1, 3: 3, 4: 12 }[dayType as 2 | 3 | 4]
  if (!months) return [today, today.subtract(1, 'day')].map(day => [dayOf(+day), dayOf(+day)] as const)
  const start = today.startOf('month').subtract(today.month() % months, 'month')
  return [start, start.subtract(months, 'month')].map(
    first => [dayOf(+first), dayOf(+first.add(months, 'month').subtract(1, 'day'))] as const,
  )
}

/** A figure with its text and its change since the period before, under the names of the gateway. */
function compare<Name extends string>(
  name: Name,
  [now = 0, before = 0]: number[],
  show: (value: number) => string = value => showMoney(value.toFixed(2)),
) {
  const change = before ? ((now - before) / Math.abs(before)) * 100 : Math.sign(now) * 100
  return {
    [`${name}Desc`]: show(Number(now.toFixed(3))),
    [`${name}DayContrast`]: Number(change.toFixed(2)),
    [`${name}DayContrastDesc`]: `${change.toFixed(2)}%`,
  } as Record<`${Name}Desc` | `${Name}DayContrastDesc`, string> & Record<`${Name}DayContrast`, number>
}

const postedIn = (trades: Trade[], { now }: BooksContext, dayType?: DayType) =>
  periodsOf(now, dayType).map(([from, to]) =>
    trades.filter(trade => isPosted(trade) && isBetween(trade.orderDate, from, to)),
  )

const incomeOf = (sales: Trade[]) => sumOf(sales, sale => amountDueOf('salesOrder', sale))
const grossProfitOf = (books: Books, sales: Trade[]) =>
  incomeOf(sales) - sumOf(sales, sale => costOf(books, sale))

function reportSales(context: BooksContext, { dayType }: { dayType?: DayType }): SaleInfo {
  const { books } = context
  const periods = postedIn(books.sales, context, dayType)
  const weights = periods.map(sales => sumOf(sales, weightOf))
  const debts = periods.map(sales => sumOf(sales, sale => unsettledOf(books, 'salesOrder', sale)))
  return {
    ...compare('weight', weights, showWeight),
    ...compare('totalAmount', periods.map(incomeOf)),
    ...compare(
      'grossProfit',
      periods.map(sales => grossProfitOf(books, sales)),
    ),
    ...compare('debtAmount', debts),
    currentWeightDesc: showWeight(stockWeight(holdingsOf(books))),
  }
}

function reportBusiness(context: BooksContext, { dayType }: { dayType?: DayType }): ManageInfo {
  const { books } = context
  const periods = postedIn(books.sales, context, dayType)
  const costs = periods.map(sales => sumOf(sales, sale => costOf(books, sale)))
  const profits = periods.map(sales => grossProfitOf(books, sales))
  return {
    ...compare('profit', profits),
    ...compare('earn', periods.map(incomeOf)),
    ...compare('cost', costs),
    ...compare(
      'totalAmount',
      periods.map(sales => sumOf(sales, feesOf)),
    ),
  }
}

function reportPurchases(context: BooksContext, { dayType }: { dayType?: DayType }): PurchaseInfo {
  const { books } = context
  const periods = postedIn(books.purchases, context, dayType)
  const amounts = periods.map(rows => sumOf(rows, row => amountDueOf('purchaseOrder', row)))
  const debts = periods.map(rows => sumOf(rows, row => unsettledOf(books, 'purchaseOrder', row)))
  return {
    ...compare('totalAmount', amounts),
    ...compare(
      'grossProfit',
      periods.map(rows => sumOf(rows, weightOf)),
      showWeight,
    ),
    ...compare('shouldPay', debts),
  }
}

/** The last price that the goods were sold at; what they cost, as long as nobody has bought any. */
function marketPriceOf({ sales }: Books, { goodsId, unitCost }: Holding) {
  const sold = sales
    .filter(isPosted)
    .toSorted((a, b) => b.orderDate.localeCompare(a.orderDate))
    .flatMap(({ lines }) => lines)
    .find(line => line.goodsId === goodsId)
  return Number(sold?.unitAmount ?? unitCost)
}

/** Spot goods are all in stock: nothing is in transit. */
function analyse({ books }: BooksContext, scope: string): AnalysisInfo {
  const holdings = scope === '3' ? [] : holdingsOf(books)
  const market = sumOf(holdings, holding => holding.weight * marketPriceOf(books, holding))
  const cost = stockValue(holdings)
  const earn = Number((market - cost).toFixed(2))
  const earnRate = cost ? Number(((earn / cost) * 100).toFixed(2)) : 0
  return {
    totalMarkDesc: showMoney(market.toFixed(2)),
    totalCostDesc: showMoney(cost.toFixed(2)),
    earn,
    earnDesc: showMoney(earn),
    earnRate,
    earnRateDesc: `${earnRate.toFixed(2)}%`,
  }
}

function saveHomepage({ books, now }: BooksContext, body: Partial<HomepageConfig>) {
  const old = books.homepage
  if (old && (body.id !== old.id || body.version !== old.version))
    throw new Refusal('数据已被他人修改，请刷新后重试')
  const { moduleType1, moduleType2, moduleType3, moduleType4, moduleType5 } = body
  const { id, version } = old ?? stamp(books, now)
  books.homepage = {
    id,
    version: old ? Number(version) + 1 : version,
    moduleType1,
    moduleType2,
    moduleType3,
    moduleType4,
    moduleType5,
  }
  return null
}

export function serveReports({ serve }: BooksRouter) {
  serve(homepageApi.load, ({ books }) => books.homepage)
  serve(homepageApi.save, saveHomepage)
  serve(operationReportApi.sale, reportSales)
  serve(operationReportApi.manage, reportBusiness)
  serve(operationReportApi.purchase, reportPurchases)
  serve(operationReportApi.analysis, analyse)
  serve(operationReportApi.fund, ({ books }) => ({
    shouldReceiveDesc: showMoney(sumOf(books.customers, ({ id }) => customerDebt(books, id))),
    shouldPayDesc: showMoney(sumOf(books.suppliers, ({ id }) => supplierDebt(books, id))),
  }))
  serve(operationReportApi.inventory, ({ books }) => {
    const holdings = holdingsOf(books)
    return {
      inventoryWeightDesc: showWeight(stockWeight(holdings)),
      inventoryAmountDesc: showMoney(stockValue(holdings).toFixed(2)),
    }
  })
}
