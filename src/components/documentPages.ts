import type { RelatedDocument } from '@/api/erp/shared'
import type { RecordPagePath } from '@/queries'
import { buildRoute } from '@/shell/routes'

/** The detail page of each kind of document or register entry, by its code. */
const DocumentType: Record<number, RecordPagePath> = {
  10010: '/pages/information/stock/invoice/view',
  10020: '/pages/information/stock/fetures/view',
  10031: '/pages/information/stock/returnPurchase/view',
  20010: '/pages/information/sale/invoice/view',
  20020: '/pages/information/sale/fetures/view',
  20031: '/pages/information/sale/returnPurchase/view',
  30010: '/pages/information/store/revision/view',
  40010: '/pages/information/financial/collection/detail',
  40020: '/pages/information/financial/payment/detail',
  11111: '/pages/information/archives/member/customer/view',
  11112: '/pages/information/archives/product/goods/view',
  11113: '/pages/information/archives/product/combination/view',
}

/** The route of a related record's own page; undefined for a kind that has none. */
export function documentRoute(entry: RelatedDocument) {
  const page = DocumentType[Number(entry.documentType || entry.orderCategory)]
  return page && buildRoute(page, { id: entry.documentId || entry.orderId || '' })
}
