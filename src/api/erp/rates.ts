/** The rates that estimate the landed cost of a futures purchase. They load unasked: a failure shows no toast. */
import { get } from '../endpoint'
import type { Figure } from './shared'

/** Yuan for a dollar. */
export const dollar = get<[], { rate: Figure } | null>('/erp/simple/noAuth/queryRateByCountry/USD', {
  isQuiet: true,
})

/** In per cent, by HS code and the country's name. A service of its own, which needs no login. */
export const taxes = get<
  [{ hscode: string; country: string }],
  { tariffRate: Figure; vatRate: Figure } | null
>('/voduzid/tax/noAuth/getOfferTaxRateByHscodeAndCountry', { root: 'CRM_API_ROOT', isQuiet: true })
