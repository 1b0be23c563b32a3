/** Sales and purchases by day, month, quarter or year, up to a last day. */
import * as purchaseApi from '../../../src/api/erp/purchaseReport.ts'
import * as salesApi from '../../../src/api/erp/salesReport.ts'
import dayjs from 'dayjs'
import { RowSpan, type DailyQuery } from '../../../src/api/erp/reportQueries.ts'
import { toDate } from '../bodies.ts'
import type { BooksContext, BooksRouter } from '../context.ts'
import type { PartnerKind } from '../documentKinds.ts'
import { round, showWeight, showYuan } from '../figures.ts'
import { dayOf, down, isBetween } from '../../lists.ts'
import { movesWith, stockMovesOf, sumPurchases, sumSales, type StockMove } from '../stock.ts'
import { groupBy, sortByField } from './rows.ts'

type Query = Partial<DailyQuery>

/** Labels sort as their periods do. */
const spans = {
  1: { labelOf: (day: string) => day, step: [1, 'day'] },
  2: { labelOf: (day: string) => day.slice(0, 7), step: [1, 'month'] },
  3: {
    labelOf: (day: string) => `${day.slice(0, 4)}-Q${Math.ceil(Number(day.slice(5, 7)) / 3)}`,
    step: [3, 'month'],
  },
  4: { labelOf: (day: string) => day.slice(0, 4), step: [12, 'month'] },
} as const

/** More points than these are noise on a phone; the table has them all. */
const MOST_POINTS = 31

const spanOf = ({ dayType }: Query): RowSpan => (dayType && dayType in spans ? dayType : RowSpan.day)
const lastDayOf = (partner: PartnerKind, { endDate, createDate }: Query) =>
  toDate(partner === 'customer' ? endDate : createDate)
const movesOf = ({ books }: BooksContext, partner: PartnerKind, query: Query) =>
  movesWith(stockMovesOf(books), partner).filter(({ date }) =>
    isBetween(date, null, lastDayOf(partner, query)),
  )
const bySpan = (moves: StockMove[], span: RowSpan) => groupBy(moves, ({ date }) => spans[span].labelOf(date))

/** The latest periods without a gap, the oldest first; none before the first document. */
function pointsOf(context: BooksContext, partner: PartnerKind, query: Query) {
  const periods = bySpan(movesOf(context, partner, query), spanOf(query))
  const { labelOf, step } = spans[spanOf(query)]
  const last = dayjs(lastDayOf(partner, query) || context.now)
  const first = [...periods.keys()].toSorted()[0]
  const labels = Array.from({ length: MOST_POINTS }, (_, back) =>
    labelOf(dayOf(+last.subtract(back * step[0], step[1]))),
  )
    .filter(label => first && label >= first)
    .toReversed()
  return { labels, moves: labels.map(label => periods.get(label) ?? []) }
}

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
  const { labels, moves } = pointsOf(context, 'customer', query)
  const sums = moves.map(sumSales)
  return {
    xaxisArray: labels,
    profitAxisArray: sums.map(({ profit }) => round(profit, 2)),
    actualYAxisArray: sums.map(({ amount }) => round(amount, 2)),
  }
}

function chartPurchases(context: BooksContext, query: Query) {
  const { labels, moves } = pointsOf(context, 'supplier', query)
  const sums = moves.map(sumPurchases)
  return {
    xaxisArray: labels,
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
