import { defineStore } from 'pinia'
import { store } from '..'

export interface MenuNode {
  /** A page route. */
  url: string
  name?: string
  subMenu?: MenuNode[]
}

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
