import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { loadEnv, type Plugin } from 'vite'
import { VitePWA } from 'vite-plugin-pwa'
import { defineConfig } from 'vitest/config'
import { licences } from './scripts/licences.ts'
import { oldPhones } from './scripts/postcss-old-phones.ts'
import { ownFonts } from './scripts/postcss-own-fonts.ts'
import { rpx } from './scripts/postcss-rpx.ts'
import { securityPolicy } from './scripts/securityPolicy.ts'
import { findWrongSettings, isForSandbox } from './scripts/settings.ts'
import { answerShapes } from './scripts/shapes.ts'
import { iconOutlines } from './scripts/vite-icons.ts'
import { lateCode } from './scripts/vite-late-code.ts'
import { screens } from './scripts/vite-screens.ts'

/** The launch screen's logo is drawn in the page itself: a picture would be a document of its own, built before the app. */
const launchLogo: Plugin = {
  name: 'launch-logo',
  transformIndexHtml: html =>
    html.replace('<!-- logo -->', readFileSync(`${import.meta.dirname}/public/static/logo.svg`, 'utf8')),
}

/** Builds the service worker, with the list of all files that it keeps. */
const keptApp = VitePWA({
  strategies: 'injectManifest',
  srcDir: 'src/worker',
  filename: 'sw.ts',
  injectRegister: null,
  manifest: false,
  integration: { configureCustomSWViteBuild: config => void (config.logLevel = 'warn') },
  injectManifest: { globPatterns: ['**/*'], globIgnores: ['licences.txt'], rollupFormat: 'iife' },
})

export default defineConfig(({ command, mode }) => {
  // The books' days are those of China, on whatever machine they are tested.
  if (process.env.VITEST) process.env.TZ = 'Asia/Shanghai'
  const settings = loadEnv(mode, import.meta.dirname)
  const wrong = findWrongSettings(settings)
  if (wrong.length) {
    console.error(wrong.join('\n'))
    process.exit(1)
  }
  const isSandbox = isForSandbox(settings)
  // Pages for developers: the components at a glance. The app that users get has none of them.
  const hasDevPages = command === 'serve' || (isSandbox && Boolean(process.env.DEV_PAGES))
  return {
    plugins: [
      answerShapes(),
      vue(),
      screens(hasDevPages),
      lateCode(),
      launchLogo,
      securityPolicy(settings),
      iconOutlines(),
      licences(),
      keptApp,
    ],
    resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
    css: { postcss: { plugins: [rpx, oldPhones, ownFonts] } },
    define: {
      __VUE_OPTIONS_API__: 'false',
      __DEV_PAGES__: String(hasDevPages),
      __SANDBOX__: String(isSandbox),
    },
    build: {
      target: ['chrome100', 'safari15', 'ios15'],
      chunkSizeWarningLimit: 750,
      rolldownOptions: { checks: { bundlerTimings: false, ineffectiveDynamicImport: false } },
    },
    test: {
      include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts', 'scripts/**/*.test.ts'],
      // Loads the DOM library once a worker instead of once a file: six times as fast.
      pool: 'vmThreads',
      environment: 'happy-dom',
      setupFiles: ['scripts/freshStart.ts'],
      testTimeout: 30_000,
      // Whole screens take their time on a busy machine.
      expect: { poll: { timeout: 10_000 } },
      restoreMocks: true,
      unstubGlobals: true,
    },
  }
})
