import { gatewayPath, httpGet, httpPost } from '../http'
import type { DocumentReply, RecordKey } from './shared'

/** Sales and purchases of goods in stock take the same requests, each at its own place. */
export const spotOrders = <Order extends object, Query extends object, List, Settlement>(
  place: 'erpSalesOrder' | 'erpPurchaseOrder',
) => ({
  list: (query: Query) => httpPost<List>(gatewayPath`/erp/${place}/querySpotGoodsPageList`, query),
  load: (id: string) => httpGet<Order>(gatewayPath`/erp/${place}/querySpotGoodsDetailById/${id}`),
  save: (order: Order) =>
    httpPost<DocumentReply | null>(gatewayPath`/erp/${place}/saveOrEditSpotGoods`, order),
  /** `scenes` 1 deletes a draft, 2 a posted order. */
  remove: (key: RecordKey & { scenes: 1 | 2 }) =>
    httpPost<DocumentReply | null>(gatewayPath`/erp/${place}/deleteSpotGoods`, key),
  /** Makes a new draft of the same content. */
  copy: (id: string) => httpGet<null>(gatewayPath`/erp/${place}/copySpotGoodsOrder/${id}`),
  settlements: (id: string) =>
    httpGet<Settlement[]>(gatewayPath`/erp/${place}/querySpotGoodsBilledDetails/${id}`),
})
