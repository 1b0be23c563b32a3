import { isSameId } from '@/api/envelope'
import type { ProductLine } from '@/api/erp/documents'
import type { PurchaseOrderLine } from '@/api/erp/purchaseOrder'
import type { Figure } from '@/api/erp/shared'
import { multiply, sum } from '@/utils/decimal'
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

/** A line in yuan, or one of futures in dollars. */
export const currencies = {
  yuan: { sign: '￥', price: 'purchaseUnitAmount', total: 'purchaseGoodsAmount' },
  dollar: { sign: '$', price: 'foreignCurrencyUnitPrice', total: 'foreignCurrencyPurchaseAmount' },
} as const

type PurchaseFigure = 'purchaseWeight' | (typeof currencies)[keyof typeof currencies]['price' | 'total']
export type PurchaseLine = ProductLine & { [field in PurchaseFigure]?: Figure }

export function derivePurchaseLine(line: PurchaseLine, currency: keyof typeof currencies) {
  const { price, total } = currencies[currency]
  line[total] = multiply(line.purchaseWeight, line[price]) ?? null
}
