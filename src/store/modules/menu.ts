import { defineStore } from 'pinia'
import type { MenuNode } from '@/api/uac/user'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

const useStore = defineStore('menu', {
  state: () => ({
    menuList: [] as MenuNode[],
    /** Whether the gateway has sent the menu. On a slow line the user is at work before it comes. */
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
