/// <reference types="vite/client" />

declare const __DEV_PAGES__: boolean
/** False in a build for another gateway, which leaves out the simulated phone functions (`shell/answers.ts`). */
declare const __SANDBOX__: boolean

declare module '*.vue' {
  import type { DefineComponent } from 'vue'
  const component: DefineComponent<object, object, unknown>
  export default component
}

/** The outlines of all icons. Made by the build from `scripts/icons.ts`. */
declare module 'virtual:icons' {
  const outlines: Record<string, string>
  export default outlines
}

/** The screens that exist. Made by the build from the page table and the files under pages/. */
declare module 'virtual:screens' {
  import type { Component } from 'vue'
  export const devPaths: string[]
  export function importScreen(path: string): Promise<Component>
  /** What imports each feature's code, in the order in which to fetch it ahead. */
  export const features: (() => Promise<unknown>)[]
}
