import { isEqual, multiply, roundUp, subtract, sum, type DecimalInput } from '@/utils/decimal'

/** How the amount due of a document differs from kind to kind. */
const rules = {
  salesOrder: { addsFees: false, isRounded: true },
  salesReturn: { addsFees: true, isRounded: true },
  /** A typed discount of 0 counts as none here. */
  purchaseOrder: { addsFees: true, isRounded: false, ignoresZeroDiscount: true },
} satisfies Record<string, { addsFees: boolean; isRounded: boolean; ignoresZeroDiscount?: boolean }>

export type AmountKind = keyof typeof rules

export interface DocumentAmounts {
  orderOriginAmount?: DecimalInput
  orderDiscount?: DecimalInput
  orderAmountOff?: DecimalInput
  /** The sum of the fees. */
  totalCost?: DecimalInput
}

const isEmpty = (value: DecimalInput) => value === null || value === undefined || value === ''

/** What the counterparty has to pay; undefined while an entry does not read as a number. */
export function computeAmountDue(kind: AmountKind, document: DocumentAmounts) {
  const rule: { addsFees: boolean; isRounded: boolean; ignoresZeroDiscount?: boolean } = rules[kind]
  const { orderOriginAmount, orderDiscount, orderAmountOff, totalCost } = document
  const hasDiscount = !isEmpty(orderDiscount) && !(rule.ignoresZeroDiscount && isEqual(orderDiscount, 0))
  const discounted = multiply(orderOriginAmount, hasDiscount ? orderDiscount : 1)
  const reduced = discounted && subtract(discounted, orderAmountOff)
  const due = reduced && (rule.addsFees ? sum([reduced, totalCost]) : subtract(reduced, totalCost))
  return due && rule.isRounded ? roundUp(due) : due
}

export const computeFeeTotal = (fees: { fee: DecimalInput }[]) => sum(fees.map(({ fee }) => fee))
