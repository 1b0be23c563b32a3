import { isSameId, type ApiEnvelope } from '@/api/envelope'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import * as rates from '@/api/erp/rates'
import type { Figure } from '@/api/erp/shared'
import { showToast } from '@/shell/feedback'
import { getErpDictInCache } from '@/utils/dictionaries'
import { createLatest } from '@/utils/latest'
import { accepted } from '@/utils/refusals'
import { chooseHsCode } from './rules/landedCost'

type Rate = 'currentRate' | 'tariffRate' | 'vatRate'

async function resultOf<Result>(request: Promise<ApiEnvelope<Result>>) {
  return (await accepted(request, { isSilent: true }))?.result
}

async function fetchTaxes({ country, goodsInfo }: FuturesPurchase) {
  const countries = await getErpDictInCache('goods_country')
  const name = countries.find(({ dictKey }) => isSameId(dictKey, country))?.dictValue
  return name ? resultOf(rates.taxes({ hscode: chooseHsCode(goodsInfo), country: name })) : undefined
}

/**
 * Answers the function that fetches the day's dollar and taxes into the contract. A rate that was typed or agreed
 * stays; only another country takes its own taxes.
 */
export function useRates(contract: FuturesPurchase) {
  const latest = createLatest()
  /** What the app itself has put into the fields: at first the defaults. */
  const { currentRate, tariffRate, vatRate } = contract
  const proposed: Record<Rate, Figure> = { currentRate, tariffRate, vatRate }

  return function fetchRates({ isNewCountry = false } = {}) {
    const isLatest = latest.start()
    const before = { ...contract }

    function propose(field: Rate, rate: Figure | undefined, isDue = contract[field] === proposed[field]) {
      if (rate !== undefined && isDue && isLatest() && contract[field] === before[field])
        contract[field] = proposed[field] = rate
    }

    void resultOf(rates.dollar()).then(dollar => {
      if (dollar) return propose('currentRate', dollar.rate)
      // The default is not the day's rate, and would pass for it.
      if (contract.currentRate !== currentRate || !isLatest()) return
      propose('currentRate', null)
      showToast('未取到实时汇率，请手动填写')
    })
    void fetchTaxes(contract).then(taxes => {
      propose('tariffRate', taxes?.tariffRate, isNewCountry || undefined)
      propose('vatRate', taxes?.vatRate, isNewCountry || undefined)
    })
  }
}
