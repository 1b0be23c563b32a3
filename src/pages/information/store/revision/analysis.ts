/** The views of the inventory analysis: what each asks, and how its answer becomes a ring and a table. */
import { reshape } from '@/api/envelope'
import * as inventory from '@/api/erp/inventory'
import type { ShareQuery, StockShare } from '@/api/erp/inventory'
import type { Grouping } from '@/api/erp/reportQueries'
import { numFixed } from '@/utils/numbers'
import { column, figure } from '../../report/columns'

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
  const read = (shares: StockShare[], rows: StockShare[], total?: string) => ({
    division,
    slices: shares.map(share => ({
      name: String(share[nameField] ?? ''),
      value: numFixed(share.totalAmount ?? 0),
      legendShape: 'circle',
    })),
    rows,
    total,
  })
  return division === 'warehouse'
    ? reshape(inventory.byWarehouse(query), result =>
        read(result.purchaseVoList, result.storageVoList, result.totalPurchaseAmountDesc),
      )
    : reshape(inventory.byGoods({ ...query, type: division }), result =>
        read(result.purchaseVos, result.storageVos, result.totalPurchaseAmountDesc),
      )
}
