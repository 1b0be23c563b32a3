/// <reference types="vite/client" />

declare const __DEV_PAGES__: boolean
/** False in a build for another gateway, which so holds nothing that answers in place of the phone. */
declare const __SANDBOX__: boolean

declare module '*.vue' {
  import type { DefineComponent } from 'vue'
  const component: DefineComponent<object, object, unknown>
  export default component
}

/** The screens that exist: route → loader. Made by the build from the page table and the files under pages/. */
declare module 'virtual:screens' {
  import type { Component } from 'vue'
  const screens: Record<string, () => Promise<{ default: Component }>>
  export default screens
}
