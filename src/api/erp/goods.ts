import type { PageRequest, PageResult } from '../envelope'
import { get, post, postRead } from '../endpoint'
import type { GoodsType } from './inventory'
import type { AttachmentFile, Code, Figure, RecordKey, RelatedDocument } from './shared'

/** The search of the goods list and of the combination list. */
export interface ProductQuery extends PageRequest {
  keyword?: string | null
  /** At most one key of the dictionary `goods_category`. */
  goodsCategoryIds?: Code[]
  /** 1 on sale, 0 not on sale, null all. */
  onSale?: 0 | 1 | null
  /** The warehouses whose stock counts; empty for all. */
  storageIds?: string[]
  supplierId?: string | null
  /** By number 1 down 2 up, by stock 3 down 4 up, by quantity sold 5 down 6 up. */
  sortFlag?: number | null
  /** 1 with products out of stock, 0 without. */
  currentWeight?: 0 | 1
  goodsDateStart?: string | null
  goodsDateEnd?: string | null
  /** What the opener holds already. */
  checkedIds?: string[]
  /** Goods list only. */
  country?: Code | null
  plantNo?: string | null
}

export interface GoodsRow {
  id: string
  version?: number
  url?: string
  goodsName: string
  goodsCategory: Code
  goodsCategoryDesc: string
  goodsNo: string
  country: Code
  countryDesc: string
  plantNo?: string
  standard?: string
  leanRatioDesc?: string
  /** Kilograms in stock. */
  currentWeight: number | null
  currentWeightDesc: string
  /** Average cost of a kilogram. */
  avgAmount?: number
  checked?: boolean
}

export interface GoodsList {
  erpArchivesGoodsCenterVoList: PageResult<GoodsRow>
  currentWeightSumDesc?: string
  currentUnitAmountSumDesc?: string
}

export interface GoodsRecord {
  id?: string
  version?: number
  /** 0: goods, as opposed to combinations. */
  type?: 0
  goodsName: string | null
  goodsEnName?: string | null
  /** Empty: the gateway numbers it. */
  goodsNo?: string | null
  goodsCategory: Code | null
  attachmentDtos?: AttachmentFile[]
  country: Code | null
  plantNo?: string | null
  /** Both levels, joined by a blank. */
  standard?: string | null
  firstStandard?: string | null
  secondaryStandard?: string | null
  leanRatio?: Code | null
  initialWeight?: Figure
  initialUnitAmount?: Figure
  memo?: string | null
  supplierId?: string | null
  supplierName?: string | null
  onSale?: 0 | 1 | boolean
  // Below: display fields of a loaded record; the form sends them back unchanged.
  goodsCategoryDesc?: string | null
  countryDesc?: string | null
  leanRatioDesc?: string | null
  initialWeightDesc?: string | null
  initialUnitAmountDesc?: string | null
  currentWeight?: number | null
  currentWeightDesc?: string | null
}

export const OperateType = { edit: 1, remove: 2 } as const
export type OperateType = (typeof OperateType)[keyof typeof OperateType]

export const OperateSource = { goods: 1, combination: 2 } as const
export type OperateSource = (typeof OperateSource)[keyof typeof OperateSource]

export interface ProductRelationQuery {
  id: string
  operateType: OperateType
  operateSource: OperateSource
}

export interface ProductRelations {
  /** True: nothing depends on the product. */
  isCheck: boolean
  /** In the way of a delete. */
  erpDeleteDisplayVos: RelatedDocument[]
  /** In the way of an edit. */
  forcedEditResultDetailVOS: RelatedDocument[]
}

/** With a warehouse, the figures of stock are what is left in that one. */
export interface StockScope {
  storageId?: string
}

export const list = postRead<[ProductQuery], GoodsList>('/erp/goods/queryChivesGoodsListWithPage')

export const load = get<[id: string, scope?: StockScope], GoodsRecord>('/erp/goods/queryGoodsDetailById/:id')

/** `isCheck` is true when no other goods has the same name, country, plant number and specification. */
export const checkDuplicate = postRead<[GoodsRecord], { isCheck: boolean }>('/erp/goods/getExistsInfo')

export const save = post<[GoodsRecord], GoodsRecord | null>('/erp/goods/addOrUpdateGoods')

/** For goods and combinations alike. */
export const checkRelations = postRead<[ProductRelationQuery], ProductRelations>(
  '/erp/goods/getDeleteButtInfo',
)

/** For goods (`type` 0) and combinations (`type` 1) alike. */
export const remove = post<[RecordKey & { type: GoodsType }], null>('/erp/goods/deleteGoodsByIds')
