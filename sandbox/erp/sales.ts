import * as salesOrderApi from '../../src/api/erp/salesOrder.ts'
import type { DrawnLine, SalesQuery } from '../../src/api/erp/documents.ts'
import type { SalesOrder, SalesOrderList } from '../../src/api/erp/salesOrder.ts'
import type { DocumentReply } from '../../src/api/erp/shared.ts'
import type { SourceRow } from '../../src/api/erp/sourceDocuments.ts'
import { isEqual, isGreater } from '../../src/utils/decimal.ts'
import { pageOf } from '../http.ts'
import { findEntry } from '../records.ts'
import { Refusal } from '../router.ts'
import type { Books, Draw, Line, Trade } from './books.ts'
import { describeProduct, describeRow, describeTrade, searchTrades, settlementsOf } from './descriptions.ts'
import type { BooksRouter, BooksContext } from './context.ts'
import { isZero, minus, showMoney, showWeight, sumOf, times } from './figures.ts'
import { customers } from './members.ts'
import { saveEntry } from './registers.ts'
import { amountDueOf, initialLeftOf, isPosted, leftOf } from './stock.ts'
import {
  copyTrade,
  readContent,
  removeTrade,
  saveTrade,
  toFigure,
  type Content,
  type TradeKind,
} from './trades.ts'

/** Every line takes its kilograms out of purchases in the sale's own warehouse that still hold them. */
function checkDraws(books: Books, { lines, storageId }: Content, id?: string) {
  const wanted = new Map<string, number>()
  for (const line of lines) {
    const { goodsName } = describeProduct(books, line.goodsId)
    if (!isGreater(line.weight, 0) || !isGreater(line.unitAmount, 0))
      throw new Refusal('销售数量或销售单价未填写或为0')
    if (
      line.draws.length &&
      !isEqual(
        sumOf(line.draws, ({ weight }) => weight),
        line.weight,
      )
    )
      throw new Refusal(`${goodsName}的销售数量与调用数量不一致`)
    for (const { purchaseId, weight } of line.draws) {
      const purchase = purchaseId === null ? undefined : findEntry(books.purchases, purchaseId)
      if (purchase && (!isPosted(purchase) || purchase.storageId !== storageId))
        throw new Refusal(`${goodsName}的采购单不在所选店仓`)
      const source = `${purchaseId}/${line.goodsId}`
      const left =
        wanted.get(source) ??
        (purchase ? leftOf(books, purchase, line.goodsId, id) : initialLeftOf(books, line.goodsId, id))
      if (!isGreater(weight, 0) || isGreater(weight, left))
        throw new Refusal(`${goodsName}库存不足，剩余${showWeight(left)}kg`)
      wanted.set(source, minus(left, weight))
    }
  }
}

const kind: TradeKind = {
  amounts: 'salesOrder',
  prefix: 'XS',
  rows: books => books.sales,
  rights: {
    save: 'erp:salesOrder:saveOrEditSpotGoods',
    edit: 'erp:salesOrder:editSpot',
    remove: 'erp:salesOrder:deleteSpotGoods',
    copy: 'erp:salesOrder:copySpotGoodsOrder',
  },
  partners: books => books.customers.map(({ id, customerName }) => ({ id, name: customerName })),
  addPartner: (context, customerName) =>
    saveEntry(context, customers, {
      customerName,
      customerCategory: context.books.categories[0]?.id,
      isActive: 1,
    }).id,
  noPartner: '请添加客户',
  check: checkDraws,
}

/** A source names its purchase in one of three fields, by where the row comes from; initial stock has none. */
const toDraw = ({ originOrderId, purchaseOrderId, orderId, changeWeight }: SourceRow): Draw => ({
  purchaseId: originOrderId || purchaseOrderId || orderId || null,
  weight: toFigure(changeWeight),
})

const toLine = (line: DrawnLine): Line => ({
  goodsId: line.goodsId,
  weight: toFigure(line.changeWeight),
  unitAmount: toFigure(line.changeUnitAmount),
  draws: (line.associatedDocumentDetails ?? []).map(toDraw).filter(({ weight }) => !isZero(weight)),
})

const save = (context: BooksContext, body: Partial<SalesOrder>): DocumentReply => {
  const partner = { partnerId: body.customerId, partnerName: body.customerName }
  return saveTrade(
    context,
    kind,
    body,
    readContent(context, body, partner, (body.goodsInfo ?? []).map(toLine)),
  )
}

/** What a line had drawn from a source may be drawn again when it is changed. */
function describeDraw(books: Books, sale: Trade, { goodsId }: Line, { purchaseId, weight }: Draw): SourceRow {
  const purchase = books.purchases.find(({ id }) => id === purchaseId)
  return {
    purchaseOrderId: purchaseId,
    purchaseOrderNo: purchase?.orderNo ?? null,
    orderNo: purchase?.orderNo ?? null,
    supplierName: purchase?.partnerName ?? null,
    cntrNo: purchase?.cntrNo,
    orderDate: purchase?.orderDate,
    currentWeight: purchase
      ? leftOf(books, purchase, goodsId, sale.id)
      : initialLeftOf(books, goodsId, sale.id),
    changeWeight: weight,
    changeWeightDesc: showWeight(weight),
  }
}

function load({ books }: BooksContext, id: string): SalesOrder {
  const sale = findEntry(books.sales, id)
  const due = amountDueOf('salesOrder', sale)
  return {
    ...describeTrade(books, 'salesOrder', sale),
    salesOrderStatus: sale.status,
    customerId: sale.partnerId,
    customerName: sale.partnerName,
    orderAmountInfund: due.toFixed(3),
    orderAmountInfundDesc: showMoney(due),
    goodsInfo: sale.lines.map(line => ({
      ...describeProduct(books, line.goodsId),
      id: line.goodsId,
      changeWeight: line.weight,
      changeUnitAmount: line.unitAmount,
      changeGoodsAmount: times(line.weight, line.unitAmount),
      associatedDocumentDetails: line.draws.map(draw => describeDraw(books, sale, line, draw)),
    })),
  }
}

function list({ books }: BooksContext, query: SalesQuery): SalesOrderList {
  const found = searchTrades(books.sales, 'salesOrder', {
    ...query,
    statuses: query.salesOrderStatus,
    partnerIds: query.customerIds,
  })
  const due = (sale: Trade) => amountDueOf('salesOrder', sale)
  const { list, ...page } = pageOf(found, query)
  return {
    pageInfo: {
      ...page,
      list: list.map(sale => ({
        ...describeRow(books, sale),
        customerName: sale.partnerName,
        salesOrderStatus: sale.status,
        orderAmountInfundDesc: showMoney(due(sale)),
      })),
    },
    totalAmountDesc: showMoney(sumOf(found, due)),
  }
}

export function serveSales({ serve }: BooksRouter) {
  serve(salesOrderApi.list, list)
  serve(salesOrderApi.load, load)
  serve(salesOrderApi.save, save)
  serve(salesOrderApi.remove, (context, key) => removeTrade(context, kind, key))
  serve(salesOrderApi.copy, (context, id) => copyTrade(context, kind, id))
  serve(salesOrderApi.settlements, ({ books }, id) =>
    settlementsOf(books.collections, id).map(({ orderNo, time, amountDesc }) => ({
      infundOrderNo: orderNo,
      infundTime: time,
      actualInfundAmount: amountDesc,
      actualInfundAmountDesc: amountDesc,
    })),
  )
}
