import { defineStore } from 'pinia'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

/** What the reminder editor is opened for. */
export interface RemindInfo {
  source: 'market' | 'factor'
  /** The user's reminder on this subject; empty when there is none yet. */
  id: string
  /** 0 a spot product, 1 a futures product, 2 a factor. */
  urlKey: 0 | 1 | 2
  skuCode?: string
  factorId?: string
  name: string
  latestMarketPriceDesc: string
  adRatioDesc: string
  /** 1 and 2 are coloured. */
  isAdValue: number
  plantNo?: string
  countryDesc?: string
}

const useStore = defineStore('ciaRemind', {
  state: () => ({
    remindInfo: null as RemindInfo | null,
    /** A reminder of any kind changed: the lists reload. */
    remindFactorRefresh: false,
  }),
  actions: {
    SET_REMIND_DETAIL_INFO(info: RemindInfo) {
      this.remindInfo = info
    },
    setPageRemindFactorRefresh(isAsked: boolean) {
      this.remindFactorRefresh = isAsked
    },
  },
})

export const useCiaRemind = () => useStore(store)

onSessionEnd(() => useCiaRemind().$reset())
