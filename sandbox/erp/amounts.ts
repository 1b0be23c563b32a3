/** What a document comes to. The gateway believes no total that it is sent. */
import { Decimal } from 'decimal.js'
import { multiply, roundUp, subtract, sum, type DecimalInput } from '../../src/utils/decimal.ts'
import type { Contract, TradeContent } from './books.ts'
import { tradeKinds, type TradeCategory } from './documentKinds.ts'
import { sumOf, times } from './figures.ts'

export const originAmountOf = ({ lines }: TradeContent) =>
  sumOf(lines, line => times(line.weight, line.unitAmount))
export const weightOf = ({ lines }: TradeContent) => sumOf(lines, line => line.weight)
export const feesOf = ({ fees }: TradeContent) => sumOf(fees, ({ fee }) => fee)

const roundHalfUp = (value: DecimalInput, decimals: number) =>
  new Decimal(value ?? 0).toDecimalPlaces(decimals).toNumber()

/** The tariff is charged on the goods, the VAT on both. */
function computeLandedCost(contract: Contract, dollars: DecimalInput) {
  const plusPercent = (rate: DecimalInput) => sum([1, multiply(rate, 0.01)])
  const cost = contract.isExactAmount
    ? sum([contract.depositAmount, contract.finalPaymentAmount, contract.tax])
    : multiply(dollars, contract.currentRate, plusPercent(contract.tariffRate), plusPercent(contract.vatRate))
  return roundHalfUp(
    sum([cost, contract.isExactAmount ? contract.otherFeeAmount : Math.max(contract.otherFeeAmount ?? 0, 0)]),
    2,
  )
}

/** With three decimals at most: no payment can have more. */
export function computeAmountDue(category: TradeCategory, content: TradeContent) {
  const { partner, stock } = tradeKinds[category]
  if (!partner) return 0
  const origin = sum(content.lines.map(line => multiply(line.weight, line.unitAmount)))
  if (content.contract) return computeLandedCost(content.contract, origin)
  // A discount of 0 counts as none, and a purchase return then drops its reduction, too.
  const amountOff = category === 'purchaseReturn' && content.discount === 0 ? 0 : content.amountOff
  const reduced = subtract(multiply(origin, content.discount || 1), amountOff)
  const isSale = partner === 'customer' && stock < 0
  const due = isSale ? subtract(reduced, feesOf(content)) : sum([reduced, feesOf(content)])
  return partner === 'customer' ? Number(roundUp(due)) : roundHalfUp(due, 3)
}
