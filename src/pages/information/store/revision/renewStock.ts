/** What the purchases of an adjustment hold by now: others have sold since it was written. */
import { isSameId } from '@/api/envelope'
import * as adjustment from '@/api/erp/adjustment'
import type { AdjustedPurchase, AdjustmentLine } from '@/api/erp/adjustment'
import { sum } from '@/utils/decimal'
import { accepted } from '@/utils/refusals'
import { isDraft, purchaseIdOf } from './rules'

/** New figures, without the gateway's texts, which tell the older ones. */
const weigh = (originChangeWeight: number, afterWeight: number) => ({
  originChangeWeight,
  originChangeWeightDesc: undefined,
  afterWeight,
  afterWeightDesc: undefined,
})

async function renewPurchase(purchase: AdjustedPurchase): Promise<AdjustedPurchase> {
  const query = { ...adjustment.wholeStock, id: purchaseIdOf(purchase) }
  const stock = (await accepted(adjustment.purchaseStock(query), { isSilent: true }))?.result.goodsDetailVos
  if (!stock) return purchase
  const lines = purchase.goodDetailVos.map((line): AdjustmentLine => {
    const rest = Number(stock.find(({ goodsId }) => isSameId(goodsId, line.goodsId))?.currentWeight ?? 0)
    return { ...line, ...weigh(rest, Number(sum([rest, line.changeWeight]))) }
  })
  const total = (field: 'originChangeWeight' | 'afterWeight') => Number(sum(lines.map(line => line[field])))
  return { ...purchase, ...weigh(total('originChangeWeight'), total('afterWeight')), goodDetailVos: lines }
}

/** Reads what the purchases hold by now, except for those of a `saved` adjustment, which has told it. */
export const renewStock = (purchases: AdjustedPurchase[], saved: AdjustedPurchase[] = []) =>
  Promise.all(
    purchases.map(purchase =>
      saved.some(other => isSameId(purchaseIdOf(other), purchaseIdOf(purchase)))
        ? purchase
        : renewPurchase(purchase),
    ),
  )

/** Loads an adjustment: a draft with the stock of now, a posted one with that of its posting. */
export async function loadAdjustment(id: string) {
  const { result, ...answer } = await adjustment.load(id)
  const isOpen = result && isDraft(result)
  return {
    ...answer,
    result: isOpen ? { ...result, orderDetailVos: await renewStock(result.orderDetailVos) } : result,
  }
}
