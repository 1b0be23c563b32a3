/** Sales, purchases, profit and holdings, broken down by goods or by people. The largest amount comes first. */
import * as financeApi from '../../../src/api/erp/financeReport.ts'
import * as operationApi from '../../../src/api/erp/operationReport.ts'
import * as purchaseApi from '../../../src/api/erp/purchaseReport.ts'
import * as salesApi from '../../../src/api/erp/salesReport.ts'
import type { AnalysisQuery, DayRange, Grouping } from '../../../src/api/erp/reportQueries.ts'
import { findTrade, type Books, type Trade } from '../books.ts'
import type { BooksContext, BooksRouter } from '../context.ts'
import type { PartnerKind } from '../documentKinds.ts'
import { meanOf, round, showWeight, showYuan } from '../figures.ts'
import { down, isBetween, isOneOf } from '../../lists.ts'
import { sumAmounts } from '../money.ts'
import { partnerNameOf } from '../partners.ts'
import { describeGain, holdingsIn, sumOpen } from '../reports.ts'
import { movesWith, stockMovesOf, stockValue, sumPurchases, sumSales, type StockMove } from '../stock.ts'
import { daysOf, groupBy, groupByGoods, showPercent, sortByField, toSlices } from './rows.ts'

type Query = Partial<AnalysisQuery & { sourceType: Grouping | 0; type: Grouping }>

/**
 * The common start of the sales and purchase breakdowns: the moves with one kind of partner, in
 * the period and the warehouses of the query. Moves without a trade have to be gone after this, as
 * the grouping by people reads `trade` without a check.
 */
function movesOf({ books, now }: BooksContext, partner: PartnerKind, { dayType, storageIds }: Query) {
  const [from, to] = daysOf(now, Number(dayType))
  return movesWith(stockMovesOf(books), partner).filter(
    ({ date, storageId }) => isBetween(date, from, to) && isOneOf(storageIds, storageId),
  )
}

const amountOf = ({ moves }: { moves: StockMove[] }) => sumAmounts(moves)

/**
 * Both a missing grouping and 0 mean the first one, which `??` would not give for 0.
 */
const goodsGroupsOf = (books: Books, moves: StockMove[], grouping?: Grouping | 0) =>
  groupByGoods(books, moves, grouping || 1).toSorted(down(amountOf))

/** Each group with its latest document, which has the person's name. */
const peopleGroupsOf = (moves: StockMove[], person: 'partnerId' | 'businessUserId') =>
  [...groupBy(moves, ({ trade }) => trade![person]).values()]
    .map(moves => ({ moves, trade: moves.at(-1)!.trade! }))
    .toSorted(down(amountOf))

function showSales(moves: StockMove[]) {
  const { weight, amount, profit } = sumSales(moves)
  return {
    actualSaleWeightDesc: showWeight(weight),
    actualSaleAmountDesc: showYuan(amount),
    profitAmountDesc: showYuan(profit),
  }
}

function analyseSalesByGoods(context: BooksContext, query: Query) {
  const moves = movesOf(context, 'customer', query)
  // Table and chart share these groups, but the table may be sorted by another field afterwards,
  // while the chart starts from the largest amount.
  const groups = goodsGroupsOf(context.books, moves, query.sourceType)
  const rows = groups.map(({ names, moves }) => ({
    ...names,
    nationalFactory: names.origin,
    ...showSales(moves),
  }))
  // Summed from the moves themselves, not from the rows, whose figures are already text.
  const { weight, amount, profit } = sumSales(moves)
  return {
    goodsAnalyseVos: sortByField(rows, query),
    goodsRateVos: toSlices(groups, amountOf).map(({ name, value }) => ({
      goodsName: name,
      actualSaleAmount: value,
    })),
    actualSaleAmountTotalChartDesc: showYuan(amount),
    actualSaleWeightTotal: weight,
    actualSaleAmountTotal: round(amount, 2),
    profitAmountTotal: round(profit, 2),
  }
}

/**
 * The first call fixes by whom to group and how to find the name; the function it returns is the
 * handler. The answer has the same fields for customers and salesmen, so `operator` may hold
 * either.
 */
const analyseSalesBy =
  (person: 'partnerId' | 'businessUserId', nameOf: (books: Books, trade: Trade) => string) =>
  (context: BooksContext, query: Query) => {
    const moves = movesOf(context, 'customer', query)
    const total = showSales(moves)
    return {
      customerAnalyseVos: peopleGroupsOf(moves, person).map(({ trade, moves }) => ({
        operator: nameOf(context.books, trade),
        ...showSales(moves),
      })),
      actualSaleWeightTotalDesc: total.actualSaleWeightDesc,
      actualSaleAmountTotalDesc: total.actualSaleAmountDesc,
      profitAmountTotalDesc: total.profitAmountDesc,
    }
  }

/**
 * The average is weighted: 100 at 50 and 300 at 54 give 21,200 for 400, so 53 and not 52.
 */
function showPurchases(moves: StockMove[]) {
  const { weight, amount } = sumPurchases(moves)
  return {
    weightDesc: showWeight(weight),
    purchaseAmountDesc: showYuan(amount),
    purchaseAveragePriceDesc: showYuan(meanOf(amount, weight)),
  }
}

/**
 * The same sums as numbers; the average is taken from the full amount, before that is rounded.
 */
function totalPurchases(moves: StockMove[]) {
  const { weight, amount } = sumPurchases(moves)
  return { weight, purchaseAmount: round(amount, 2), purchaseAveragePrice: round(meanOf(amount, weight), 2) }
}

function sharePurchases(context: BooksContext, query: Query) {
  const moves = movesOf(context, 'supplier', query)
  // The name of each slice goes under a field that depends on the grouping: type 2 gives
  // `goodsName`, type 3 `countryPlantNo`, and a missing type counts as 1.
  const field = ({ 1: 'goodsCategoryDesc', 2: 'goodsName', 3: 'countryPlantNo' } as const)[query.type ?? 1]
  const slices = toSlices(goodsGroupsOf(context.books, moves, query.type), amountOf)
  return {
    chartDetailVoList: slices.map(({ name, value }) => ({ [field]: name, totalAmount: value })),
    totalDesc: showYuan(sumAmounts(moves)),
  }
}

function analysePurchasesByGoods(context: BooksContext, query: Query) {
  const moves = movesOf(context, 'supplier', query)
  // The grouping of purchases comes in `type`, that of sales in `sourceType`.
  const rows = goodsGroupsOf(context.books, moves, query.type).map(({ names, moves }) => ({
    ...names,
    countryPlantNo: names.origin,
    ...showPurchases(moves),
  }))
  return { tableDetailVos: sortByField(rows, query), ...totalPurchases(moves) }
}

/** In the field of the average price stands what is still owed on these purchases. */
function analysePurchasesBySupplier(context: BooksContext, query: Query) {
  // In the rows and in the totals, the open sum has to be written after the spread, or the average
  // price from there would replace it.
  const moves = movesOf(context, 'supplier', query)
  return {
    tableDetailVos: peopleGroupsOf(moves, 'partnerId').map(group => ({
      supplierName: partnerNameOf(context.books, group.trade),
      ...showPurchases(group.moves),
      purchaseAveragePriceDesc: showYuan(sumOpen(context.books, group.moves)),
    })),
    ...totalPurchases(moves),
    purchaseAveragePrice: round(sumOpen(context.books, moves), 2),
  }
}

function analyseProfit({ books }: BooksContext, query: DayRange & { sourceType?: Grouping }) {
  // This query has its days as dates instead of a `dayType`, and names no warehouse, so `movesOf`
  // is not used.
  const moves = movesWith(stockMovesOf(books), 'customer').filter(({ date }) =>
    isBetween(date, query.startDate, query.endDate),
  )
  // The largest profit comes first here, not the largest amount. The sums are kept with the group,
  // so that the sort, the table and the chart all use the same ones.
  const groups = groupByGoods(books, moves, query.sourceType)
    .map(group => ({ ...group, ...sumSales(group.moves) }))
    .toSorted(down(({ profit }) => profit))
  const total = sumSales(moves)
  // The rate is a share of the sales, not of the cost: 1,500 on sales of 16,500 is about 9.1 per
  // cent, not 10.
  return {
    goodsVos: groups.map(({ names, amount, cost, profit }) => ({
      ...names,
      profitRateDesc: showPercent(profit, amount),
      actualSaleAmountDesc: showYuan(amount),
      actualPurchaseAmountDesc: showYuan(cost),
      profitAmountDesc: showYuan(profit),
    })),
    chartVos: toSlices(groups, ({ profit }) => profit).map(({ name, value }) => ({
      goodsName: name,
      amount: value,
    })),
    actualSaleAmountTotalDesc: showYuan(total.amount),
    actualPurchaseAmountTotalDesc: showYuan(total.cost),
    profitAmountTotalDesc: showYuan(total.profit),
  }
}

/** What is still held of the purchases of those days; initial stock is older than any day. */
function analyseHoldings({ books }: BooksContext, query: Partial<operationApi.HoldingsQuery>) {
  // The date of the purchase document decides, not that of a move, so a later sale does not bring
  // a lot into the range.
  const holdings = holdingsIn(books, String(query.type)).filter(({ purchaseId }) =>
    isBetween(findTrade(books, purchaseId)?.orderDate ?? '', query.createDateBegin, query.createDateEnd),
  )
  // Sorted before the rows are built, as the value of the stock is worked out from the moves,
  // which the rows no longer have.
  const list = groupByGoods(books, holdings, query.sourceType)
    .toSorted(down(({ moves }) => stockValue(moves)))
    .map(({ names, moves }) => ({
      ...names,
      countryDescPlantNo: names.origin,
      ...describeGain(books, moves),
    }))
  return { list }
}

export function serveAnalyses({ serve }: BooksRouter) {
  serve(salesApi.byGoods, analyseSalesByGoods)
  serve(salesApi.byCustomer, analyseSalesBy('partnerId', partnerNameOf))
  // A salesman's name is read from the latest document of the group; a customer's is first looked
  // up in the register.
  serve(
    salesApi.bySalesman,
    analyseSalesBy('businessUserId', (_, trade) => trade.businessUserName),
  )
  serve(purchaseApi.shares, sharePurchases)
  serve(purchaseApi.byGoods, analysePurchasesByGoods)
  serve(purchaseApi.bySupplier, analysePurchasesBySupplier)
  serve(financeApi.profit, analyseProfit)
  serve(operationApi.holdings, analyseHoldings)
}
