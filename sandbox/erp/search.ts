/** The search, the sorts and the totals that the lists of documents share. */
import type { Id } from '../../src/api/envelope.ts'
import type { OrderList, PurchaseQuery, ReturnList, SalesQuery } from '../../src/api/erp/documents.ts'
import { StageFlag, type StageQuery } from '../../src/api/erp/futures.ts'
import { pageOf } from '../http.ts'
import { weightOf } from './amounts.ts'
import { isPosted, tradesOf, type Books, type Trade } from './books.ts'
import { describeProduct } from './descriptions.ts'
import type { TradeCategory } from './documentKinds.ts'
import { showMoney, showWeight, sumOf } from './figures.ts'
import { bothWays, isBetween, isOneOf, matches, sortBy } from '../lists.ts'
import { statusOf } from './money.ts'
import { partnerNameOf } from './partners.ts'
import { isOnTheWay, stageOf, storageIdOf } from './stages.ts'

type ListQuery = SalesQuery & PurchaseQuery & StageQuery

/** The first four sorts of every list of documents: by business date and by the last change. */
export const dateOrders = bothWays<Trade>(
  trade => trade.orderDate + trade.createdAt,
  trade => trade.updatedAt,
)
const orders = [...dateOrders, ...bothWays<Trade>(trade => trade.amountDue, weightOf)]

export function searchTrades(books: Books, trades: Trade[], query: ListQuery & { partnerIds?: Id[] | null }) {
  const { keyword, stageType, stageTypeFlag } = query
  const statuses = query.salesOrderStatus ?? query.purchaseOrderStatus
  const textsOf = (trade: Trade) => [
    trade.cntrNo,
    trade.orderNo,
    partnerNameOf(books, trade),
    ...trade.lines.map(({ goodsId }) => describeProduct(books, goodsId).goodsName),
  ]
  const found = trades.filter(
    trade =>
      isOneOf(query.partnerIds ?? query.customerIds ?? query.supplierIds, trade.partnerId) &&
      isOneOf(query.orderBusinessUserIds, trade.businessUserId) &&
      isOneOf(query.storageIds, storageIdOf(books, trade)) &&
      isBetween(trade.orderDate, query.businessDateStart, query.businessDateEnd) &&
      (!keyword || matches(keyword, ...textsOf(trade))) &&
      (!statuses?.length || isOneOf(statuses, statusOf(books, trade))) &&
      (!stageType || Number(stageType) === stageOf(books, trade)) &&
      (!stageTypeFlag ||
        (isPosted(trade) && isOnTheWay(books, trade) === (Number(stageTypeFlag) === StageFlag.onTheWay))),
  )
  return sortBy(found, orders, query.sortFlag)
}

/** Drafts are listed, and count in no total. */
export function listOrders<Row>(
  books: Books,
  category: TradeCategory,
  query: ListQuery,
  describe: (trade: Trade) => Row,
): OrderList<Row> {
  const found = searchTrades(books, tradesOf(books, category), query)
  const posted = found.filter(isPosted)
  const page = pageOf(found, query)
  return {
    pageInfo: { ...page, list: page.list.map(describe) },
    totalAmountDesc: showMoney(sumOf(posted, ({ amountDue }) => amountDue)),
    totalWeightDesc: showWeight(sumOf(posted, weightOf)),
  }
}

export const toReturnList = <Row>({
  pageInfo,
  totalAmountDesc,
  totalWeightDesc,
}: OrderList<Row>): ReturnList<Row> => ({
  erpPurchaseReturnVos: pageInfo,
  totalAmountToBeRefundedDesc: totalAmountDesc,
  totalWeightDesc,
})
