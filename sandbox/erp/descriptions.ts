/** How documents of goods are shown: the fields that the kinds call alike. */
import { DocumentStatus, type BilledCollection, type BilledPayment } from '../../src/api/erp/documents.ts'
import type { SourceRow } from '../../src/api/erp/sourceDocuments.ts'
import { nameOf } from '../dictionaries.ts'
import { feesOf, originAmountOf, weightOf } from './amounts.ts'
import { findTrade, type Books, type Draw, type Line, type Trade } from './books.ts'
import { tradeKinds } from './documentKinds.ts'
import { round, showMoney, showWeight, times } from './figures.ts'
import { timeOf } from '../lists.ts'
import { openAmountOf, paidOf, proposeAdvance, settlementsOf, statusOf } from './money.ts'
import { partnerNameOf } from './partners.ts'
import { storageIdOf } from './stages.ts'
import { weightIn, type Holding } from './stock.ts'

export const statusNames = {
  [DocumentStatus.draft]: '草稿',
  [DocumentStatus.posted]: '已过账',
  [DocumentStatus.settled]: '已结算',
}

export function describeProduct(books: Books, goodsId: string) {
  const row = books.packages.find(({ id }) => id === goodsId)
  const goods = books.goods.find(({ id }) => id === goodsId)
  const product = row ?? goods
  const goodsCategory = row?.packageCategory ?? goods?.goodsCategory ?? ''
  return {
    goodsId,
    isPackage: row ? (1 as const) : (0 as const),
    goodsName: row?.packageName ?? goods?.goodsName ?? '',
    goodsNo: row?.packageNo ?? goods?.goodsNo ?? '',
    goodsCategory,
    goodsCategoryDesc: nameOf('goods_category', goodsCategory),
    countryDesc: nameOf('goods_country', product?.country),
    plantNo: product?.plantNo ?? '',
    standard: goods?.standard ?? '',
    goodsPhoto: product?.attachmentDtos?.[0] ?? null,
  }
}

export const storageNameOf = (books: Books, id: string | null | undefined) =>
  books.storages.find(storage => storage.id === id)?.storageName ?? ''

export const describeRow = (books: Books, trade: Trade) => ({
  id: trade.id,
  version: trade.version,
  orderNo: trade.orderNo,
  storageName: storageNameOf(books, storageIdOf(books, trade)),
  cntrNo: trade.cntrNo,
  orderDate: trade.orderDate,
  orderOriginAmountDesc: showMoney(originAmountOf(trade)),
  orderWeightDesc: showWeight(weightOf(trade)),
})

export function describeTrade(books: Books, trade: Trade) {
  const { settledBy = 'payment', partner } = tradeKinds[trade.category]
  const open = openAmountOf(books, trade)
  const advance = proposeAdvance(books, settledBy, partner === 'customer', trade.partnerId)
  return {
    ...describeRow(books, trade),
    createdTime: timeOf(trade.createdAt),
    storageId: storageIdOf(books, trade),
    orderWeight: weightOf(trade),
    orderOriginAmount: round(originAmountOf(trade), 3),
    amountToBeSettled: open,
    amountToBeSettledDesc: showMoney(open),
    ...(settledBy === 'payment' ? { paymentAmount: advance } : { infundAmount: advance }),
    orderBusinessUserId: trade.businessUserId,
    orderBusinessUserName: trade.businessUserName,
    attachmentInfo: trade.attachments,
    memo: trade.memo,
  }
}

export const describeDiscountAndFees = (trade: Trade) => ({
  orderDiscount: trade.discount,
  orderDiscountDesc: String(trade.discount ?? ''),
  orderAmountOff: trade.amountOff,
  orderAmountOffDesc: trade.amountOff ? showMoney(trade.amountOff) : '',
  feeDetailInfo: trade.fees.map(row => ({ ...row, feeDesc: showMoney(row.fee) })),
  totalFee: feesOf(trade),
  totalFeeDesc: showMoney(feesOf(trade)),
})

export const describeCustomerSide = (books: Books, trade: Trade) => ({
  customerId: trade.partnerId,
  customerName: partnerNameOf(books, trade),
  salesOrderStatus: statusOf(books, trade),
  orderAmountInfund: trade.amountDue.toFixed(3),
  orderAmountInfundDesc: showMoney(trade.amountDue),
})

export function describeSupplierSide(books: Books, trade: Trade) {
  const status = statusOf(books, trade)
  return {
    supplierId: trade.partnerId,
    supplierName: partnerNameOf(books, trade),
    purchaseOrderStatus: status,
    purchaseOrderStatusDesc: statusNames[status],
    orderAmountPayment: trade.amountDue,
    orderAmountPaymentDesc: showMoney(trade.amountDue),
  }
}

export const describeBilling = (books: Books, trade: Trade) =>
  statusOf(books, trade) === DocumentStatus.settled ? '已结算' : paidOf(books, trade) ? '部分结算' : '未结算'

export const describeDrawnLine = (books: Books, trade: Trade, line: Line, sources: SourceRow[]) => ({
  ...describeProduct(books, line.goodsId),
  id: line.goodsId,
  orderId: trade.id,
  changeWeight: line.weight,
  changeUnitAmount: line.unitAmount,
  changeGoodsAmount: round(times(line.weight, line.unitAmount), 3),
  associatedDocumentDetails: sources,
})

/** The lines of a document that takes its kilograms out of purchases; `holdings` say what each source holds. */
export function describeLinesFromPurchases(books: Books, trade: Trade, holdings: Holding[]) {
  const describeDraw = (goodsId: string, { purchaseId, weight }: Draw): SourceRow => {
    const purchase = findTrade(books, purchaseId)
    return {
      originOrderId: purchaseId,
      purchaseOrderId: purchaseId,
      purchaseOrderNo: purchase?.orderNo ?? null,
      orderNo: purchase?.orderNo ?? null,
      supplierName: purchase ? partnerNameOf(books, purchase) : null,
      cntrNo: purchase?.cntrNo,
      orderDate: purchase?.orderDate,
      currentWeight: weightIn(holdings, { purchaseId, goodsId, storageId: storageIdOf(books, trade) }),
      changeWeight: weight,
      changeWeightDesc: showWeight(weight),
    }
  }
  return trade.lines.map(line =>
    describeDrawnLine(
      books,
      trade,
      line,
      line.draws.map(draw => describeDraw(line.goodsId, draw)),
    ),
  )
}

export const describeCollections = ({ books }: { books: Books }, id: string): BilledCollection[] =>
  settlementsOf(books, id).map(({ settlement, amount }) => ({
    infundOrderNo: settlement.orderNo,
    infundTime: settlement.orderDate,
    actualInfundAmount: amount,
    actualInfundAmountDesc: showMoney(amount),
  }))

export const describePayments = ({ books }: { books: Books }, id: string): BilledPayment[] =>
  settlementsOf(books, id).map(({ settlement, amount }) => ({
    paymentOrderNo: settlement.orderNo,
    payTime: settlement.orderDate,
    actualPayAmountDesc: showMoney(amount),
  }))
