import { defineStore } from 'pinia'
import type { Route } from '@/pages'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

type Id = string | number

/** What openers hand to the chooser pages of the business tab. */
const useStore = defineStore('archives', {
  state: () => ({
    /** Where the product chooser goes on after a choice. */
    associatedUrl: null as Route | null,
    chooseGoods: {} as Record<string, unknown>,
    customerAddress: [] as object[],
    /** What a chooser shows as chosen already. */
    checkedIds: null as Id[] | Id | null,
    chooseWarehouse: {} as { goodsId?: Id | null; [field: string]: unknown },
  }),
  actions: {
    setAssociatedUrl(url: Route | null) {
      this.associatedUrl = url
    },
    setChooseGoods(goods: Record<string, unknown>) {
      this.chooseGoods = goods
    },
    setCustomerAddress(addresses: object[]) {
      this.customerAddress = addresses
    },
    setCheckedIds(ids: Id[] | Id | null) {
      this.checkedIds = ids
    },
    setChooseWarehouse(warehouse: { goodsId?: Id | null; [field: string]: unknown }) {
      this.chooseWarehouse = warehouse
    },
  },
})

export const useArchives = () => useStore(store)

onSessionEnd(() => useArchives().$reset())
