/** Sales of spot goods and of futures, and what customers send back. */
import * as futuresSaleApi from '../../src/api/erp/futuresSale.ts'
import type { FuturesSale } from '../../src/api/erp/futuresSale.ts'
import * as salesOrderApi from '../../src/api/erp/salesOrder.ts'
import * as salesReturnApi from '../../src/api/erp/salesReturn.ts'
import type { SourceRow } from '../../src/api/erp/sourceDocuments.ts'
import { findEntry } from '../records.ts'
import { weightOf } from './amounts.ts'
import { readContent, readDrawnLines, readFuturesContent } from './bodies.ts'
import { findTrade, tradesOf, type Books, type Line, type Trade } from './books.ts'
import type { BooksContext, BooksRouter } from './context.ts'
import {
  describeBilling,
  describeCollections,
  describeCustomerSide,
  describeDiscountAndFees,
  describeDrawnLine,
  describeLinesFromPurchases,
  describePayments,
  describeRow,
  describeTrade,
} from './descriptions.ts'
import { returnableWeightOf } from './draws.ts'
import { showMoney, showWeight, sumOf } from './figures.ts'
import { partnerNameOf } from './partners.ts'
import { listOrders, toReturnList } from './search.ts'
import { describeFutures, isOnTheWay } from './stages.ts'
import { holdingsOf, without } from './stock.ts'
import { copyTrade, removeTrade, saveTrade } from './trades.ts'

const describeSalesRow = (books: Books) => (trade: Trade) => ({
  ...describeRow(books, trade),
  ...describeCustomerSide(books, trade),
})

const describeHead = (books: Books, trade: Trade) => ({
  ...describeTrade(books, trade),
  ...describeCustomerSide(books, trade),
  ...describeDiscountAndFees(trade),
})

/** What a sale has drawn may be drawn again when it is changed. */
const describeSale = (books: Books, sale: Trade) => ({
  ...describeHead(books, sale),
  ...(sale.category === 'futuresSale' && describeFutures(books, sale)),
  goodsInfo: describeLinesFromPurchases(books, sale, holdingsOf(without(books, sale.id))),
})

function serveSpotSales({ serve }: BooksRouter) {
  serve(salesOrderApi.list, ({ books }, query) => listOrders(books, 'sale', query, describeSalesRow(books)))
  serve(salesOrderApi.load, ({ books }, id) =>
    describeSale(books, findEntry(tradesOf(books, 'sale', 'futuresSale'), id)),
  )
  serve(salesOrderApi.save, (context, body) =>
    saveTrade(context, 'sale', body, readContent(context, body, readDrawnLines(body.goodsInfo))),
  )
  serve(salesOrderApi.remove, (context, request) => removeTrade(context, 'sale', request))
  serve(salesOrderApi.copy, (context, id) => copyTrade(context, 'sale', id))
  serve(salesOrderApi.settlements, describeCollections)
}

function loadFuturesSale({ books }: BooksContext, id: string): FuturesSale {
  const sale = findEntry(tradesOf(books, 'futuresSale'), id)
  const purchaseIds = sale.purchaseIds ?? []
  const described = describeSale(books, sale)
  return {
    ...described,
    purchaseOrderId: purchaseIds.join(','),
    purchaseOrderNo: purchaseIds.map(id => findTrade(books, id)?.orderNo).join(','),
    attachmentInfo: sale.papers,
    goodsInfo: described.goodsInfo.map(line => ({
      ...line,
      remainingWeight: sumOf(line.associatedDocumentDetails, ({ currentWeight }) => currentWeight),
    })),
  }
}

/** A line comes from the linked purchase that it was copied from; a saved one, from the first that holds its goods. */
function saveFuturesSale(context: BooksContext, body: Partial<FuturesSale>) {
  const contracts = tradesOf(context.books, 'futuresPurchase')
  const purchases = String(body.purchaseOrderId ?? '')
    .split(',')
    .filter(Boolean)
    .map(id => findEntry(contracts, id))
  const lines = readDrawnLines(body.goodsInfo).map((line, index): Line => {
    const holders = purchases.filter(({ lines }) => lines.some(({ goodsId }) => goodsId === line.goodsId))
    const purchase = holders.find(({ id }) => id === body.goodsInfo?.[index]?.orderId) ?? holders[0]
    return { ...line, draws: purchase ? [{ purchaseId: purchase.id, weight: line.weight ?? 0 }] : [] }
  })
  const purchaseIds = purchases.map(({ id }) => id)
  return saveTrade(context, 'futuresSale', body, { ...readFuturesContent(context, body, lines), purchaseIds })
}

function serveFuturesSales({ serve }: BooksRouter) {
  serve(futuresSaleApi.list, ({ books }, query) =>
    listOrders(books, 'futuresSale', query, sale => ({
      ...describeSalesRow(books)(sale),
      ...describeFutures(books, sale),
      billingStatus: describeBilling(books, sale),
    })),
  )
  serve(futuresSaleApi.statistics, ({ books }) => {
    const sales = tradesOf(books, 'futuresSale').filter(sale => isOnTheWay(books, sale))
    return {
      totalNumberOnWayDesc: showWeight(sumOf(sales, weightOf)),
      totalSalesAmountOnWayDesc: showMoney(sumOf(sales, ({ amountDue }) => amountDue)),
      totalOrderQuantityOnWay: sales.length,
    }
  })
  serve(futuresSaleApi.load, loadFuturesSale)
  serve(futuresSaleApi.save, saveFuturesSale)
  serve(futuresSaleApi.remove, (context, request) => removeTrade(context, 'futuresSale', request))
  serve(futuresSaleApi.settlements, describeCollections)
}

/** One row for each sale, to however many purchases its kilograms went back. */
function describeReturnedSales(others: Books, { goodsId, draws }: Line): SourceRow[] {
  return [...new Set(draws.map(({ saleId }) => saleId))].map(id => {
    const sale = findTrade(others, id)
    const weight = sumOf(draws, draw => (draw.saleId === id ? draw.weight : 0))
    return {
      originOrderId: id,
      salesOrderId: id,
      salesOrderNo: sale?.orderNo,
      orderNo: sale?.orderNo,
      customerName: sale && partnerNameOf(others, sale),
      orderDate: sale?.orderDate,
      currentWeight: sale ? returnableWeightOf(others, sale, goodsId) : 0,
      changeWeight: weight,
      changeWeightDesc: showWeight(weight),
    }
  })
}

function serveSalesReturns({ serve }: BooksRouter) {
  serve(salesReturnApi.list, ({ books }, query) =>
    toReturnList(listOrders(books, 'salesReturn', query, describeSalesRow(books))),
  )
  serve(salesReturnApi.load, ({ books }, id) => {
    const trade = findEntry(tradesOf(books, 'salesReturn'), id)
    const others = without(books, id)
    return {
      ...describeHead(books, trade),
      goodsInfo: trade.lines.map(line =>
        describeDrawnLine(books, trade, line, describeReturnedSales(others, line)),
      ),
    }
  })
  serve(salesReturnApi.save, (context, body) => {
    const lines = readDrawnLines(body.goodsInfo, id => ({ purchaseId: null, saleId: id ?? undefined }))
    return saveTrade(context, 'salesReturn', body, readContent(context, body, lines))
  })
  serve(salesReturnApi.remove, (context, request) => removeTrade(context, 'salesReturn', request))
  serve(salesReturnApi.settlements, describePayments)
}

export function serveSales(router: BooksRouter) {
  serveSpotSales(router)
  serveFuturesSales(router)
  serveSalesReturns(router)
}
