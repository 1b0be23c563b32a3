import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'
import { builtForVendor } from './journeys/build.ts'
import { findOldChromium } from './scripts/oldChromium.mjs'
import { findBrowser } from './scripts/setup.mjs'

// The sandbox and the phones must agree on which day it is.
const timezoneId = (process.env.TZ = 'Asia/Shanghai')

const oldChromium = findOldChromium()

const runIn = (executablePath?: string) => ({
  launchOptions: {
    executablePath,
    args: [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      '--autoplay-policy=no-user-gesture-required',
    ],
  },
})

export default defineConfig<{ app: string }>({
  testDir: 'journeys',
  outputDir: '.cache/journeys-results',
  globalSetup: './journeys/build.ts',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  // A journey has a browser, a sandbox and often a second phone: it takes two cores.
  workers: Math.max(1, Math.floor(availableParallelism() / 2)),
  timeout: 120_000,
  expect: { timeout: 10_000 },
  reporter: [['list']],
  use: {
    viewport: { width: 390, height: 844 },
    actionTimeout: 20_000,
    hasTouch: true,
    isMobile: true,
    deviceScaleFactor: 2,
    locale: 'zh-CN',
    // A journey does not see what a service worker fetches; those about starting from the phone allow it.
    serviceWorkers: 'block',
    timezoneId,
    permissions: ['microphone', 'camera', 'geolocation', 'clipboard-read', 'clipboard-write'],
    geolocation: { latitude: 31.2304, longitude: 121.4737 },
    // Snapshots of the document slow every journey down; `--trace on` gives them.
    trace: { mode: 'retain-on-failure', snapshots: false, screenshots: false },
  },
  projects: [
    { name: 'chromium', use: runIn(findBrowser()) },
    { name: 'vendor', grep: /@messages/, use: { ...runIn(findBrowser()), app: builtForVendor } },
    // The few journeys that old phones decide run there too, once `npm test` has fetched that browser.
    ...(oldChromium ? [{ name: 'chromium-109', grep: /@old-phones/, use: runIn(oldChromium) }] : []),
  ],
})
