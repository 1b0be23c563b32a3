/** Inventory adjustments: they correct what purchases still hold in one warehouse. */
import { get, post, postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { GoodsType } from './inventory'
import type { AttachmentFile, DocumentReply, Figure, RecordKey } from './shared'

export const AdjustmentStatus = { draft: 10, posted: 20 } as const
export type AdjustmentStatus = (typeof AdjustmentStatus)[keyof typeof AdjustmentStatus]

interface LineGoods {
  goodsId: Id
  goodsType: GoodsType
  goodsName?: string
  goodsNo?: string
  countryDesc?: string
  plantNo?: string
  attachmentUrl?: string
}

/** One goods of one purchase, and by how much its weight changes. */
export interface AdjustmentLine extends LineGoods {
  /** The purchase's id. */
  id: Id
  /** The country's name. A loaded line may have only `countryDesc`. */
  country?: string
  /** A loaded line may have only the sign of `changeWeight`. */
  isAdd?: boolean
  /** Kilograms in stock before the adjustment. */
  originChangeWeight: Figure
  /** Below 0 for a decrease, like `changeGoodsAmount`; their `Desc` texts have no sign. */
  changeWeight: Figure
  changeWeightDesc: string
  changeGoodsAmount: Figure
  changeGoodsAmountDesc: string
  afterWeight: Figure
  // Below: what only a loaded line carries.
  originChangeWeightDesc?: string
  afterWeightDesc?: string
}

/** A purchase with its changed lines; the weights are their sums. */
export interface AdjustedPurchase {
  id: Id
  supplierName: string
  /** The purchase's number. */
  supplierNo: string
  originChangeWeight: Figure
  afterWeight: Figure
  goodDetailVos: AdjustmentLine[]
  // Below: what only a loaded one carries.
  purchaseOrderId?: Id
  originChangeWeightDesc?: string
  afterWeightDesc?: string
}

export interface AdjustmentHead {
  id: string | null
  version: number | null
  changeNo: string
  inventoryChangeStatus: AdjustmentStatus
  warehouseId: string | null
  warehouseName: string | null
  orderDate: string | null
  orderBusinessUserId: string | null
  orderBusinessUserName: string | null
  memo: string | null
}

export interface AdjustmentRequest extends AdjustmentHead {
  goodDetailList: AdjustmentLine[]
  attachments: AttachmentFile[]
  /** 1 changes a posted one by force. */
  isModify: 0 | 1
}

export interface Adjustment extends AdjustmentHead {
  orderDetailVos: AdjustedPurchase[]
  attachmentList: AttachmentFile[]
  attachmentSize?: number
  createdTime?: string
  inventoryChangeStatusDesc?: string
}

export interface AdjustmentQuery extends PageRequest {
  keyword?: string | null
  /** Business date 1 newest 2 oldest first, last change 3 and 4; posting 5 oldest 6 newest first, creation 7 and 8. */
  sortFlag?: number | null
  inventoryChangeStatus?: AdjustmentStatus | null
  orderDateBegin?: string | null
  orderDateEnd?: string | null
  supplierIds?: Id[]
  storageIds?: Id[]
  businessUserIds?: Id[]
}

export interface AdjustmentRow {
  id: string
  changeNo: string
  warehouseName: string
  inventoryChangeStatus: AdjustmentStatus
  inventoryChangeStatusDesc: string
  /** The names of its goods, and how many they are. */
  goodsDetail: string
  count: number
  orderBusinessUserName: string
  orderDate: string
  totalAmountChangeDesc: string
}

export const list = postRead<[AdjustmentQuery], PageResult<AdjustmentRow>>(
  '/erp/inventory/change/queryInventoryChangeList',
)

export const load = get<[id: string], Adjustment>('/erp/inventory/change/queryInventoryChangeById/:id')

/** Documents in the way come as a refusal here, not as `hasError`. */
export const save = post<[AdjustmentRequest], Pick<DocumentReply, 'id'> | null>(
  '/erp/inventory/change/saveInventoryChange',
)

export const remove = post<[{ changeList: RecordKey[] }], DocumentReply | null>(
  '/erp/inventory/change/deleteInventoryChange',
)

export interface PurchaseStockQuery {
  /** The purchase. */
  id: Id
  keyword: string
  /** Goods number 1 down 2 up, stock 3 and 4, sales 5 and 6. */
  sortFlag: number | null
  createDateBegin: ''
  createDateEnd: ''
  isZero: null
  onSale: null
}

/** No search, no order. */
export const wholeStock = {
  keyword: '',
  sortFlag: null,
  createDateBegin: '',
  createDateEnd: '',
  isZero: null,
  onSale: null,
} as const

export interface PurchaseStockLine extends LineGoods {
  standard?: string
  leanRatioDesc?: string
  currentWeight: Figure
  currentWeightDesc?: string
  /** Yuan for a kilogram. */
  purchaseUnitAmount: Figure
}

export interface PurchaseStock {
  id: Id
  orderNo: string
  supplierName: string
  purchaseOrderStatusDesc?: string
  warehouseName?: string
  orderBusinessUserName?: string
  orderOriginAmountDesc?: string
  orderWeightDesc?: string
  totalCurrentWeightDesc?: string
  goodsDetailVos: PurchaseStockLine[]
}

/** What one purchase still holds. */
export const purchaseStock = postRead<[PurchaseStockQuery], PurchaseStock>(
  '/erp/inventory/change/queryPurchaseOrderInventoryById',
)
