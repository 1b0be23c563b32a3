import { isEqual, multiply, round, roundUp, subtract, sum, type DecimalInput } from '@/utils/decimal'

export interface DocumentAmounts {
  orderOriginAmount?: DecimalInput
  orderDiscount?: DecimalInput
  orderAmountOff?: DecimalInput
  /** The sum of the fees. */
  totalCost?: DecimalInput
}

const hasDiscount = ({ orderDiscount }: DocumentAmounts) => String(orderDiscount ?? '') !== ''
const hasZeroDiscount = (document: DocumentAmounts) =>
  hasDiscount(document) && isEqual(document.orderDiscount, 0)

/** The amount of the lines after the discount and the amount off. */
function reduce(document: DocumentAmounts) {
  const discounted = multiply(document.orderOriginAmount, hasDiscount(document) ? document.orderDiscount : 1)
  return discounted && subtract(discounted, document.orderAmountOff)
}

function addFees(document: DocumentAmounts) {
  const reduced = reduce(document)
  return reduced && sum([reduced, document.totalCost])
}

const rules = {
  salesOrder(document) {
    const reduced = reduce(document)
    const due = reduced && subtract(reduced, document.totalCost)
    return due && roundUp(due)
  },
  salesReturn(document) {
    const due = addFees(document)
    return due && roundUp(due)
  },
  /** A discount of 0 counts as none. */
  purchaseOrder: document =>
    addFees(hasZeroDiscount(document) ? { ...document, orderDiscount: null } : document),
  /** A discount of 0 cancels the amount off as well. */
  purchaseReturn(document) {
    const none = { orderDiscount: null, orderAmountOff: null }
    const due = addFees(hasZeroDiscount(document) ? { ...document, ...none } : document)
    return due && round(due, 3)
  },
} satisfies Record<string, (document: DocumentAmounts) => string | undefined>

export type AmountKind = keyof typeof rules

/** What the counterparty has to pay, or gets back; undefined while an entry does not read as a number. */
export const computeAmountDue = (kind: AmountKind, document: DocumentAmounts) => rules[kind](document)

export const computeFeeTotal = (fees: { fee: DecimalInput }[]) => sum(fees.map(({ fee }) => fee))
