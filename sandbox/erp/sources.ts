/** Which documents a line can draw its kilograms from. */
import * as sourceDocumentsApi from '../../src/api/erp/sourceDocuments.ts'
import type { PageResult } from '../../src/api/envelope.ts'
import type { SourceQuery, SourceRow } from '../../src/api/erp/sourceDocuments.ts'
import { pageOf } from '../http.ts'
import type { Books, Trade } from './books.ts'
import { describeProduct, searchTrades } from './descriptions.ts'
import type { BooksRouter, BooksContext } from './context.ts'
import { sumOf } from './figures.ts'
import { isPosted, leftOf } from './stock.ts'

function find(
  books: Books,
  query: Partial<SourceQuery>,
  trades: Trade[],
  partnerId: string | null | undefined,
  weightOf: (trade: Trade, goodsId: string) => number,
): PageResult<SourceRow> {
  const goodsId = query.goodsId ?? ''
  const found = searchTrades(trades.filter(isPosted), 'purchaseOrder', {
    keyword: query.keyword,
    sortFlag: query.sortFlag,
    partnerIds: partnerId ? [partnerId] : [],
    storageIds: query.storageId ? [query.storageId] : [],
  })
  const rows = found
    .map(trade => ({
      orderId: trade.id,
      orderNo: trade.orderNo,
      supplierName: trade.partnerName,
      orderBusinessUserName: trade.businessUserName,
      orderDate: trade.orderDate,
      cntrNo: trade.cntrNo,
      ...describeProduct(books, goodsId),
      currentWeight: weightOf(trade, goodsId),
    }))
    .filter(({ currentWeight }) => currentWeight > 0)
  return pageOf(rows, query)
}

const findPurchases = ({ books }: BooksContext, query: Partial<SourceQuery>) =>
  find(books, query, books.purchases, query.supplierId, (purchase, goodsId) =>
    leftOf(books, purchase, goodsId),
  )

const findSales = ({ books }: BooksContext, query: Partial<SourceQuery>) =>
  find(books, query, books.sales, query.customerId, ({ lines }, goodsId) =>
    sumOf(
      lines.filter(line => line.goodsId === goodsId),
      line => line.weight,
    ),
  )

export function serveSources({ serve }: BooksRouter) {
  serve(sourceDocumentsApi.purchases, findPurchases)
  serve(sourceDocumentsApi.sales, findSales)
}
