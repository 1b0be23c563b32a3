/** Futures sales orders: goods of a futures purchase, sold before they have arrived. */
import { get, post, postRead } from '../endpoint'
import type {
  BilledCollection,
  CustomerSide,
  DeleteRequest,
  DiscountAndFees,
  DrawnLine,
  GoodsDocument,
  OrderList,
  SalesQuery,
  SalesRow,
} from './documents'
import type { AttachmentCategory, FuturesFacts, StageQuery } from './futures'
import type { DocumentReply } from './shared'

export interface FuturesSale
  extends GoodsDocument<DrawnLine, AttachmentCategory>, CustomerSide, DiscountAndFees, FuturesFacts {
  /** The futures purchases that it sells from, joined by commas. */
  purchaseOrderId: string | null
  purchaseOrderNo: string | null
  /** The container numbers while the form edits them; the gateway reads `cntrNo`. */
  cabinetNo?: string | null
}

export interface FuturesSaleRow extends SalesRow, FuturesFacts {
  /** How far it is settled, in words. */
  billingStatus: string
}

export type FuturesSaleList = OrderList<FuturesSaleRow>

export interface FuturesSaleStatistics {
  totalNumberOnWayDesc?: string
  totalSalesAmountOnWayDesc?: string
  totalOrderQuantityOnWay?: number
}

export const list = postRead<[SalesQuery & StageQuery], FuturesSaleList>(
  '/erp/erpSalesOrder/queryFuturesPageList',
)

/** All that is on the way, whatever the list's filters are. */
export const statistics = postRead<[], FuturesSaleStatistics | null>(
  '/erp/erpSalesOrder/queryFuturesPageStatistics',
)

export const load = get<[id: string], FuturesSale>('/erp/erpSalesOrder/queryFuturesDetailById/:id')

export const save = post<[FuturesSale], DocumentReply | null>('/erp/erpSalesOrder/saveOrEditFutures')

export const remove = post<[DeleteRequest], DocumentReply | null>('/erp/erpSalesOrder/deleteFuturesOrder')

export const settlements = get<[id: string], BilledCollection[]>(
  '/erp/erpSalesOrder/queryFuturesBilledDetails/:id',
)
