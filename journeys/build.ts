import { fileURLToPath } from 'node:url'
import { build } from 'vite'

/** The app as users get it, with the developers' pages beside it. */
export const builtApp = '.cache/journeys'
/** The same for a company whose messages run on the vendor's service, which the sandbox stands in for. */
export const builtForVendor = '.cache/journeys-vendor'

const standIn = fileURLToPath(new URL('../sandbox/im/sdk/browser.ts', import.meta.url))

export default async function buildApp() {
  process.env.DEV_PAGES = '1'
  const buildInto = (outDir: string, alias = {}) =>
    build({ logLevel: 'warn', resolve: { alias }, build: { outDir, emptyOutDir: true } })
  await buildInto(builtApp)
  process.env.VITE_IM_SERVICE = 'tencent'
  process.env.VITE_SDKAPPID = '1400000000'
  await buildInto(builtForVendor, { '@tencentcloud/chat': standIn, 'tim-upload-plugin': standIn })
  delete process.env.VITE_IM_SERVICE
  delete process.env.VITE_SDKAPPID
}
