/** Combinations: several goods sold as one, each with its part in per cent. Deleting them is in `goods`. */
import type { PageResult } from '../envelope'
import { get, post, postRead } from '../endpoint'
import type { ProductQuery, StockScope } from './goods'
import type { AttachmentFile, Code } from './shared'

export interface PackageRow {
  id: string
  version?: number
  url?: string
  packageName: string
  packageCategoryDesc: string
  packageNo: string
  country?: Code
  countryDesc?: string
  plantNo?: string
  currentWeight: number | null
  currentWeightDesc: string
  avgAmount?: number
  checked?: boolean
}

export interface PackagePart {
  /** The goods. */
  id: string
  goodsName: string
  goodsNo: string
  countryDesc?: string
  plantNo?: string
  url?: string
  /** Its share in per cent. */
  percent: string | number
}

export interface PackageRecord {
  id?: string
  version?: number
  /** 1: a combination, as opposed to goods. */
  type?: 1
  packageName: string | null
  packageEnName?: string | null
  packageNo?: string | null
  packageCategory: Code | null
  country: Code | null
  plantNo?: string | null
  attachmentDtos?: AttachmentFile[]
  /** The parts as they are saved. */
  erpArchivesPackageGoodsDtoList?: PackagePart[]
  /** The parts as they were loaded. */
  erpArchivesPackageGoodsVos?: PackagePart[]
  memo?: string | null
  supplierId?: string | null
  supplierName?: string | null
  onSale?: 0 | 1 | boolean
  packageCategoryDesc?: string | null
  countryDesc?: string | null
  currentWeight?: number | null
  currentWeightDesc?: string | null
  initialWeight?: number | null
  initialWeightDesc?: string | null
}

export const list = postRead<[ProductQuery], PageResult<PackageRow>>(
  '/erp/package/queryChivesPackageListWithPage',
)

export const load = get<[id: string, scope?: StockScope], PackageRecord>(
  '/erp/package/queryPackageDetailById/:id',
)

export const save = post<[PackageRecord], null>('/erp/package/addOrUpdatePackage')

/** The goods' own call, which tells a combination by its `type`. `isCheck` is true when no other has the same name, country and plant number. */
export const checkDuplicate = postRead<[PackageRecord], { isCheck: boolean }>('/erp/goods/getExistsInfo')
