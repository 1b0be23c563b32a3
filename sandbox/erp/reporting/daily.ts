/** Sales and purchases by day, month, quarter or year, up to a last day. */
import * as purchaseApi from '../../../src/api/erp/purchaseReport.ts'
import * as salesApi from '../../../src/api/erp/salesReport.ts'
import { RowSpan, type DailyQuery } from '../../../src/api/erp/reportQueries.ts'
import { toDate } from '../bodies.ts'
import type { BooksContext, BooksRouter } from '../context.ts'
import type { PartnerKind } from '../documentKinds.ts'
import { round, showWeight, showYuan } from '../figures.ts'
import { down, isBetween, up } from '../../lists.ts'
import { movesWith, stockMovesOf, sumPurchases, sumSales, type StockMove } from '../stock.ts'
import { groupBy, sortByField } from './rows.ts'

type Query = Partial<DailyQuery>

/** What a period is called. The names sort as the periods do. */
const labels = {
  1: (day: string) => day,
  2: (day: string) => day.slice(0, 7),
  3: (day: string) => `${day.slice(0, 4)}-Q${Math.ceil(Number(day.slice(5, 7)) / 3)}`,
  4: (day: string) => day.slice(0, 4),
}

/** More points than these are noise on a phone; the table has them all. */
const MOST_POINTS = 31

const spanOf = ({ dayType }: Query): RowSpan => (dayType && dayType in labels ? dayType : RowSpan.day)
const lastDayOf = (partner: PartnerKind, { endDate, createDate }: Query) =>
  toDate(partner === 'customer' ? endDate : createDate)
const movesOf = ({ books }: BooksContext, partner: PartnerKind, query: Query) =>
  movesWith(stockMovesOf(books), partner).filter(({ date }) =>
    isBetween(date, null, lastDayOf(partner, query)),
  )
const bySpan = (moves: StockMove[], span: RowSpan) => groupBy(moves, ({ date }) => labels[span](date))

/** The latest periods that have documents, the oldest first. */
const pointsOf = (context: BooksContext, partner: PartnerKind, query: Query) =>
  [...bySpan(movesOf(context, partner, query), spanOf(query))]
    .toSorted(up(([label]) => label))
    .slice(-MOST_POINTS)

/** The periods that have documents, the newest first. A month unfolds into days, a longer one into months. */
function rowsOf<Row extends object>(
  moves: StockMove[],
  query: Query,
  toRow: (label: string, moves: StockMove[]) => Row,
  childrenField: string,
) {
  const list = (moves: StockMove[], span: RowSpan, childSpan?: RowSpan): Row[] =>
    sortByField(
      [...bySpan(moves, span)].toSorted(down(([label]) => label)).map(([label, moves]) => ({
        ...toRow(label, moves),
        ...(childSpan && { [childrenField]: list(moves, childSpan) }),
      })),
      query,
    )
  return list(moves, spanOf(query), ({ 1: undefined, 2: 1, 3: 2, 4: 2 } as const)[spanOf(query)])
}

function chartSales(context: BooksContext, query: Query) {
  const points = pointsOf(context, 'customer', query)
  const sums = points.map(([, moves]) => sumSales(moves))
  return {
    xaxisArray: points.map(([label]) => label),
    profitAxisArray: sums.map(({ profit }) => round(profit, 2)),
    actualYAxisArray: sums.map(({ amount }) => round(amount, 2)),
  }
}

function chartPurchases(context: BooksContext, query: Query) {
  const points = pointsOf(context, 'supplier', query)
  const sums = points.map(([, moves]) => sumPurchases(moves))
  return {
    xaxisArray: points.map(([label]) => label),
    actualAmountYAxisArray: sums.map(({ amount }) => round(amount, 2)),
    actualWeightAxisArray: sums.map(({ weight }) => weight),
  }
}

function toSalesRow(date: string, moves: StockMove[]) {
  const { weight, amount, profit } = sumSales(moves)
  return {
    date,
    actualWeightTotalDesc: showWeight(weight),
    actualAmountTotalDesc: showYuan(amount),
    profitAmountTotalDesc: showYuan(profit),
  }
}

function toPurchaseRow(createDateDesc: string, moves: StockMove[]) {
  const { weight, amount } = sumPurchases(moves)
  return { createDateDesc, weightDesc: showWeight(weight), totalAmountDesc: showYuan(amount) }
}

const listSales = (context: BooksContext, query: Query) =>
  rowsOf(movesOf(context, 'customer', query), query, toSalesRow, 'logListVos')
const listPurchases = (context: BooksContext, query: Query) =>
  rowsOf(movesOf(context, 'supplier', query), query, toPurchaseRow, 'tableDetailVoList')

export function serveDailyReports({ serve }: BooksRouter) {
  serve(salesApi.dailyChart, chartSales)
  serve(salesApi.dailyRows, listSales)
  serve(purchaseApi.dailyChart, chartPurchases)
  serve(purchaseApi.dailyRows, listPurchases)
}
