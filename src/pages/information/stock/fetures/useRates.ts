import { isSameId, type ApiEnvelope } from '@/api/envelope'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import * as rates from '@/api/erp/rates'
import type { Figure } from '@/api/erp/shared'
import { getErpDictInCache } from '@/utils/dictionaries'
import { createLatest } from '@/utils/latest'
import { accepted } from '@/utils/refusals'
import { chooseHsCode } from './rules/landedCost'

async function resultOf<Result>(request: Promise<ApiEnvelope<Result>>) {
  return (await accepted(request, { isSilent: true }))?.result
}

async function fetchTaxes({ country, goodsInfo }: FuturesPurchase) {
  const countries = await getErpDictInCache('goods_country')
  const name = countries.find(({ dictKey }) => isSameId(dictKey, country))?.dictValue
  return name ? resultOf(rates.taxes({ hscode: chooseHsCode(goodsInfo), country: name })) : undefined
}

/** Answers the function that fetches the day's dollar and taxes into the contract. A rate that doesn't come stays. */
export function useRates(contract: FuturesPurchase) {
  const latest = createLatest()

  return function fetchRates() {
    const isLatest = latest.start()
    const before = { ...contract }

    /** Not over what the user has typed meanwhile. */
    function take(field: 'currentRate' | 'tariffRate' | 'vatRate', rate?: Figure) {
      if (isLatest() && contract[field] === before[field]) contract[field] = rate ?? before[field]
    }

    void resultOf(rates.dollar()).then(dollar => take('currentRate', dollar?.rate))
    void fetchTaxes(contract).then(taxes => {
      take('tariffRate', taxes?.tariffRate)
      take('vatRate', taxes?.vatRate)
    })
  }
}
