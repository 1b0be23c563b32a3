import { defineStore } from 'pinia'
import type { MenuNode } from '@/api/uac/user'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

const useStore = defineStore('menu', {
  state: () => ({
    menuList: [] as MenuNode[],
    /** Not before the gateway has answered: on a slow line the user is at work by then. */
    isKnown: false,
    permissionList: [] as string[],
  }),
  actions: {
    setMenuList(menuList: MenuNode[]) {
      this.menuList = menuList
      this.isKnown = true
      return true
    },
    setAuthCodeSet(codes: string[]) {
      this.permissionList = codes
      return true
    },
  },
})

export const useMenu = () => useStore(store)

onSessionEnd(() => useMenu().$reset())
