import * as purchaseOrderApi from '../../src/api/erp/purchaseOrder.ts'
import type { PurchaseQuery } from '../../src/api/erp/documents.ts'
import type { PurchaseOrder, PurchaseOrderLine, PurchaseOrderList } from '../../src/api/erp/purchaseOrder.ts'
import type { DocumentReply } from '../../src/api/erp/shared.ts'
import { isGreater } from '../../src/utils/decimal.ts'
import { pageOf } from '../http.ts'
import { findEntry } from '../records.ts'
import { Refusal } from '../router.ts'
import type { Books, Line, Trade } from './books.ts'
import { describeProduct, describeRow, describeTrade, searchTrades, settlementsOf } from './descriptions.ts'
import type { BooksRouter, BooksContext } from './context.ts'
import { showMoney, showWeight, sumOf, times } from './figures.ts'
import { suppliers } from './members.ts'
import { saveEntry } from './registers.ts'
import { amountDueOf, leftOf, unitCostOf, weightOf } from './stock.ts'
import { copyTrade, readContent, removeTrade, saveTrade, toFigure, type TradeKind } from './trades.ts'

const statusNames = { 10: '草稿', 20: '已过账', 30: '已结算' }

const kind: TradeKind = {
  amounts: 'purchaseOrder',
  prefix: 'JH',
  rows: books => books.purchases,
  rights: {
    save: 'erp:purchaseOrder:saveOrEditSpotGoods',
    edit: 'erp:purchaseOrder:editSpotGoods',
    remove: 'erp:purchaseOrder:deleteSpotGoods',
    copy: 'erp:purchaseOrder:copySpotGoodsOrder',
  },
  partners: books => books.suppliers.map(({ id, supplierName }) => ({ id, name: supplierName })),
  addPartner: (context, supplierName) => saveEntry(context, suppliers, { supplierName, isActive: 1 }).id,
  noPartner: '请输入供应商',
  check(_books, { lines }) {
    if (!lines.length) throw new Refusal('请选择商品')
    if (!lines.some(({ weight, unitAmount }) => isGreater(times(weight, unitAmount), 0)))
      throw new Refusal('应付金额必须大于0')
  },
}

const toLine = (line: PurchaseOrderLine): Line => ({
  goodsId: line.goodsId,
  weight: toFigure(line.purchaseWeight),
  unitAmount: toFigure(line.purchaseUnitAmount),
  draws: [],
})

const save = (context: BooksContext, body: Partial<PurchaseOrder>): DocumentReply => {
  const partner = { partnerId: body.supplierId, partnerName: body.supplierName }
  return saveTrade(
    context,
    kind,
    body,
    readContent(context, body, partner, (body.goodsInfo ?? []).map(toLine)),
  )
}

const goodsOf = (purchase: Trade) => [...new Set(purchase.lines.map(({ goodsId }) => goodsId))]

const remainingOf = (books: Books, purchase: Trade) =>
  sumOf(goodsOf(purchase), goodsId => leftOf(books, purchase, goodsId))

function describeLine(books: Books, purchase: Trade, line: Line): PurchaseOrderLine {
  const left = leftOf(books, purchase, line.goodsId)
  const unitCost = unitCostOf(purchase, line.goodsId)
  const cost = Number((Number(line.weight) * unitCost).toFixed(3))
  return {
    ...describeProduct(books, line.goodsId),
    purchaseWeight: line.weight,
    purchaseUnitAmount: line.unitAmount,
    purchaseGoodsAmount: times(line.weight, line.unitAmount),
    purchaseWeightDesc: showWeight(line.weight),
    purchaseUnitAmountDesc: showMoney(line.unitAmount),
    remainingWeight: left,
    remainingWeightDesc: showWeight(left),
    finalPurchaseGoodsAmount: cost,
    finalPurchaseGoodsAmountDesc: showMoney(cost),
    residualValueDesc: showMoney(left * unitCost),
  }
}

function load({ books }: BooksContext, id: string): PurchaseOrder {
  const purchase = findEntry(books.purchases, id)
  const due = amountDueOf('purchaseOrder', purchase)
  return {
    ...describeTrade(books, 'purchaseOrder', purchase),
    purchaseOrderStatus: purchase.status,
    supplierId: purchase.partnerId,
    supplierName: purchase.partnerName,
    orderAmountPayment: due,
    orderAmountPaymentDesc: showMoney(due),
    goodsInfo: purchase.lines.map(line => describeLine(books, purchase, line)),
  }
}

function list({ books }: BooksContext, query: PurchaseQuery): PurchaseOrderList {
  const found = searchTrades(books.purchases, 'purchaseOrder', {
    ...query,
    statuses: query.purchaseOrderStatus,
    partnerIds: query.supplierIds,
  })
  const due = (purchase: Trade) => amountDueOf('purchaseOrder', purchase)
  const { list, ...page } = pageOf(found, query)
  return {
    pageInfo: {
      ...page,
      list: list.map(purchase => ({
        ...describeRow(books, purchase),
        supplierName: purchase.partnerName,
        purchaseOrderStatus: purchase.status,
        purchaseOrderStatusDesc: statusNames[purchase.status],
        orderAmountPaymentDesc: showMoney(due(purchase)),
        remainingWeightDesc: showWeight(remainingOf(books, purchase)),
      })),
    },
    totalAmountDesc: showMoney(sumOf(found, due)),
    totalWeightDesc: showWeight(sumOf(found, weightOf)),
  }
}

export function servePurchases({ serve }: BooksRouter) {
  serve(purchaseOrderApi.list, list)
  serve(purchaseOrderApi.load, load)
  serve(purchaseOrderApi.save, save)
  serve(purchaseOrderApi.remove, (context, key) => removeTrade(context, kind, key))
  serve(purchaseOrderApi.copy, (context, id) => copyTrade(context, kind, id))
  serve(purchaseOrderApi.settlements, ({ books }, id) =>
    settlementsOf(books.payments, id).map(({ orderNo, time, amountDesc }) => ({
      paymentOrderNo: orderNo,
      payTime: time,
      actualPayAmountDesc: amountDesc,
    })),
  )
}
