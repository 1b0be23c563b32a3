import { computed } from 'vue'
import { isAccepted } from '@/api/envelope'
import * as market from '@/api/info/market'
import type { MarketProduct } from '@/api/info/market'
import { useGuard } from '@/hooks/useGuard'
import { usePage } from '@/shell/page'
import { useCiaMarket } from '@/store/modules/ciaMarket'

export type ChoiceRow = MarketProduct & { selected?: boolean }

/** Puts the ticked rows on the watch-list, and closes that many pages. */
export function useWatchChoice(rows: () => ChoiceRow[], pagesBack: number) {
  const page = usePage()
  const { isBusy, run } = useGuard()
  const skuCodes = computed(() => rows().flatMap(({ selected, skuCode }) => (selected ? [skuCode] : [])))

  const addOptions = () =>
    run(async () => {
      const answer = await market.watch({ skuCodes: skuCodes.value })
      if (!isAccepted(answer)) return
      useCiaMarket().SET_ADD_OPTION_REFRESH_PAGE(true)
      await page.back(pagesBack)
    })

  return { canAdd: computed(() => skuCodes.value.length > 0 && !isBusy.value), skuCodes, addOptions }
}
