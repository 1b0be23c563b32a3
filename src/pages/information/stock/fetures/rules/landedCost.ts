/** What a contract in dollars costs in yuan, once its goods are landed, cleared and taxed. */
import type { FuturesPurchaseLine, LandedCost } from '@/api/erp/futuresPurchase'
import { isGreater, multiply, round, sum, type DecimalInput } from '@/utils/decimal'

type Line = Pick<FuturesPurchaseLine, 'purchaseWeight' | 'foreignCurrencyPurchaseAmount'>
export type CostedContract = LandedCost & { goodsInfo: Line[] }

interface Options {
  /** In a supplement the exact fee counts even below 0. */
  isSupplement?: boolean
}

const plusPercent = (rate: DecimalInput) => sum([1, multiply(rate, 0.01)])

/** The tariff is charged on the goods, the VAT on both. */
const estimate = ({ goodsInfo, currentRate, tariffRate, vatRate }: CostedContract) =>
  multiply(
    sum(goodsInfo.map(line => line.foreignCurrencyPurchaseAmount)),
    currentRate,
    plusPercent(tariffRate),
    plusPercent(vatRate),
  )

const entriesOf = (contract: CostedContract) => [
  ...contract.goodsInfo.flatMap(line => [line.purchaseWeight, line.foreignCurrencyPurchaseAmount]),
  contract.currentRate,
  contract.tariffRate,
  contract.vatRate,
  contract.depositAmount,
  contract.finalPaymentAmount,
  contract.tax,
  contract.otherFeeAmount,
]

/** The weight and the payable. Undefined while an entry does not read as a number, even one that does not count now. */
export function computeFigures(contract: CostedContract, { isSupplement = false }: Options = {}) {
  if (sum(entriesOf(contract)) === undefined) return undefined
  const { goodsInfo, isExactAmount, depositAmount, finalPaymentAmount, tax, otherFeeAmount } = contract
  const cost = isExactAmount ? sum([depositAmount, finalPaymentAmount, tax]) : estimate(contract)
  const fee = isGreater(otherFeeAmount, 0) || (isSupplement && isExactAmount) ? otherFeeAmount : 0
  return {
    orderWeight: sum(goodsInfo.map(line => line.purchaseWeight)),
    orderAmountPayment: Number(round(sum([cost, fee]), 2)),
  }
}

/** Frozen beef, mutton, pork and poultry, by the category of goods. */
const hsCodes = [
  [1, '0202300090'],
  [2, '0204420000'],
  [3, '0203290090'],
  [4, '0207142200'],
] as const

/** A contract is taxed by the first category that it holds, and as beef when it holds none. */
export function chooseHsCode(lines: Pick<FuturesPurchaseLine, 'goodsCategory'>[]) {
  const held = hsCodes.find(([category]) => lines.some(line => Number(line.goodsCategory) === category))
  return (held ?? hsCodes[0])[1]
}
