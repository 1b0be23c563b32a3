import { existsSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { pageTable } from '../src/pages.ts'

const NAME = 'virtual:screens'
const RESOLVED = `\0${NAME}`
const fileOf = (route: string) => fileURLToPath(new URL(`../src${route}.vue`, import.meta.url))

/** Every route, and the windows that lie over some of them. */
export const screenPaths = pageTable.flatMap(({ path, subWindows = [] }) => [
  path,
  ...subWindows.map(w => w.path),
])

const devPages = () =>
  readdirSync(new URL('../src/pages/dev/', import.meta.url))
    .filter(file => file.endsWith('.vue'))
    .map(file => `/pages/dev/${file.slice(0, -4)}`)

/** Gives the shell a loader for each route of the page table and for nothing else. A route without a screen fails the build. */
export function screens(hasDevPages: boolean): Plugin {
  return {
    name: 'screens',
    resolveId: id => (id === NAME ? RESOLVED : undefined),
    load(id) {
      if (id !== RESOLVED) return
      const missing = screenPaths.filter(path => !existsSync(fileOf(path)))
      if (missing.length)
        this.error(
          `src/pages.ts has routes without a screen. Missing: ${missing.map(path => `src${path}.vue`).join(', ')}`,
        )
      const rows = screenPaths
        .concat(hasDevPages ? devPages() : [])
        .map(path => `  ${JSON.stringify(path)}: () => import(${JSON.stringify(`/src${path}.vue`)}),`)
      return `export default {\n${rows.join('\n')}\n}`
    },
    configureServer(server) {
      const refresh = (file: string) => {
        const screensModule = server.moduleGraph.getModuleById(RESOLVED)
        if (!screensModule || !/\/src\/pages\/.*\.vue$/.test(file)) return
        server.moduleGraph.invalidateModule(screensModule)
        server.ws.send({ type: 'full-reload' })
      }
      server.watcher.on('add', refresh).on('unlink', refresh)
    },
  }
}
