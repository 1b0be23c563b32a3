import { computed, ref, shallowRef } from 'vue'
import { acceptedWith, isAccepted } from '@/api/envelope'
import * as offerSheet from '@/api/erp/offerSheet'
import type { OfferSheet, OfferSheetRow, SheetQuery } from '@/api/erp/offerSheet'
import { useRecord } from '@/hooks/useRecord'

const emptySheet: OfferSheet = {
  offerId: '',
  version: null,
  offerList: [],
  offerRecordCount: 0,
  totalGuideAmount: 0,
  totalOfferFormGoodsAmount: 0,
}

/** An organisation that has no sheet yet has an empty one. */
export async function loadSheet(query: SheetQuery) {
  const answer = await offerSheet.load(query)
  return isAccepted(answer) ? acceptedWith(answer.result ?? emptySheet) : answer
}

/** The offer sheet for a search text, and the rows that the user has chosen of it, in the order of his taps. */
export function useSheet(scope: { isAllGoods?: 1 } = {}) {
  const goodsName = ref('')
  const sheet = shallowRef(emptySheet)
  const chosen = shallowRef<OfferSheetRow[]>([])
  const chosenIds = computed(() => chosen.value.map(({ id }) => id))
  const rows = computed(() => sheet.value.offerList)

  const { state, load } = useRecord(
    () => loadSheet({ goodsName: goodsName.value, ...scope }),
    loaded => {
      sheet.value = loaded
      // A chosen row goes on with its newest figures.
      chosen.value = chosen.value.map(row => rows.value.find(({ id }) => id === row.id) ?? row)
    },
    { isReadOnly: true },
  )

  function search(text: string) {
    // The rows of another text must not stand under this one.
    if (text !== goodsName.value) state.value = 'loading'
    goodsName.value = text
    return load()
  }

  function toggle(row: OfferSheetRow) {
    const others = chosen.value.filter(({ id }) => id !== row.id)
    chosen.value = others.length < chosen.value.length ? others : [...others, row]
  }

  return { goodsName, sheet, rows, state, load, search, chosen, chosenIds, toggle }
}
