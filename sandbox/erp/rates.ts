/** The dollar, and the tax service: both answer anybody. */
import * as ratesApi from '../../src/api/erp/rates.ts'
import { Refusal, type OpenContext, type Router } from '../router.ts'

export const DOLLAR = 7.12
export const VAT = 9

/** In per cent, by HS code: frozen beef, mutton, pork and poultry. */
const tariffs: Record<string, number> = {
  '0202300090': 12,
  '0204420000': 12,
  '0203290090': 12,
  '0207142200': 10,
}

/** Meat from these is free of tariff by treaty. */
const freeTrade = ['澳大利亚', '新西兰']

export const tariffOf = (country: string, hscode = '0202300090') =>
  freeTrade.includes(country) ? 0 : tariffs[hscode]!

export function serveRates({ serve }: Router<OpenContext>) {
  serve(ratesApi.dollar, () => ({ rate: DOLLAR }))
  serve(ratesApi.taxes, (_, { hscode = '', country = '' }) => {
    if (!Object.hasOwn(tariffs, hscode) || !country || country === '中国') throw new Refusal('未查询到税率')
    return { tariffRate: tariffOf(country, hscode), vatRate: VAT }
  })
}
