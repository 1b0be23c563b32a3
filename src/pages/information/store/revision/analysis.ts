/** The views of the inventory analysis: what each asks, and how its answer becomes a ring and a table. */
import * as inventory from '@/api/erp/inventory'
import type { GoodsAnalysis, ShareQuery, StockShare, WarehouseAnalysis } from '@/api/erp/inventory'
import type { Grouping } from '@/api/erp/reportQueries'
import { numFixed } from '@/utils/numbers'
import { column, figure } from '../../report/columns'
import { reshape } from '../../report/useReport'

/** By warehouse, or by a grouping of the goods. */
export type Division = 'warehouse' | Grouping

/** The first of each names the slices. */
const nameColumns: Record<Division, [title: string, field: keyof StockShare][]> = {
  warehouse: [['店仓', 'storageName']],
  1: [['商品分类', 'goodsCategoryDesc']],
  2: [
    ['商品名称', 'goodsName'],
    ['国家厂号', 'countryPlantNo'],
    ['规格', 'standard'],
  ],
  3: [['国家厂号', 'countryPlantNo']],
}

export const columnsOf = (division: Division) => [
  ...nameColumns[division].map(([title, field]) => column('left', title, field)),
  figure('库存数量(kg)', 'weightDesc', 150),
  figure('库存金额(¥)', 'totalAmountDesc', 150),
]

export function loadAnalysis({ division, ...query }: ShareQuery & { division: Division }) {
  const [, nameField] = nameColumns[division][0]!
  const request =
    division === 'warehouse' ? inventory.byWarehouse(query) : inventory.byGoods({ ...query, type: division })
  return reshape(request, (result: WarehouseAnalysis & GoodsAnalysis) => ({
    division,
    slices: (result.purchaseVoList ?? result.purchaseVos ?? []).map(share => ({
      name: String(share[nameField] ?? ''),
      value: numFixed(share.totalAmount ?? 0),
      legendShape: 'circle',
    })),
    rows: result.storageVoList ?? result.storageVos ?? [],
    total: result.totalPurchaseAmountDesc,
  }))
}
