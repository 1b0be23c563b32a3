import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import UnoCSS from 'unocss/vite'
import { defineConfig } from 'vitest/config'
import { iconFont } from './scripts/icon-font.ts'
import { rpx } from './scripts/postcss-rpx.ts'
import { screens } from './scripts/vite-screens.ts'

export default defineConfig(({ command }) => {
  // Pages for developers: the components at a glance. The app that users get has none of them.
  const hasDevPages = command === 'serve' || Boolean(process.env.DEV_PAGES)
  return {
    plugins: [vue(), UnoCSS(), screens(hasDevPages), iconFont()],
    resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
    css: { postcss: { plugins: [rpx] } },
    define: { __VUE_OPTIONS_API__: 'false', __DEV_PAGES__: String(hasDevPages) },
    build: {
      target: 'es2022',
      chunkSizeWarningLimit: 700,
      rolldownOptions: { checks: { bundlerTimings: false } },
    },
    test: {
      include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts', 'scripts/**/*.test.ts'],
      // Loads the DOM library once a worker instead of once a file: six times as fast.
      pool: 'vmThreads',
      environment: 'happy-dom',
      restoreMocks: true,
      unstubGlobals: true,
    },
  }
})
