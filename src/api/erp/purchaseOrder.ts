/** Spot purchase orders: goods bought from one supplier into one warehouse. Sales draw on them. */
import { get, post, postRead } from '../endpoint'
import type {
  BilledPayment,
  DeleteRequest,
  DiscountAndFees,
  GoodsDocument,
  InWarehouse,
  OrderList,
  ProductLine,
  PurchaseQuery,
  PurchaseRow,
  SupplierSide,
} from './documents'
import type { FuturesFacts } from './futures'
import type { DocumentReply, Figure } from './shared'

export interface PurchaseOrderRow extends PurchaseRow {
  orderAmountPaymentDesc: string
  /** What no other document has drawn yet. */
  remainingWeightDesc: string
}

export type PurchaseOrderList = OrderList<PurchaseOrderRow>

export interface PurchaseOrderLine extends ProductLine {
  purchaseWeight: Figure
  /** Yuan for a kilogram. */
  purchaseUnitAmount: Figure
  purchaseGoodsAmount: Figure
  // Below: what only a loaded order carries.
  purchaseWeightDesc?: string
  purchaseUnitAmountDesc?: string
  remainingWeightDesc?: string
  /** Cost with its share of discount and fees. */
  finalPurchaseGoodsAmount?: number
  finalPurchaseGoodsAmountDesc?: string
  residualValueDesc?: string
}

export type PurchaseOrder = GoodsDocument<PurchaseOrderLine> & InWarehouse & SupplierSide & DiscountAndFees

export const list = postRead<[PurchaseQuery], PurchaseOrderList>(
  '/erp/erpPurchaseOrder/querySpotGoodsPageList',
)

/** Reads a futures purchase as well, in yuan and without its papers. */
export const load = get<[id: string], PurchaseOrder & FuturesFacts>(
  '/erp/erpPurchaseOrder/querySpotGoodsDetailById/:id',
)

export const save = post<[PurchaseOrder], DocumentReply | null>('/erp/erpPurchaseOrder/saveOrEditSpotGoods')

export const remove = post<[DeleteRequest], DocumentReply | null>('/erp/erpPurchaseOrder/deleteSpotGoods')

/** Makes a new draft of the same content. */
export const copy = get<[id: string], null>('/erp/erpPurchaseOrder/copySpotGoodsOrder/:id', { isWrite: true })

/** Of a futures purchase as well. */
export const settlements = get<[id: string], BilledPayment[]>(
  '/erp/erpPurchaseOrder/querySpotGoodsBilledDetails/:id',
)
