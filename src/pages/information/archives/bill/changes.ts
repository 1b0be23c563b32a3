/** What the entries beside a purchase's goods come to, in exact decimals. */
import type { AdjustedPurchase, AdjustmentLine, PurchaseStock, PurchaseStockLine } from '@/api/erp/adjustment'
import type { Id } from '@/api/envelope'
import { isGreater, multiply, subtract, sum, type DecimalInput } from '@/utils/decimal'

/** A goods line with the change that the user typed for it, without a sign. */
export interface Entry extends PurchaseStockLine {
  isAdd: boolean
  changeWeight: string
}

const WEIGHT = /^(\d{1,12}(\.\d{0,3})?|\.\d{1,3})?$/

/** Why the entry can't be taken. A minus is no digit: as an increase it would get round the limit of the stock. */
export function checkEntry({ isAdd, changeWeight, currentWeight }: Entry) {
  if (!WEIGHT.test(changeWeight)) return '请输入12位整数，3位小数'
  if (!isAdd && isGreater(changeWeight, currentWeight)) return '减少数量不能大于剩余数量'
}

const total = (figures: DecimalInput[]) => Number(sum(figures) ?? 0)

function toLine(id: Id, entry: Entry): AdjustmentLine {
  const { isAdd, goodsId, goodsType, goodsName, goodsNo, plantNo, attachmentUrl, currentWeight } = entry
  const sign = (value: string) => Number(isAdd ? value : subtract(0, value))
  const weight = sum([entry.changeWeight])!
  const amount = multiply(entry.purchaseUnitAmount, weight) ?? '0'
  return {
    id,
    isAdd,
    goodsId,
    goodsType,
    goodsName,
    goodsNo,
    country: entry.countryDesc,
    plantNo,
    attachmentUrl,
    originChangeWeight: currentWeight,
    changeWeight: sign(weight),
    changeWeightDesc: weight,
    afterWeight: total([currentWeight, sign(weight)]),
    changeGoodsAmount: sign(amount),
    changeGoodsAmountDesc: amount,
  }
}

/** For entries that have passed their check. Null when all are empty; "0" is a change. */
export function toAdjustedPurchase(
  { id, supplierName, orderNo }: Pick<PurchaseStock, 'id' | 'supplierName' | 'orderNo'>,
  entries: Entry[],
): AdjustedPurchase | null {
  const lines = entries.filter(({ changeWeight }) => changeWeight !== '').map(entry => toLine(id, entry))
  if (!lines.length) return null
  return {
    id,
    supplierName,
    supplierNo: orderNo,
    originChangeWeight: total(lines.map(line => line.originChangeWeight)),
    afterWeight: total(lines.map(line => line.afterWeight)),
    goodDetailVos: lines,
  }
}
