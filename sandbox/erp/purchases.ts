/** Purchases of spot goods, and what goes back to the supplier. */
import * as purchaseOrderApi from '../../src/api/erp/purchaseOrder.ts'
import * as purchaseReturnApi from '../../src/api/erp/purchaseReturn.ts'
import { findEntry } from '../records.ts'
import { readContent, readDrawnLines, toFigure } from './bodies.ts'
import { tradesOf, type Books, type Trade } from './books.ts'
import type { BooksRouter } from './context.ts'
import {
  describeCollections,
  describeDiscountAndFees,
  describeLinesFromPurchases,
  describePayments,
  describeProduct,
  describeRow,
  describeSupplierSide,
  describeTrade,
} from './descriptions.ts'
import { minus, round, showMoney, showUnitPrice, showWeight, showYuan, times } from './figures.ts'
import { listOrders, toReturnList } from './search.ts'
import { describeFutures } from './stages.ts'
import { holdingsOf, stockMovesOf, weightIn } from './stock.ts'
import { copyTrade, removeTrade, saveTrade } from './trades.ts'

export const describePurchaseRow = (books: Books, trade: Trade) => ({
  ...describeRow(books, trade),
  ...describeSupplierSide(books, trade),
})

const describeHead = (books: Books, trade: Trade) => ({
  ...describeTrade(books, trade),
  ...describeSupplierSide(books, trade),
  ...describeDiscountAndFees(trade),
})

/** What is left of a purchase lies in its own warehouse: only from there can it be sent back with it. */
const lotsOf = ({ id, storageId }: Trade) => ({ purchaseId: id, storageId })

/** With the fewest decimals that give the cost back, so that a whole contract is refunded in full. */
function landedPriceOf(weight: number | null, unitCost: number) {
  // The error is measured on the whole line, not on one unit. For 3000 at a cost of 45.123456,
  // three decimals are off by 1.368 and five by 0.012, so the price keeps six. Without a weight
  // the first try passes.
  const isExact = (price: number) => Math.abs(Number(weight) * (price - unitCost)) < 0.0001
  return [3, 4, 5, 6, 7, 8].map(decimals => round(unitCost, decimals)).find(isExact) ?? round(unitCost, 9)
}

/** In yuan, for spot goods and futures alike. Lines of the same goods share what is left of it, the first one first. */
export function describePurchaseLines(books: Books, purchase: Trade) {
  const moves = stockMovesOf(books).filter(({ purchaseId }) => purchaseId === purchase.id)
  // Keyed by goods, so that two lines of the same goods find one rest between them rather than
  // count it twice.
  const rests = new Map(
    purchase.lines.map(({ goodsId }) => [goodsId, weightIn(moves, { ...lotsOf(purchase), goodsId })]),
  )
  // The lines must be taken in their order, as each one lowers the rest that the next line of the
  // same goods will find.
  return purchase.lines.map((line, index) => {
    const { goodsId, weight } = line
    const rest = rests.get(goodsId) ?? 0
    // The last line of some goods takes all that remains, so that the lines add up to the rest.
    // With lines of 300 and 200 and 350 left, the first shows 300 and the second 50; with 100
    // left, 100 and 0.
    const isLast = purchase.lines.findLastIndex(other => other.goodsId === goodsId) === index
    const left = isLast ? rest : Math.min(rest, weight ?? 0)
    rests.set(goodsId, minus(rest, left))
    // Goods without a move cost nothing here, so cost and residual value are then zero.
    const unitCost = moves.find(move => move.goodsId === goodsId)?.unitCost ?? 0
    // Under a contract the price is worked back from the unit cost and the typed one is not shown;
    // a cost of zero gives no price instead of 0.
    const unitAmount = purchase.contract ? landedPriceOf(weight, unitCost) || null : line.unitAmount
    const cost = round(Number(weight) * unitCost, 3)
    return {
      ...describeProduct(books, goodsId),
      orderId: purchase.id,
      purchaseWeight: weight,
      purchaseUnitAmount: unitAmount,
      purchaseGoodsAmount: times(weight, unitAmount),
      purchaseWeightDesc: showWeight(weight),
      purchaseUnitAmountDesc: showUnitPrice(unitAmount),
      remainingWeight: left,
      remainingWeightDesc: showWeight(left),
      finalPurchaseGoodsAmount: cost,
      finalPurchaseGoodsAmountDesc: showYuan(cost),
      residualValueDesc: showYuan(left * unitCost),
    }
  })
}

function serveSpotPurchases({ serve }: BooksRouter) {
  serve(purchaseOrderApi.list, ({ books }, query) => {
    // Worked out once for the whole list; the rows then pick their own purchase and warehouse from
    // it.
    const holdings = holdingsOf(books)
    return listOrders(books, 'purchase', query, purchase => ({
      ...describePurchaseRow(books, purchase),
      remainingWeightDesc: showWeight(weightIn(holdings, lotsOf(purchase))),
    }))
  })
  serve(purchaseOrderApi.load, ({ books }, id) => {
    // Futures purchases open here as well, though list, save, remove and copy name spot purchases
    // alone.
    const purchase = findEntry(tradesOf(books, 'purchase', 'futuresPurchase'), id)
    return {
      ...describeHead(books, purchase),
      ...(purchase.contract && describeFutures(books, purchase)),
      goodsInfo: describePurchaseLines(books, purchase),
    }
  })
  serve(purchaseOrderApi.save, (context, body) => {
    // A purchase brings goods in, so its lines draw on no earlier document.
    const lines = (body.goodsInfo ?? []).map(({ goodsId, purchaseWeight, purchaseUnitAmount }) => ({
      goodsId,
      weight: toFigure(purchaseWeight),
      unitAmount: toFigure(purchaseUnitAmount),
      draws: [],
    }))
    return saveTrade(context, 'purchase', body, readContent(context, body, lines))
  })
  serve(purchaseOrderApi.remove, (context, request) => removeTrade(context, 'purchase', request))
  serve(purchaseOrderApi.copy, (context, id) => copyTrade(context, 'purchase', id))
  serve(purchaseOrderApi.settlements, describePayments)
}

function servePurchaseReturns({ serve }: BooksRouter) {
  serve(purchaseReturnApi.list, ({ books }, query) =>
    toReturnList(
      listOrders(books, 'purchaseReturn', query, trade => ({
        ...describePurchaseRow(books, trade),
        returnAmountDesc: showMoney(trade.amountDue),
      })),
    ),
  )
  serve(purchaseReturnApi.load, ({ books }, id) => {
    const trade = findEntry(tradesOf(books, 'purchaseReturn'), id)
    // The fees go out under another name here, so they are taken out of the head before the rest
    // is spread.
    const { feeDetailInfo, ...head } = describeHead(books, trade)
    return {
      ...head,
      purchaseFeeInfo: feeDetailInfo,
      goodsInfo: describeLinesFromPurchases(books, trade, holdingsOf(books)),
    }
  })
  // Unlike a purchase, a return has to say which stock its lines draw on, hence the other reader.
  serve(purchaseReturnApi.save, (context, body) =>
    saveTrade(context, 'purchaseReturn', body, readContent(context, body, readDrawnLines(body.goodsInfo))),
  )
  serve(purchaseReturnApi.remove, (context, request) => removeTrade(context, 'purchaseReturn', request))
  // Money comes back from the supplier here, so collections stand where a purchase has payments.
  serve(purchaseReturnApi.settlements, describeCollections)
}

export function servePurchases(router: BooksRouter) {
  serveSpotPurchases(router)
  servePurchaseReturns(router)
}
