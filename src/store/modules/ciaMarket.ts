import { defineStore } from 'pinia'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

/** What changed on the watch-list. */
const useStore = defineStore('ciaMarket', {
  state: () => ({
    /** Products were added: the watch-list reloads, and resets this. */
    addOptionRefreshPage: false,
    /** A product was removed: the watch-list drops its row, and resets this. */
    delOptionSkuCode: null as string | null,
  }),
  actions: {
    SET_ADD_OPTION_REFRESH_PAGE(isAsked: boolean) {
      this.addOptionRefreshPage = isAsked
    },
    SET_DEL_OPTION_REFRESH_LIST(skuCode: string | null) {
      this.delOptionSkuCode = skuCode
    },
  },
})

export const useCiaMarket = () => useStore(store)

onSessionEnd(() => useCiaMarket().$reset())
