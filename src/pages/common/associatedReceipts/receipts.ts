import type { GoodsRecord } from '@/api/erp/goods'
import type { PackageRecord } from '@/api/erp/package'
import type { Figure } from '@/api/erp/shared'
import { DrawScenes, type SourceRow } from '@/api/erp/sourceDocuments'
import type { ReceiptsResult } from '@/pages/information/choosers'
import { createSorts } from '@/pages/information/lists/documents'
import { isGreater } from '@/utils/decimal'

/** Goods, or a combination under the names of goods, as a document's line holds them. */
export function toProduct(record: GoodsRecord | PackageRecord, isPackage: 0 | 1, scenes: DrawScenes) {
  const names =
    'packageName' in record
      ? {
          goodsName: record.packageName,
          goodsNo: record.packageNo,
          goodsCategoryDesc: record.packageCategoryDesc,
        }
      : {}
  const url = record.attachmentDtos?.[0]?.url ?? ''
  return { ...record, ...names, goodsId: record.id, scenes, url, isPackage } as ReceiptsResult['goods'] &
    Pick<GoodsRecord, 'currentWeight' | 'initialWeight' | 'initialWeightDesc' | 'initialUnitAmount'>
}

/** Stock that was there before the first purchase. */
export interface InitialStock {
  draw?: Figure
  weight?: Figure
}

/** The sources that something is drawn from, as a document keeps them. */
export function collectDraws(rows: SourceRow[], { draw, weight }: InitialStock = {}): SourceRow[] {
  const drawn = rows
    .filter(({ changeWeight }) => isGreater(changeWeight, 0))
    .map(row => ({ ...row, originOrderId: row.orderId }))
  if (!isGreater(draw, 0)) return drawn
  const initial = { orderNo: null, supplierName: '初始库存', changeWeight: Number(draw) }
  return [...drawn, { ...initial, currentWeight: Number(weight) }]
}

export const sortsOf = (scenes: DrawScenes) =>
  scenes === DrawScenes.salesReturn
    ? createSorts('应退金额', '数量合计')
    : createSorts('应付金额', '商品数量')
