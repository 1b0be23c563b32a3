import { createPinia } from 'pinia'

/** One store for the app; its modules are under modules/. Usable before and outside of components. */
export const store = createPinia()
