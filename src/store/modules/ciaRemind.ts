import { defineStore } from 'pinia'
import type { Id } from '@/api/envelope'
import type { UrlKey } from '@/api/info/reminders'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

/** What the reminder editor is opened for. */
export interface RemindInfo {
  source: 'market' | 'factor'
  /** The user's reminder on this subject; empty when there is none yet. */
  id: Id
  urlKey: UrlKey
  skuCode?: string
  factorId?: Id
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
