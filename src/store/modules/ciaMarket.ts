import { defineStore } from 'pinia'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

export interface MarketDetailParams {
  skuCode: string
  /** 2 is a futures product. */
  entrance: number
}

/** The product that the market detail page shows, and what changed on the watch-list. */
const useStore = defineStore('ciaMarket', {
  state: () => ({
    marketDetailParams: null as MarketDetailParams | null,
    /** Products were added: the watch-list reloads, and resets this. */
    addOptionRefreshPage: false,
    /** A product was removed: the watch-list drops its row, and resets this. */
    delOptionSkuCode: null as string | null,
  }),
  actions: {
    SET_MARKET_DETAIL_PARAMS(params: MarketDetailParams) {
      this.marketDetailParams = params
    },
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
