import { defineStore } from 'pinia'
import type { MenuNode } from '@/api/uac/user'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

const useStore = defineStore('menu', {
  state: () => ({ menuList: [] as MenuNode[], permissionList: [] as string[] }),
  actions: {
    setMenuList(menuList: MenuNode[]) {
      this.menuList = menuList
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
