/** The figures on the pages of products, customers and suppliers: sums of the moves of stock and money. */
import * as memberApi from '../../src/api/erp/memberStatistics.ts'
import * as productApi from '../../src/api/erp/productStatistics.ts'
import type { MemberRange } from '../../src/api/erp/memberStatistics.ts'
import type { DayType } from '../../src/api/erp/operationReport.ts'
import type { TableQuery } from '../../src/api/erp/productStatistics.ts'
import type { Books, Trade } from './books.ts'
import type { BooksContext, BooksRouter } from './context.ts'
import type { PartnerKind, SettlementCategory } from './documentKinds.ts'
import { meanOf, showWeight, showYuan } from './figures.ts'
import { down, isBetween, isOneOf, up } from '../lists.ts'
import { cashMovesOf, sumAmounts } from './money.ts'
import { partnerNameOf } from './partners.ts'
import { groupBy } from './reporting/rows.ts'
import { periodsOf } from './reports.ts'
import {
  holdingsOf,
  movesWith,
  stockMovesOf,
  stockValue,
  stockWeight,
  sumPurchases,
  sumSales,
  type StockMove,
} from './stock.ts'

type Query = Partial<TableQuery>

/** One side of the trade: its three figures, in the order of their sort codes, and their texts. */
interface Side<Texts> {
  partner: PartnerKind
  sum: (moves: StockMove[]) => [number, number, number]
  show: (figures: [number, number, number]) => Texts
}

const purchases = {
  partner: 'supplier',
  sum(moves) {
    const { weight, amount } = sumPurchases(moves)
    return [weight, amount, meanOf(amount, weight)]
  },
  show: ([weight, amount, mean]) => ({
    purchaseWeightDesc: showWeight(weight),
    purchaseUnitAmountDesc: showYuan(amount),
    orderOriginMeanDesc: showYuan(mean),
  }),
} satisfies Side<object>

const sales = {
  partner: 'customer',
  sum(moves) {
    const { weight, amount, profit } = sumSales(moves)
    return [weight, amount, profit]
  },
  show: ([weight, amount, profit]) => ({
    actualSaleNumTotalDesc: showWeight(weight),
    actualSaleAmountTotalDesc: showYuan(amount),
    profitAmountTotalDesc: showYuan(profit),
  }),
} satisfies Side<object>

function productMoves(
  { books, now }: BooksContext,
  partner: PartnerKind,
  { id, dayType, storageIds }: Query,
) {
  const [from, to] = periodsOf(now, Number(dayType) as DayType)[0]!
  return movesWith(stockMovesOf(books), partner).filter(
    ({ goodsId, storageId, date }) =>
      goodsId === String(id) && isOneOf(storageIds, storageId) && isBetween(date, from, to),
  )
}

const totalsOf =
  <Texts>({ partner, sum, show }: Side<Texts>) =>
  (context: BooksContext, query: Query) =>
    show(sum(productMoves(context, partner, query)))

/** Whom a document counts for: an id, and the name to show. */
type Grouping = (trade: Trade, books: Books) => [id: string | null, name: string]

const byPartner: Grouping = (trade, books) => [trade.partnerId, partnerNameOf(books, trade)]
const bySalesman: Grouping = ({ businessUserId, businessUserName }) => [businessUserId, businessUserName]

function tableOf<Texts, Row>(
  { partner, sum, show }: Side<Texts>,
  groupOf: Grouping,
  toRow: (name: string, texts: Texts) => Row,
) {
  return (context: BooksContext, query: Query) => {
    const whose = ({ trade }: StockMove) => groupOf(trade!, context.books)
    const groups = groupBy(productMoves(context, partner, query), move => whose(move)[0])
    const rows = [...groups.values()].map(moves => ({ name: whose(moves[0]!)[1], figures: sum(moves) }))
    type Summed = (typeof rows)[number]
    const orders = ([0, 1, 2] as const).flatMap(place =>
      [down, up].map(order => order<Summed>(row => row.figures[place])),
    )
    return rows
      .toSorted(orders[Number(query.sortFlag) - 1] ?? up(row => row.name))
      .map(({ name, figures }) => toRow(name, show(figures)))
  }
}

const isInRange = (date: string, { startTime, endTime }: Partial<MemberRange>) =>
  isBetween(date, startTime?.slice(0, 10), endTime?.slice(0, 10))

/** What a partner's documents of goods came to, and his returns apart. */
function sumTrade(books: Books, partner: PartnerKind, range: Partial<MemberRange>) {
  const moves = movesWith(stockMovesOf(books), partner).filter(
    ({ trade, date }) => trade!.partnerId === String(range.id) && isInRange(date, range),
  )
  const isReturn = ({ trade }: StockMove) =>
    trade!.category === 'salesReturn' || trade!.category === 'purchaseReturn'
  const show = (moves: StockMove[]) => ({
    weight: showWeight(Math.abs(stockWeight(moves))),
    amount: showYuan(Math.abs(sumAmounts(moves))),
  })
  const returned = show(moves.filter(isReturn))
  return {
    traded: show(moves.filter(move => !isReturn(move))),
    returns: { returnCountDesc: returned.weight, returnAmountDesc: returned.amount },
  }
}

/** The money that came from a partner or went to him, less what was reversed; a discount is no money. */
function sumMoney(books: Books, category: SettlementCategory, range: Partial<MemberRange>) {
  const moves = cashMovesOf(books).filter(
    ({ document, date }) =>
      document?.category === category && document.partnerId === String(range.id) && isInRange(date, range),
  )
  return showYuan(sumAmounts(moves) * (category === 'collection' ? 1 : -1))
}

export function serveStatistics({ serve }: BooksRouter) {
  serve(productApi.purchaseTotals, totalsOf(purchases))
  serve(
    productApi.purchasesBySupplier,
    tableOf(purchases, byPartner, (supplierName, texts) => ({ supplierName, ...texts })),
  )
  serve(
    productApi.purchasesBySalesman,
    tableOf(purchases, bySalesman, (orderBusinessUserName, texts) => ({ orderBusinessUserName, ...texts })),
  )
  serve(productApi.salesTotals, totalsOf(sales))
  serve(
    productApi.salesByCustomer,
    tableOf(sales, byPartner, (customerName, texts) => ({ customerName, ...texts })),
  )
  serve(
    productApi.salesBySalesman,
    tableOf(sales, bySalesman, (orderBusinessUserName, texts) => ({
      orderBusinessUserName,
      actualSaleNumDesc: texts.actualSaleNumTotalDesc,
      actualSaleAmountDesc: texts.actualSaleAmountTotalDesc,
      profitAmountDesc: texts.profitAmountTotalDesc,
    })),
  )
  serve(productApi.stockTotals, ({ books }, { id }) => {
    const holdings = holdingsOf(books).filter(({ goodsId }) => goodsId === String(id))
    const [weight, value] = [stockWeight(holdings), stockValue(holdings)]
    return {
      currentWeightDesc: showWeight(weight),
      purchaseGoodsAmountDesc: showYuan(value),
      currentUnitAmountDesc: showYuan(meanOf(value, weight)),
    }
  })

  serve(memberApi.sales, ({ books }, range) => {
    const { traded, returns } = sumTrade(books, 'customer', range)
    return { saleCountDesc: traded.weight, saleAmountDesc: traded.amount, ...returns }
  })
  serve(memberApi.purchases, ({ books }, range) => {
    const { traded, returns } = sumTrade(books, 'supplier', range)
    return { purchaseCountDesc: traded.weight, purchaseAmountDesc: traded.amount, ...returns }
  })
  serve(memberApi.collections, ({ books }, range) => ({
    infundAmountDesc: sumMoney(books, 'collection', range),
    returnAmountDesc: sumMoney(books, 'payment', range),
  }))
  serve(memberApi.payments, ({ books }, range) => ({
    paymentAmountDesc: sumMoney(books, 'payment', range),
    returnAmountDesc: sumMoney(books, 'collection', range),
  }))
}
