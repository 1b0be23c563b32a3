import { build } from 'vite'

/** The app as users get it, with the developers' pages beside it. */
export const builtApp = '.cache/journeys'

export default async function buildApp() {
  process.env.DEV_PAGES = '1'
  await build({ logLevel: 'warn', build: { outDir: builtApp, emptyOutDir: true } })
}
