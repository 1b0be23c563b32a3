import { computed, ref, shallowRef } from 'vue'
import * as offerSheet from '@/api/erp/offerSheet'
import type { OfferSheet, OfferSheetRow } from '@/api/erp/offerSheet'
import { useRecord } from '@/hooks/useRecord'

/** The offer sheet for a search text, and the rows that the user has chosen of it, in the order of his taps. */
export function useSheet(scope: { isAllGoods?: 1 } = {}) {
  const goodsName = ref('')
  const sheet = shallowRef<OfferSheet>()
  const chosen = shallowRef<OfferSheetRow[]>([])
  const chosenIds = computed(() => chosen.value.map(({ id }) => id))
  const rows = computed(() => sheet.value?.offerList ?? [])

  const { state, load } = useRecord(
    () => offerSheet.load({ goodsName: goodsName.value, ...scope }),
    loaded => {
      sheet.value = loaded
      // A chosen row goes on with its newest figures.
      chosen.value = chosen.value.map(row => rows.value.find(({ id }) => id === row.id) ?? row)
    },
  )

  function search(text: string) {
    goodsName.value = text
    return load()
  }

  function toggle(row: OfferSheetRow) {
    const others = chosen.value.filter(({ id }) => id !== row.id)
    chosen.value = others.length < chosen.value.length ? others : [...others, row]
  }

  return { goodsName, sheet, rows, state, load, search, chosen, chosenIds, toggle }
}
