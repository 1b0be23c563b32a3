/** The documents that a line can draw its kilograms from. */
import type { PageRequest, PageResult } from '../envelope'
import { postRead } from '../endpoint'
import type { AttachmentFile, Figure } from './shared'

/** The document that draws kilograms from others. */
export const DrawScenes = { purchaseReturn: 1, spotSale: 2, salesReturn: 3 } as const
export type DrawScenes = (typeof DrawScenes)[keyof typeof DrawScenes]

export interface SourceQuery extends PageRequest {
  scenes: DrawScenes
  goodsId: string | null
  keyword?: string | null
  /** Business date 1 newest 2 oldest first, last change 3 and 4, amount 5 down 6 up, quantity 7 down 8 up. */
  sortFlag?: number | null
  customerId?: string | null
  storageId?: string | null
  supplierId?: string | null
}

/**
 * A source of a line. The gateway offers it with what may be drawn; the user adds `changeWeight`; a saved order
 * names its source as a purchase or a sale.
 */
export interface SourceRow {
  orderId?: string
  orderNo?: string | null
  /** The counterparty; none for stock that was there at the start. */
  supplierName?: string | null
  customerName?: string | null
  supplierId?: string | null
  customerId?: string | null
  isPackage?: 0 | 1
  orderBusinessUserName?: string
  orderDate?: string
  goodsName?: string
  goodsNo?: string
  goodsPhoto?: AttachmentFile | null
  cntrNo?: string
  /** Kilograms that may be drawn. */
  currentWeight?: number | null
  /** Kilograms drawn. */
  changeWeight?: Figure
  changeWeightDesc?: string
  originOrderId?: string | null
  purchaseOrderId?: string | null
  purchaseOrderNo?: string | null
  salesOrderId?: string | null
  salesOrderNo?: string | null
}

/** Purchases with something left; for a purchase return those of the supplier. */
export const purchases = postRead<[SourceQuery], PageResult<SourceRow>>(
  '/erp/erpSalesOrder/queryDocumentsByProduct',
)

/** Sales to the customer, for goods that come back. */
export const sales = postRead<[SourceQuery], PageResult<SourceRow>>(
  '/erp/erpSalesOrder/queryDocumentsByProductForSaleReturn',
)
