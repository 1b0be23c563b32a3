import { defineStore } from 'pinia'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

const useStore = defineStore('ciaRemind', {
  state: () => ({
    /** A reminder of any kind changed: the lists reload. */
    remindFactorRefresh: false,
  }),
  actions: {
    setPageRemindFactorRefresh(isAsked: boolean) {
      this.remindFactorRefresh = isAsked
    },
  },
})

export const useCiaRemind = () => useStore(store)

onSessionEnd(() => useCiaRemind().$reset())
