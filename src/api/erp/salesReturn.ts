/** Sales returns: goods that a customer sends back into a warehouse, drawn from the sales that they came from. */
import { get, post, postRead } from '../endpoint'
import type {
  BilledPayment,
  CustomerSide,
  DeleteRequest,
  DiscountAndFees,
  DrawnLine,
  GoodsDocument,
  InWarehouse,
  ReturnList,
  SalesQuery,
  SalesRow,
} from './documents'
import type { DocumentReply } from './shared'

export type SalesReturn = GoodsDocument<DrawnLine> & InWarehouse & CustomerSide & DiscountAndFees

export type SalesReturnList = ReturnList<SalesRow>

export const list = postRead<[SalesQuery], SalesReturnList>('/erp/erpSalesOrder/queryReturnOrderPageList')

/** The `currentWeight` of a source counts the return's own draw as still there. */
export const load = get<[id: string], SalesReturn>('/erp/erpSalesOrder/queryReturnOrderDetailById/:id')

/** A new return may carry the `id` of the sale that it was made from: the answer names its own. */
export const save = post<[SalesReturn], DocumentReply | null>('/erp/erpSalesOrder/saveOrEditReturnOrder')

export const remove = post<[DeleteRequest], DocumentReply | null>('/erp/erpSalesOrder/deleteReturnOrder')

export const settlements = get<[id: string], BilledPayment[]>(
  '/erp/erpSalesOrder/queryReturnOrderBilledDetails/:id',
)
