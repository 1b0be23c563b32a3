import { isSameId } from '@/api/envelope'
import type { ProductLine } from '@/api/erp/documents'
import type { PurchaseOrderLine } from '@/api/erp/purchaseOrder'
import { sum } from '@/utils/decimal'
import type { ProductRow } from '../../choosers'

/** A line for each chosen product that has none yet: the chooser answers those that were ticked before, too. */
export const toNewLines = (chosen: ProductRow[], present: ProductLine[]) =>
  chosen
    .filter(({ id }) => !present.some(({ goodsId }) => isSameId(goodsId, id)))
    .map((row): ProductLine & { amount: number; price: number } => ({
      goodsId: row.id,
      isPackage: 'goodsName' in row && row.goodsName ? 0 : 1,
      goodsPhoto: { url: row.url ?? '' },
      ...row,
      amount: 0,
      price: 0,
    }))

export const sumPurchaseLines = (lines: PurchaseOrderLine[]) => ({
  orderWeight: sum(lines.map(({ purchaseWeight }) => purchaseWeight)),
  orderOriginAmount: sum(lines.map(({ purchaseGoodsAmount }) => purchaseGoodsAmount)),
})
