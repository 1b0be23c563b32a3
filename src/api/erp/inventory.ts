/** What is in stock: by goods, by the purchases that hold it, and how its value is spread. */
import { postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { Grouping, Sorted } from './reportQueries'
import type { Code, Figure } from './shared'

export const GoodsType = { goods: 0, combination: 1 } as const
export type GoodsType = (typeof GoodsType)[keyof typeof GoodsType]

export const PurchaseCategory = { spot: 10010, futures: 10020 } as const
export type PurchaseCategory = (typeof PurchaseCategory)[keyof typeof PurchaseCategory]

/** Of the purchases that hold a product: the first two of spot purchases, the others of futures. */
export const HeldStatus = { posted: 10, settled: 20, onTheWay: 30, inStock: 40 } as const

export interface InventoryQuery extends PageRequest {
  goodsType: GoodsType
  /** Only this one. */
  goodsId?: Id
  keyWord?: string
  goodsCategorys?: Code[]
  storageIds?: Id[]
  /** Goods number 1 down 2 up, stock 3 and 4, sales 5 and 6. */
  sortFlag?: number | null
  /** 0 leaves out what has no stock. */
  isZero?: 0 | 1
  /** 1 enabled, 0 not enabled, null both. */
  onSale?: 0 | 1 | null
  createTimeStart?: string
  createTimeEnd?: string
}

export interface GoodsInventoryRow {
  goodsId: Id
  goodsName?: string
  goodsNo?: string
  attachmentUrl?: string
  goodsCategoryDesc?: string
  countryDesc?: string
  plantNo?: string
  standard?: string
  leanRatioDesc?: string
  inStoreWeightDesc?: string
  /** On the way. */
  outStoreWeightDesc?: string
  totalWeightDesc?: string
  /** What purchases hold of it: the total less the initial stock. */
  currentWeightDesc?: string
  purchaseGoodsAverageDesc?: string
  totalAmountDesc?: string
}

/** A page of goods, and the totals of all that the search found. */
export interface InventoryList {
  goodsDetailVoList: PageResult<GoodsInventoryRow>
  weightDesc?: string
  totalAmountDesc?: string
}

export const list = postRead<[InventoryQuery], InventoryList>('/erp/report/inventory/queryOrderInventoryList')

export interface GoodsOrderQuery extends PageRequest {
  goodsId: Id
  goodsType: GoodsType
  purchaseOrderCategory: PurchaseCategory
  /** A part of the document's number. */
  keyWord?: string
  storageIds?: Id[]
  warehouseName?: string
  /** Business date 1 newest 2 oldest first, last change 3 and 4, what is left 5 down 6 up, what came in 7 and 8. */
  sortFlag?: number | null
  /** The business date. */
  createTimeStart?: string
  createTimeEnd?: string
  /** A `HeldStatus`. */
  purchaseOrderStatus?: number | null
  supplierIds?: Id[]
  orderBusinessUserIds?: Id[]
}

export interface GoodsOrderRow {
  supplierName: string
  purchaseOrderNo: string
  businessUserName?: string
  warehouseName?: string
  /** What the purchase brought in of the goods, and what is left of that. */
  purchaseWeightDesc?: string
  currentWeightDesc?: string
}

/** The purchases that brought one goods in. */
export const purchases = postRead<[GoodsOrderQuery], PageResult<GoodsOrderRow>>(
  '/erp/report/inventory/getGoodsOrderInfo',
)

export type ShareQuery = Sorted & { sortFlag: '' }

/** A part of the stock, named by the fields that its grouping has. */
export type StockShare = {
  storageName?: string
  goodsCategoryDesc?: string
  goodsName?: string
  countryPlantNo?: string
  standard?: string
  weightDesc?: string
  totalAmount?: Figure
  totalAmountDesc?: string
}

/** The first list is for the chart, the second for the table. */
export interface WarehouseAnalysis {
  purchaseVoList: StockShare[]
  storageVoList: StockShare[]
  totalPurchaseAmountDesc?: string
}

export interface GoodsAnalysis {
  purchaseVos: StockShare[]
  storageVos: StockShare[]
  totalPurchaseAmountDesc?: string
}

export const byWarehouse = postRead<[ShareQuery], WarehouseAnalysis>(
  '/erp/report/inventory/getInventoryAnalysisInfo',
)

export const byGoods = postRead<[ShareQuery & { type: Grouping }], GoodsAnalysis>(
  '/erp/report/inventory/getGoodsAnalysisInfo',
)
