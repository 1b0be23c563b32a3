/** Inventory adjustments, and what a purchase holds that one could correct. */
import * as adjustmentApi from '../../src/api/erp/adjustment.ts'
import {
  AdjustmentStatus,
  type AdjustedPurchase,
  type Adjustment,
  type AdjustmentLine,
  type AdjustmentQuery,
  type AdjustmentRequest,
  type PurchaseStock,
  type PurchaseStockQuery,
} from '../../src/api/erp/adjustment.ts'
import { isSameId } from '../../src/api/envelope.ts'
import { DeleteScenes, SaveScenes } from '../../src/api/erp/documents.ts'
import { pageOf } from '../http.ts'
import { findEntry } from '../records.ts'
import { Refusal } from '../router.ts'
import { originAmountOf } from './amounts.ts'
import { readContent, toFigure } from './bodies.ts'
import { findTrade, isPosted, tradesOf, type Books, type Line, type Trade } from './books.ts'
import type { BooksContext, BooksRouter } from './context.ts'
import { describeProduct, describeRow, statusNames, storageNameOf } from './descriptions.ts'
import { add, showMoney, showWeight, sumOf, times } from './figures.ts'
import { productOrders } from './goods.ts'
import { describeStocked } from './inventory.ts'
import { down, isBetween, isOneOf, matches, sortBy, timeOf, up } from '../lists.ts'
import { statusOf } from './money.ts'
import { partnerNameOf } from './partners.ts'
import { describePurchaseLines } from './purchases.ts'
import { dateOrders } from './search.ts'
import { describeFutures } from './stages.ts'
import { stockMovesOf, stockWeight, sumSales } from './stock.ts'
import { removeTrade, saveTrade } from './trades.ts'

const findPurchase = (books: Books, id: PurchaseStockQuery['id'] | undefined) =>
  findEntry(tradesOf(books, 'purchase', 'futuresPurchase').filter(isPosted), id)

/** The yuan price of each goods of a purchase; of several lines, the first one's. */
const pricesOf = (books: Books, purchase: Trade) =>
  new Map(
    describePurchaseLines(books, purchase)
      .toReversed()
      .map(({ goodsId, purchaseUnitAmount }) => [goodsId, purchaseUnitAmount]),
  )

function describePurchaseStock({ books }: BooksContext, query: Partial<PurchaseStockQuery>): PurchaseStock {
  const purchase = findPurchase(books, query.id)
  const moves = stockMovesOf(books).filter(({ purchaseId }) => purchaseId === purchase.id)
  const prices = pricesOf(books, purchase)
  const lines = [...new Set(purchase.lines.map(({ goodsId }) => goodsId))]
    .map(id => {
      const own = moves.filter(({ goodsId }) => goodsId === id)
      const goods = describeStocked(books, id)
      return { goods, no: goods.goodsNo, weight: stockWeight(own), sold: sumSales(own).weight }
    })
    .filter(({ goods }) => matches(query.keyword, goods.goodsName, goods.goodsNo))
    .toSorted(productOrders[Number(query.sortFlag) - 1] ?? (() => 0))
  const { storageName, ...row } = describeRow(books, purchase)
  return {
    ...row,
    supplierName: partnerNameOf(books, purchase),
    purchaseOrderStatusDesc: purchase.contract
      ? describeFutures(books, purchase).stageTypeDesc
      : statusNames[statusOf(books, purchase)],
    warehouseName: storageName,
    orderBusinessUserName: purchase.businessUserName,
    // The lines of a contract are in dollars.
    ...(purchase.contract && { orderOriginAmountDesc: showMoney(purchase.amountDue) }),
    totalCurrentWeightDesc: showWeight(stockWeight(moves)),
    goodsDetailVos: lines.map(({ goods, weight }) => ({
      ...goods,
      currentWeight: weight,
      currentWeightDesc: showWeight(weight),
      purchaseUnitAmount: prices.get(goods.goodsId) ?? null,
    })),
  }
}

/** Every line of an adjustment has one draw. */
const purchaseIdOf = ({ draws }: Line) => draws[0]!.purchaseId!

const describeWeights = (before: number, after: number) => ({
  originChangeWeight: before,
  originChangeWeightDesc: showWeight(before),
  afterWeight: after,
  afterWeightDesc: showWeight(after),
})

function describeLine(books: Books, line: Line): AdjustmentLine {
  const { weight, weightBefore = 0 } = line.draws[0]!
  const amount = times(weight, line.unitAmount)
  return {
    ...describeStocked(books, line.goodsId),
    ...describeWeights(weightBefore, add(weightBefore, weight)),
    id: purchaseIdOf(line),
    changeWeight: weight,
    changeWeightDesc: showWeight(Math.abs(weight)),
    changeGoodsAmount: amount,
    changeGoodsAmountDesc: showMoney(Math.abs(amount)),
  }
}

const describePurchases = (books: Books, { lines }: Trade): AdjustedPurchase[] =>
  [...new Set(lines.map(purchaseIdOf))].map(id => {
    const purchase = findEntry(books.trades, id)
    const own = lines.filter(line => purchaseIdOf(line) === id).map(line => describeLine(books, line))
    return {
      ...describeWeights(
        sumOf(own, line => line.originChangeWeight),
        sumOf(own, line => line.afterWeight),
      ),
      id,
      purchaseOrderId: id,
      supplierName: partnerNameOf(books, purchase),
      supplierNo: purchase.orderNo,
      goodDetailVos: own,
    }
  })

function describeHead(books: Books, trade: Trade) {
  const status = isPosted(trade) ? AdjustmentStatus.posted : AdjustmentStatus.draft
  return {
    id: trade.id,
    version: trade.version,
    changeNo: trade.orderNo,
    inventoryChangeStatus: status,
    inventoryChangeStatusDesc: statusNames[status],
    warehouseName: storageNameOf(books, trade.storageId),
    orderDate: trade.orderDate,
    orderBusinessUserName: trade.businessUserName,
  }
}

function loadAdjustment({ books }: BooksContext, id: string): Adjustment {
  const trade = findEntry(tradesOf(books, 'adjustment'), id)
  return {
    ...describeHead(books, trade),
    createdTime: timeOf(trade.createdAt),
    warehouseId: trade.storageId,
    orderBusinessUserId: trade.businessUserId,
    memo: trade.memo,
    orderDetailVos: describePurchases(books, trade),
    attachmentList: trade.attachments,
    attachmentSize: trade.attachments.length,
  }
}

const postedAt = (trade: Trade) => trade.postedAt ?? Number.MAX_SAFE_INTEGER
const createdAt = (trade: Trade) => trade.createdAt
const orders = [...dateOrders, up(postedAt), down(postedAt), up(createdAt), down(createdAt)]

function listAdjustments({ books }: BooksContext, query: Partial<AdjustmentQuery>) {
  const { inventoryChangeStatus: status, supplierIds } = query
  const goodsOf = ({ lines }: Trade) =>
    [...new Set(lines.map(({ goodsId }) => goodsId))].map(id => describeProduct(books, id).goodsName)
  const isOfSupplier = (line: Line) => isOneOf(supplierIds, findTrade(books, purchaseIdOf(line))!.partnerId)
  const found = tradesOf(books, 'adjustment').filter(
    trade =>
      matches(query.keyword, trade.orderNo, storageNameOf(books, trade.storageId), ...goodsOf(trade)) &&
      (!status || (Number(status) === AdjustmentStatus.posted) === isPosted(trade)) &&
      isBetween(trade.orderDate, query.orderDateBegin, query.orderDateEnd) &&
      isOneOf(query.storageIds, trade.storageId) &&
      isOneOf(query.businessUserIds, trade.businessUserId) &&
      (!supplierIds?.length || trade.lines.some(isOfSupplier)),
  )
  const rows = sortBy(found, orders, query.sortFlag).map(trade => ({
    ...describeHead(books, trade),
    goodsDetail: goodsOf(trade).join('、'),
    count: goodsOf(trade).length,
    totalAmountChangeDesc: showMoney(originAmountOf(trade)),
  }))
  return pageOf(rows, query)
}

/** The price is the purchase's, whatever was sent. A draft keeps the weight that its writer saw. */
function readLine(books: Books, line: AdjustmentLine): Line {
  const purchase = findPurchase(books, line.id)
  const goodsId = String(line.goodsId)
  const unitAmount = pricesOf(books, purchase).get(goodsId)
  if (unitAmount === undefined) throw new Refusal('该商品不在所选单据中')
  const weight = toFigure(line.changeWeight) ?? 0
  const weightBefore = toFigure(line.originChangeWeight) ?? 0
  return { goodsId, weight, unitAmount, draws: [{ purchaseId: purchase.id, weight, weightBefore }] }
}

function scenesOf({ id, inventoryChangeStatus, isModify }: Partial<AdjustmentRequest>) {
  const isDraft = Number(inventoryChangeStatus) === AdjustmentStatus.draft
  if (!id) return isDraft ? SaveScenes.newDraft : SaveScenes.postNew
  if (isDraft) return SaveScenes.editDraft
  return Number(isModify) === 1 ? SaveScenes.forceChange : SaveScenes.postDraft
}

function saveAdjustment(context: BooksContext, body: Partial<AdjustmentRequest>) {
  const { id, version, warehouseId, attachments, orderDate, orderBusinessUserId, memo } = body
  const lines = (body.goodDetailList ?? []).map(line => readLine(context.books, line))
  const head = { storageId: warehouseId, attachmentInfo: attachments, orderDate, orderBusinessUserId, memo }
  const request = { id: id ?? undefined, version: version ?? undefined, scenes: scenesOf(body) } as const
  const reply = saveTrade(context, 'adjustment', request, readContent(context, head, lines))
  // The form has no list for the documents in the way.
  const numbers = reply.associateDocumentInfo?.map(({ documentNo }) => documentNo)
  if (reply.hasError) throw new Refusal(`库存已被其他单据使用，须先修改：${numbers?.join('、')}`)
  return reply
}

export function serveAdjustments({ serve }: BooksRouter) {
  serve(adjustmentApi.list, listAdjustments)
  serve(adjustmentApi.load, loadAdjustment)
  serve(adjustmentApi.save, saveAdjustment)
  serve(adjustmentApi.remove, (context, { changeList = [] }) => {
    const [key, ...more] = changeList
    if (!key || more.length) throw new Refusal('请选择一张单据')
    const isForced = context.books.trades.some(trade => isSameId(trade.id, key.id) && isPosted(trade))
    return removeTrade(context, 'adjustment', {
      ...key,
      scenes: isForced ? DeleteScenes.posted : DeleteScenes.draft,
    })
  })
  serve(adjustmentApi.purchaseStock, describePurchaseStock)
}
