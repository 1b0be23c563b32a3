/** The business home: which cards it shows, and their figures, all computed from the documents. */
import * as homepageApi from '../../src/api/erp/homepage.ts'
import * as operationReportApi from '../../src/api/erp/operationReport.ts'
import dayjs from 'dayjs'
import type { HomepageConfig } from '../../src/api/erp/homepage.ts'
import {
  DayType,
  type AnalysisInfo,
  type ManageInfo,
  type PurchaseInfo,
  type SaleInfo,
} from '../../src/api/erp/operationReport.ts'
import { Refusal } from '../router.ts'
import { feesOf } from './amounts.ts'
import { stamp, type Books } from './books.ts'
import type { BooksRouter, BooksContext } from './context.ts'
import { tradeKinds, type PartnerKind } from './documentKinds.ts'
import { showMoney, showWeight, showYuan, sumOf } from './figures.ts'
import { dayOf, isBetween } from '../lists.ts'
import { debtMovesOf, openAmountOf, sumAmounts } from './money.ts'
import {
  holdingsOf,
  marketValueOf,
  movesWith,
  stockMovesOf,
  stockValue,
  stockWeight,
  sumPurchases,
  sumSales,
  type Holding,
  type StockMove,
} from './stock.ts'

const MONTHS = {
  [DayType.today]: 0,
  [DayType.thisMonth]: 1,
  [DayType.thisQuarter]: 3,
  [DayType.thisYear]: 12,
}

/** First and last day of the period, and of the one before. */
export function periodsOf(now: number, dayType: DayType = DayType.today) {
  const today = dayjs(now)
  const months = MONTHS[dayType]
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
  show: (value: number) => string = showYuan,
) {
  const change = before ? ((now - before) / Math.abs(before)) * 100 : Math.sign(now) * 100
  return {
    [`${name}Desc`]: show(now),
    [`${name}DayContrast`]: Number(change.toFixed(2)),
    [`${name}DayContrastDesc`]: `${change.toFixed(2)}%`,
  } as Record<`${Name}Desc` | `${Name}DayContrastDesc`, string> & Record<`${Name}DayContrast`, number>
}

/** The moves of the period and of the one before. */
function movesIn({ books, now }: BooksContext, partner: PartnerKind, dayType?: DayType) {
  const moves = movesWith(stockMovesOf(books), partner)
  return periodsOf(now, dayType).map(([from, to]) => moves.filter(({ date }) => isBetween(date, from, to)))
}

const documentsOf = (moves: StockMove[]) => [...new Set(moves.flatMap(({ trade }) => trade ?? []))]

/** What is still open on the documents of these moves; a return counts against the others. */
export const sumOpen = (books: Books, moves: StockMove[]) =>
  sumOf(documentsOf(moves), trade => tradeKinds[trade.category].debt * openAmountOf(books, trade))

function reportSales(context: BooksContext, { dayType }: { dayType?: DayType }): SaleInfo {
  const { books } = context
  const periods = movesIn(context, 'customer', dayType)
  const sales = periods.map(sumSales)
  return {
    ...compare(
      'weight',
      sales.map(({ weight }) => weight),
      showWeight,
    ),
    ...compare(
      'totalAmount',
      sales.map(({ amount }) => amount),
    ),
    ...compare(
      'grossProfit',
      sales.map(({ profit }) => profit),
    ),
    ...compare(
      'debtAmount',
      periods.map(moves => sumOpen(books, moves)),
    ),
    currentWeightDesc: showWeight(stockWeight(holdingsOf(books))),
  }
}

function reportBusiness(context: BooksContext, { dayType }: { dayType?: DayType }): ManageInfo {
  const periods = movesIn(context, 'customer', dayType)
  const sales = periods.map(sumSales)
  return {
    ...compare(
      'profit',
      sales.map(({ profit }) => profit),
    ),
    ...compare(
      'earn',
      sales.map(({ amount }) => amount),
    ),
    ...compare(
      'cost',
      sales.map(({ cost }) => cost),
    ),
    ...compare(
      'totalAmount',
      periods.map(moves => sumOf(documentsOf(moves), feesOf)),
    ),
  }
}

function reportPurchases(context: BooksContext, { dayType }: { dayType?: DayType }): PurchaseInfo {
  const periods = movesIn(context, 'supplier', dayType)
  const purchases = periods.map(sumPurchases)
  return {
    ...compare(
      'totalAmount',
      purchases.map(({ amount }) => amount),
    ),
    ...compare(
      'grossProfit',
      purchases.map(({ weight }) => weight),
      showWeight,
    ),
    ...compare(
      'shouldPay',
      periods.map(moves => sumOpen(context.books, moves)),
    ),
  }
}

/** `scope` 2 is what lies in a warehouse, 3 what is on the way. */
export const holdingsIn = (books: Books, scope: string) =>
  holdingsOf(books).filter(({ storageId }) => scope !== (storageId ? '3' : '2'))

export function describeGain(books: Books, holdings: Holding[]): AnalysisInfo {
  const market = marketValueOf(books, holdings)
  const cost = stockValue(holdings)
  const earn = Number((market - cost).toFixed(2))
  const earnRate = cost ? Number(((earn / cost) * 100).toFixed(2)) : 0
  return {
    totalMarkDesc: showYuan(market),
    totalCostDesc: showYuan(cost),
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
  serve(operationReportApi.analysis, ({ books }, scope) => describeGain(books, holdingsIn(books, scope)))
  serve(operationReportApi.fund, ({ books }) => {
    const moves = debtMovesOf(books)
    const showDebt = (kind: PartnerKind) =>
      showMoney(sumAmounts(moves.filter(({ partner }) => partner === kind)))
    return { shouldReceiveDesc: showDebt('customer'), shouldPayDesc: showDebt('supplier') }
  })
  serve(operationReportApi.inventory, ({ books }) => {
    const holdings = holdingsOf(books)
    return {
      inventoryWeightDesc: showWeight(stockWeight(holdings)),
      inventoryAmountDesc: showYuan(stockValue(holdings)),
    }
  })
}
