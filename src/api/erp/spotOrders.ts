import { get, post } from '../endpoint'
import type { DocumentReply, RecordKey } from './shared'

/** Sales and purchases of goods in stock take the same requests, each at its own place. */
export const spotOrders = <Order extends object, Query extends object, List, Settlement>(
  place: 'erpSalesOrder' | 'erpPurchaseOrder',
) => ({
  list: post<[Query], List>(`/erp/${place}/querySpotGoodsPageList`),
  load: get<[id: string], Order>(`/erp/${place}/querySpotGoodsDetailById/:id`),
  save: post<[Order], DocumentReply | null>(`/erp/${place}/saveOrEditSpotGoods`),
  /** `scenes` 1 deletes a draft, 2 a posted order. */
  remove: post<[RecordKey & { scenes: 1 | 2 }], DocumentReply | null>(`/erp/${place}/deleteSpotGoods`),
  /** Makes a new draft of the same content. */
  copy: get<[id: string], null>(`/erp/${place}/copySpotGoodsOrder/:id`),
  settlements: get<[id: string], Settlement[]>(`/erp/${place}/querySpotGoodsBilledDetails/:id`),
})
