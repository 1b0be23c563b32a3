/** A futures purchase as its form and its supplement hold it. */
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import type { Figure } from '@/api/erp/shared'
import type { ProductRow } from '../../choosers'
import { createDocumentInfo } from '../../documents/newDocument'
import { derivePurchaseLine, toNewLines } from '../../documents/rules/purchaseLines'

export type Rate = 'currentRate' | 'tariffRate' | 'vatRate'

export interface Contract extends FuturesPurchase {
  /** The rates that the user has typed: they stay. It is the form's alone. */
  typedRates?: { [rate in Rate]?: boolean }
}

/** The rates stand until the day's own have arrived. */
export const createContract = (): Contract => ({
  ...createDocumentInfo(),
  supplierId: null,
  supplierName: null,
  country: null,
  isNeedCg: 0,
  isNeedJr: 0,
  cntrNo: '',
  produceDate: '',
  goodsInfo: [],
  orderWeight: 0,
  orderOriginAmount: 0,
  isExactAmount: 0,
  currentRate: 6.8,
  tariffRate: 12,
  vatRate: 12,
  depositAmount: null,
  finalPaymentAmount: null,
  tax: 0,
  otherFeeAmount: null,
  depositAmountDesc: '',
  finalPaymentAmountDesc: '',
  taxDesc: '',
  orderAmountPayment: null,
  futuresPurchaseOrderStage: 0,
})

const untyped = { purchaseWeight: null, foreignCurrencyUnitPrice: null, foreignCurrencyPurchaseAmount: null }

export const setRate = (contract: Contract, field: Rate, rate: Figure, isTyped: boolean) =>
  Object.assign(contract, { [field]: rate, typedRates: { ...contract.typedRates, [field]: isTyped } })

export const deriveLines = ({ goodsInfo }: FuturesPurchase) =>
  goodsInfo.forEach(line => derivePurchaseLine(line, 'dollar'))

/** False when the contract held all of them already. */
export function addLines({ goodsInfo }: FuturesPurchase, chosen: ProductRow[] = []) {
  const lines = toNewLines(chosen, goodsInfo)
  goodsInfo.push(...lines.map(line => ({ ...line, ...untyped })))
  return lines.length > 0
}
