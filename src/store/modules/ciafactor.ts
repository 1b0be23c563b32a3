import { defineStore } from 'pinia'
import type { PlanBuildEntry } from '@/api/info/factorPlans'
import { onSessionEnd } from '@/shell/sessionEnd'
import { copyOf } from '@/utils/merge'
import { store } from '..'

/** What ties the factor screens together. */
const useStore = defineStore('ciafactor', {
  state: () => ({
    /** A plan was saved: the plans reload, and reset this. */
    pageRefresh: false,
    /** The drop-downs of the plans: the user's plans, and how they are computed. */
    showFactorSearchBarList: false,
    showFactorCalList: false,
    /** The factors of a plan that is being built: macro, supply and demand. */
    initHgFactorPlanList: [] as PlanBuildEntry[],
    initGjFactorPlanList: [] as PlanBuildEntry[],
    initXqFactorPlanList: [] as PlanBuildEntry[],
  }),
  actions: {
    setPageRefresh(isAsked: boolean) {
      this.pageRefresh = isAsked
    },
    SET_SHOWFACTORSEARCHBARLIST(isOpen: boolean) {
      this.showFactorSearchBarList = isOpen
    },
    SET_SHOWFACTORCALLIST(isOpen: boolean) {
      this.showFactorCalList = isOpen
    },
    SET_INITHGFACTORPLANLIST(list: PlanBuildEntry[]) {
      this.initHgFactorPlanList = copyOf(list)
    },
    SET_INITGJFACTORPLANLIST(list: PlanBuildEntry[]) {
      this.initGjFactorPlanList = copyOf(list)
    },
    SET_INITXQFACTORPLANLIST(list: PlanBuildEntry[]) {
      this.initXqFactorPlanList = copyOf(list)
    },
  },
})

export const useCiafactor = () => useStore(store)

onSessionEnd(() => useCiafactor().$reset())
