import { ref, shallowRef, watch } from 'vue'
import * as market from '@/api/info/market'
import { Entrance } from '@/api/info/market'
import { useRecord } from '@/hooks/useRecord'
import { onShow } from '@/shell/page'
import type { ProductKey } from '../../market/openProduct'
import { readDisplayNumber } from '../../figures'
import { DAILY, toPriceOption } from './priceChart'

const NO_PRICES = { xaxis: [], yaxis: [] }

/** A product's prices for the period of `tab`. Until `state` is `ready`, `option` is that of another period. */
export function usePriceChart({ entrance, skuCode }: ProductKey) {
  const tab = ref(0)
  const option = shallowRef(toPriceOption(NO_PRICES, DAILY))
  const hasPrices = ref(true)
  const loadChart = entrance === Entrance.futures ? market.loadFuturesChart : market.loadSpotChart

  const { state, load } = useRecord(
    () => loadChart({ skuCodes: skuCode, source: tab.value + 1 }),
    chart => {
      option.value = toPriceOption(chart, tab.value + 1)
      hasPrices.value = chart.yaxis.map(readDisplayNumber).some(Number.isFinite)
    },
    { isSilent: true, isReadOnly: true, empty: NO_PRICES },
  )
  onShow(load)
  watch(tab, () => {
    state.value = 'loading'
    void load()
  })
  return { tab, option, hasPrices, state, load }
}
