import type { Figure } from '@/api/erp/shared'
import { isGreater, isLess } from '@/utils/decimal'

/** At most 9 digits before the point and 3 after it; no leading zeros. */
export const AMOUNT = /^(0|[1-9]\d{0,8})(\.\d{1,3})?$/

export const isAmount = (text: Figure) => AMOUNT.test(String(text ?? ''))

const isEmpty = (text: Figure) => text === null || text === ''

/** The reason why two bounds make no range of amounts, if there is one. */
export function checkAmountRange(title: string, min: Figure, max: Figure) {
  if (isEmpty(min) && isEmpty(max)) return
  if (isEmpty(min) || isEmpty(max)) return `${title}为区间筛选，请填写完整`
  if (isGreater(min, max)) return '最小值不能大于最大值'
  if (!isAmount(min)) return '最小值请输入整数位不大于9位，小数位不大于3位的数'
  if (!isAmount(max)) return '最大值请输入整数位不大于9位，小数位不大于3位的数'
}

/** The same for a range of stock, which must not be empty. */
export function checkStockRange(title: string, min: Figure, max: Figure) {
  if (isEmpty(min) && isEmpty(max)) return
  if (isEmpty(min) || isEmpty(max)) return `${title}为区间筛选，请填写完整`
  if (!isLess(min, max)) return '最小值不能等于或大于最大值'
}
