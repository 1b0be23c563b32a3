import { isSameId, type ApiEnvelope } from '@/api/envelope'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import * as rates from '@/api/erp/rates'
import type { Figure } from '@/api/erp/shared'
import { showToast } from '@/shell/feedback'
import { getErpDictInCache } from '@/utils/dictionaries'
import { createLatest } from '@/utils/latest'
import { accepted } from '@/utils/refusals'
import { createContract, setRate, type Contract, type Rate } from './contract'
import { chooseHsCode } from './rules/landedCost'

async function resultOf<Result>(request: Promise<ApiEnvelope<Result>>) {
  return (await accepted(request, { isSilent: true }))?.result
}

async function fetchTaxes({ country, goodsInfo }: FuturesPurchase) {
  const countries = await getErpDictInCache('goods_country')
  const name = countries.find(({ dictKey }) => isSameId(dictKey, country))?.dictValue
  return name ? resultOf(rates.taxes({ hscode: chooseHsCode(goodsInfo), country: name })) : undefined
}

/**
 * Answers the function that fetches the day's dollar and taxes into the contract. A rate that was typed stays, and once
 * the contract is posted also those that were agreed; only another country takes its own taxes.
 */
export function useRates(contract: Contract, isAgreed: () => boolean) {
  const latest = createLatest()
  const defaultRate = createContract().currentRate
  /** Another country was chosen, and its taxes have not come yet: they replace those that were agreed. */
  let areTaxesDue = false
  /** Those that were asked for last will not come. */
  let areTaxesLost = false

  /** `isNewCountry`: false when the same one was only confirmed. */
  return function fetchRates({ isNewCountry }: { isNewCountry?: boolean } = {}) {
    if (isNewCountry === false && !areTaxesDue && !areTaxesLost) return
    const isLatest = latest.start()
    areTaxesLost = false
    if (isNewCountry) {
      areTaxesDue = true
      contract.typedRates = { currentRate: contract.typedRates?.currentRate }
    }
    const before = { ...contract }
    const isFree = (field: Rate) =>
      !contract.typedRates?.[field] && (!isAgreed() || (areTaxesDue && field !== 'currentRate'))

    function propose(field: Rate, rate?: Figure) {
      if (rate !== undefined && isFree(field) && isLatest() && contract[field] === before[field])
        setRate(contract, field, rate, false)
    }

    void resultOf(rates.dollar()).then(dollar => {
      if (dollar) return propose('currentRate', dollar.rate)
      // The default rate must not pass for the day's.
      if (contract.currentRate !== defaultRate || !isLatest()) return
      propose('currentRate', null)
      showToast('未取到实时汇率，请手动填写')
    })
    void fetchTaxes(contract).then(taxes => {
      propose('tariffRate', taxes?.tariffRate)
      propose('vatRate', taxes?.vatRate)
      if (!isLatest()) return
      areTaxesLost = !taxes
      if (taxes) areTaxesDue = false
    })
  }
}
