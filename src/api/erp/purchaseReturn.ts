/** Purchase returns: goods sent back to their supplier out of one warehouse, drawn from the purchases. */
import { post, postRead } from '../endpoint'
import type {
  BilledCollection,
  DeleteRequest,
  DiscountAndFees,
  DrawnLine,
  FeeLine,
  GoodsDocument,
  InWarehouse,
  PurchaseQuery,
  PurchaseRow,
  ReturnList,
  SupplierSide,
} from './documents'
import type { DocumentReply } from './shared'

export type PurchaseReturn = GoodsDocument<DrawnLine> &
  InWarehouse &
  SupplierSide &
  DiscountAndFees & {
    /** The fees of a loaded return, in place of `feeDetailInfo`. */
    purchaseFeeInfo?: FeeLine[]
  }

export interface PurchaseReturnRow extends PurchaseRow {
  returnAmountDesc: string
}

export type PurchaseReturnList = ReturnList<PurchaseReturnRow>

export const list = postRead<[PurchaseQuery], PurchaseReturnList>(
  '/erp/erpPurchaseOrder/queryReturnOrderListPage',
)

/** The `currentWeight` of a source is what it holds now: a posted return's own draw is gone from it. */
export const load = postRead<[id: string], PurchaseReturn>(
  '/erp/erpPurchaseOrder/queryReturnPurchaseDetail/:id',
)

/** A new return may carry the `id` of the purchase that it was made from: the answer names its own. */
export const save = post<[PurchaseReturn], DocumentReply | null>('/erp/erpPurchaseOrder/saveOrEditReturns')

export const remove = post<[DeleteRequest], DocumentReply | null>('/erp/erpPurchaseOrder/deleteReturnOrder')

export const settlements = postRead<[id: string], BilledCollection[]>(
  '/erp/erpPurchaseOrder/queryReturnOrderBilledDetailsById/:id',
)
