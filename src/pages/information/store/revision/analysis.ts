/** The views of the inventory analysis: what each asks, and how its answer becomes a ring and a table. */
import * as inventory from '@/api/erp/inventory'
import type { AnalysisQuery, Grouping, StockShare } from '@/api/erp/inventory'
import { numFixed } from '@/utils/numbers'
import type { TableColumn } from '../../components/tableRows'

/** By warehouse, or by a grouping of the goods. */
export type Division = 'warehouse' | Grouping

type NameColumn = TableColumn & { dataIndex: keyof StockShare }

const name = (title: string, dataIndex: keyof StockShare): NameColumn => ({
  title,
  dataIndex,
  textAlign: 'left',
  titleTextAlign: 'left',
})

const figure = (title: string, dataIndex: keyof StockShare): TableColumn => ({
  title,
  dataIndex,
  textAlign: 'right',
  titleTextAlign: 'right',
  width: 150,
  sort: true,
})

/** The first of each names the slices. */
const nameColumns: Record<Division, NameColumn[]> = {
  warehouse: [name('店仓', 'storageName')],
  1: [name('商品分类', 'goodsCategoryDesc')],
  2: [name('商品名称', 'goodsName'), name('国家厂号', 'countryPlantNo'), name('规格', 'standard')],
  3: [name('国家厂号', 'countryPlantNo')],
}

export const columnsOf = (division: Division) => [
  ...nameColumns[division],
  figure('库存数量(kg)', 'weightDesc'),
  figure('库存金额(¥)', 'totalAmountDesc'),
]

export async function loadAnalysis({ division, ...query }: AnalysisQuery & { division: Division }) {
  const answer = await (division === 'warehouse'
    ? inventory.byWarehouse(query)
    : inventory.byGoods({ ...query, type: division }))
  const result: inventory.WarehouseAnalysis & inventory.GoodsAnalysis = answer.result ?? {}
  const slices = (result.purchaseVoList ?? result.purchaseVos ?? []).map(share => ({
    name: String(share[nameColumns[division][0]!.dataIndex] ?? ''),
    value: numFixed(share.totalAmount ?? 0),
    legendShape: 'circle',
  }))
  const rows = result.storageVoList ?? result.storageVos ?? []
  return { ...answer, result: { division, slices, rows, total: result.totalPurchaseAmountDesc } }
}
