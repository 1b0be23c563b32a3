/** Which documents a line can draw its kilograms from, and which ones a form can name. */
import * as billsApi from '../../src/api/erp/bills.ts'
import type { BillQuery, BillRow } from '../../src/api/erp/bills.ts'
import { DocumentStatus } from '../../src/api/erp/documents.ts'
import * as sourceDocumentsApi from '../../src/api/erp/sourceDocuments.ts'
import type { SourceQuery } from '../../src/api/erp/sourceDocuments.ts'
import { BillPurpose } from '../../src/routeCodes.ts'
import { pageOf } from '../http.ts'
import { Refusal } from '../router.ts'
import { isPosted, tradesOf, type Books, type Trade } from './books.ts'
import type { BooksContext, BooksRouter } from './context.ts'
import { describeProduct, describeRow, statusNames } from './descriptions.ts'
import { isFutures, tradeKinds, type TradeCategory } from './documentKinds.ts'
import { returnableWeightOf } from './draws.ts'
import { isOneOf } from '../lists.ts'
import { openAmountOf, statusOf } from './money.ts'
import { partnerNameOf } from './partners.ts'
import { searchTrades } from './search.ts'
import { describeFutures, isOnTheWay } from './stages.ts'
import { holdingsOf, stockMovesOf, weightIn } from './stock.ts'

function listSources(
  books: Books,
  query: Partial<SourceQuery>,
  trades: Trade[],
  weightOf: (trade: Trade) => number,
) {
  const product = describeProduct(books, query.goodsId ?? '')
  const rows = searchTrades(books, trades.filter(isPosted), {
    keyword: query.keyword,
    sortFlag: query.sortFlag,
  })
    .map(trade => ({
      ...product,
      ...(tradeKinds[trade.category].partner === 'customer'
        ? { customerId: trade.partnerId, customerName: partnerNameOf(books, trade) }
        : { supplierId: trade.partnerId }),
      orderId: trade.id,
      orderNo: trade.orderNo,
      // The title of a row, whoever the counterparty is.
      supplierName: partnerNameOf(books, trade),
      orderBusinessUserName: trade.businessUserName,
      orderDate: trade.orderDate,
      cntrNo: trade.cntrNo,
      currentWeight: weightOf(trade),
    }))
    .filter(({ currentWeight }) => currentWeight > 0)
  return pageOf(rows, query)
}

function findPurchases({ books }: BooksContext, query: Partial<SourceQuery>) {
  const { goodsId, storageId, supplierId } = query
  const holdings = holdingsOf(books).filter(
    lot => lot.goodsId === goodsId && lot.storageId && (!storageId || lot.storageId === storageId),
  )
  const purchases = tradesOf(books, 'purchase', 'futuresPurchase').filter(
    ({ partnerId }) => !supplierId || partnerId === supplierId,
  )
  return listSources(books, query, purchases, ({ id }) => weightIn(holdings, { purchaseId: id }))
}

/** Goods may come back into another warehouse than the one that they left. */
function findSales({ books }: BooksContext, query: Partial<SourceQuery>) {
  const sales = tradesOf(books, 'sale', 'futuresSale').filter(
    sale => (!query.customerId || sale.partnerId === query.customerId) && !isOnTheWay(books, sale),
  )
  return listSources(books, query, sales, sale => returnableWeightOf(books, sale, query.goodsId ?? ''))
}

const billCategories: Record<string, TradeCategory> = {
  '1,1': 'futuresPurchase',
  '1,2': 'futuresSale',
  '2,1': 'purchase',
  '2,2': 'sale',
  '3,1': 'purchaseReturn',
  '3,2': 'salesReturn',
}

/** A futures sale needs goods that are left, an adjustment goods that lay in its warehouse, a settlement an open amount. */
function usableFor(
  books: Books,
  { operateSource, storageIds, orderStatus }: Partial<BillQuery>,
): (trade: Trade) => boolean {
  const isIn = (lots: { purchaseId: string | null }[]) => (trade: Trade) =>
    lots.some(({ purchaseId }) => purchaseId === trade.id)
  if (String(operateSource) === BillPurpose.futuresSale) return isIn(holdingsOf(books))
  if (String(operateSource) === BillPurpose.adjustment)
    return isIn(stockMovesOf(books).filter(({ storageId }) => storageId && isOneOf(storageIds, storageId)))
  return trade => Boolean(orderStatus?.length) || openAmountOf(books, trade) > 0
}

function describeBill(books: Books, trade: Trade): BillRow {
  const { name, partner } = tradeKinds[trade.category]
  const status = statusOf(books, trade)
  return {
    ...describeRow(books, trade),
    ...(isFutures(trade.category)
      ? describeFutures(books, trade)
      : { stageType: status, stageTypeDesc: statusNames[status] }),
    orderId: trade.id,
    orderCategoryDesc: name,
    isSales: partner === 'customer' ? 1 : 0,
    originAmount: openAmountOf(books, trade),
    ownerName: partnerNameOf(books, trade),
    isSettle: status === DocumentStatus.settled,
  }
}

function listBills({ books }: BooksContext, query: Partial<BillQuery>) {
  const category = billCategories[`${query.orderCategory},${query.orderType}`]
  if (!category) throw new Refusal('单据类型不正确')
  const found = searchTrades(books, tradesOf(books, category).filter(isPosted), {
    keyword: query.keyword,
    sortFlag: query.sortFlag,
    partnerIds: query.ownerId,
    orderBusinessUserIds: query.businessUserIds,
    storageIds: String(query.operateSource) === BillPurpose.adjustment ? [] : query.storageIds,
    businessDateStart: query.orderStartDate,
    businessDateEnd: query.orderEndDate,
    salesOrderStatus: query.orderStatus,
    stageTypeFlag: query.orderStage,
  })
  const page = pageOf(found.filter(usableFor(books, query)), query)
  return { ...page, list: page.list.map(trade => describeBill(books, trade)) }
}

export function serveSources({ serve }: BooksRouter) {
  serve(sourceDocumentsApi.purchases, findPurchases)
  serve(sourceDocumentsApi.sales, findSales)
  serve(billsApi.list, listBills)
}
