/** A return that starts from the order whose goods go back. */
import type { DrawnLine } from '@/api/erp/documents'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import type { FuturesSale } from '@/api/erp/futuresSale'
import type { PurchaseOrder } from '@/api/erp/purchaseOrder'
import type { PurchaseReturn } from '@/api/erp/purchaseReturn'
import type { SalesOrder } from '@/api/erp/salesOrder'
import type { SalesReturn } from '@/api/erp/salesReturn'
import { setDrawLimits } from '../../components/lines'

/** The lines of a return as its form holds them. `hasDrawn`: the gateway's figures of the stock lack their draws. */
export function openReturnLines(saved: DrawnLine[], hasDrawn = false) {
  const lines = saved.map(line => ({
    ...line,
    // Folded: `undefined`, not false, as the gateway's record has no such field.
    isMore: undefined,
    associatedDocumentDetails: line.associatedDocumentDetails.map(row => ({ ...row })),
  }))
  setDrawLimits(lines, hasDrawn)
  return lines
}

/** All that was sold, at the price and with the discount that it was sold at. */
export function returnSale(order: SalesOrder | FuturesSale): Partial<SalesReturn> {
  const { orderNo, customerId, customerName, storageId = null, storageName = null } = order
  const { orderDate, orderBusinessUserId, orderBusinessUserName, orderDiscount, orderAmountOff } = order
  const lines = order.goodsInfo.map(line => {
    const { changeWeight, isPackage, orderId: originOrderId = order.id } = line
    const draw = { orderNo, changeWeight, customerId, customerName, originOrderId, isPackage }
    return { ...line, associatedDocumentDetails: [draw] }
  })
  return {
    goodsInfo: openReturnLines(lines),
    customerId,
    customerName,
    storageId,
    storageName,
    orderDate,
    orderBusinessUserId,
    orderBusinessUserName,
    orderDiscount,
    orderAmountOff,
  }
}

/** All that the purchase still holds. A price in dollars is none in yuan: without one of those it has to be typed. */
export function returnPurchase(order: PurchaseOrder | FuturesPurchase): Partial<PurchaseReturn> {
  const { id: originOrderId, orderNo, supplierId, supplierName, storageId = null, storageName = null } = order
  const lines = order.goodsInfo.map(line => {
    const { remainingWeight: changeWeight = 0, isPackage } = line
    const figures = { changeWeight, changeUnitAmount: line.purchaseUnitAmount ?? '' }
    const draw = { orderNo, changeWeight, supplierId, supplierName, originOrderId, isPackage }
    return { ...line, ...figures, changeGoodsAmount: '', associatedDocumentDetails: [draw] }
  })
  return { goodsInfo: openReturnLines(lines), supplierId, supplierName, storageId, storageName, memo: null }
}

export const returnSpotPurchase = (order: PurchaseOrder): Partial<PurchaseReturn> => ({
  ...returnPurchase(order),
  orderDiscount: order.orderDiscount,
  orderAmountOff: order.orderAmountOff,
})
