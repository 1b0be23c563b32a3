/** How a total is split over the money accounts and a discount. */
import type { Id } from '@/api/envelope'
import type { AccountShare } from '@/api/erp/settlement'
import type { Figure } from '@/api/erp/shared'
import { isEqual, isGreater, isLess, subtract, sum } from '@/utils/decimal'

export interface Split {
  /** Every account, also those without an amount. */
  list: { id: Id; accountName: string; amount: Figure }[]
  discount: Figure
}

const amountsOf = ({ list, discount }: Split) => [...list.map(({ amount }) => amount), discount]

/** Undefined while an amount does not read as a number. */
export const sumSplit = (split: Split) => sum(amountsOf(split))

/** What an account holds once it has taken all that is still to be split. */
export function takeRemainder(split: Split, total: Figure, amount: Figure): Figure {
  const remainder = subtract(total, ...amountsOf(split))
  return isGreater(remainder, 0) ? Number(sum([amount, remainder])) : amount
}

/** The reason why the split can't be confirmed, if there is one. */
export function checkSplit(split: Split, total: Figure, totalName: string) {
  if (amountsOf(split).some(amount => isLess(amount, 0))) return '金额不能小于0，请修改'
  const count = sumSplit(split)
  if (count === undefined || !isEqual(count, total)) return `支付总金额必须等于${totalName}，请修改`
}

/** The earlier split, as the route carries it. */
export function readShares(countList = ''): AccountShare[] {
  try {
    return [JSON.parse(countList)].flat().filter(Boolean)
  } catch {
    return []
  }
}
