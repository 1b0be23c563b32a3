/** Spot sales orders: goods sold out of one warehouse to one customer, drawn from earlier purchases. */
import { get, post, postRead } from '../endpoint'
import type {
  BilledCollection,
  CustomerSide,
  DeleteRequest,
  DiscountAndFees,
  DrawnLine,
  GoodsDocument,
  InWarehouse,
  OrderList,
  SalesQuery,
  SalesRow,
} from './documents'
import type { FuturesFacts } from './futures'
import type { DocumentReply } from './shared'

export type SalesOrder = GoodsDocument<DrawnLine> & InWarehouse & CustomerSide & DiscountAndFees

export type SalesOrderList = OrderList<SalesRow>

export const list = postRead<[SalesQuery], SalesOrderList>('/erp/erpSalesOrder/querySpotGoodsPageList')

/** Reads a futures sale as well, without its papers. */
export const load = get<[id: string], SalesOrder & FuturesFacts>(
  '/erp/erpSalesOrder/querySpotGoodsDetailById/:id',
)

export const save = post<[SalesOrder], DocumentReply | null>('/erp/erpSalesOrder/saveOrEditSpotGoods')

export const remove = post<[DeleteRequest], DocumentReply | null>('/erp/erpSalesOrder/deleteSpotGoods')

/** Makes a new draft of the same content. */
export const copy = get<[id: string], null>('/erp/erpSalesOrder/copySpotGoodsOrder/:id', { isWrite: true })

export const settlements = get<[id: string], BilledCollection[]>(
  '/erp/erpSalesOrder/querySpotGoodsBilledDetails/:id',
)
