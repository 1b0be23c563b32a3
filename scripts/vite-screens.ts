import { existsSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { loginPage, pageTable, tabs, type RoutePath } from '../src/pages.ts'

const NAME = 'virtual:screens'
const RESOLVED = `\0${NAME}`
const fileOf = (route: string) => fileURLToPath(new URL(`../src${route}.vue`, import.meta.url))

const subWindowPaths = pageTable.flatMap(({ subWindows = [] }) => subWindows.map(({ path }) => path))

/** Every route, and the windows that lie over some of them. */
export const screenPaths = [...pageTable.map(({ path }) => path), ...subWindowPaths]

/** What opens first, or must not wait for one more request: a chat, a call, a portrait. */
const urgentPaths: RoutePath[] = [
  loginPage,
  ...tabs.map(({ path }) => path),
  '/pages/index/Chat/chat',
  '/pages/common/conversation/conversation',
  '/pages/common/userDetail',
]

const devPages = () =>
  readdirSync(new URL('../src/pages/dev/', import.meta.url))
    .filter(file => file.endsWith('.vue'))
    .map(file => `/pages/dev/${file.slice(0, -4)}`)

const areaOf = (path: string) => path.split('/')[2]!

const writeLoaders = (names: string[], sourceOf = (path: string) => `/src${path}.vue`) =>
  `{${names.map(name => `${JSON.stringify(name)}: () => import(${JSON.stringify(sourceOf(name))})`).join(',')}}`

/** A loader names every file that its screen needs. Each area keeps its own, so that it adds nothing to the start. */
const writeIndex = (direct: string[]) => `
import { pageTable } from '/src/pages.ts'
const areas = ${writeLoaders([...new Set(screenPaths.map(areaOf))], area => `${NAME}/${area}`)}
const viaArea = path => () => areas[path.split('/')[2]]().then(area => area.default[path]())
export default {
  ...Object.fromEntries(pageTable.map(({ path }) => [path, viaArea(path)])),
  ...${writeLoaders(direct)},
}`

/** Gives the shell a loader for each route of the page table and for nothing else. A route without a screen fails the build. */
export function screens(hasDevPages: boolean): Plugin {
  return {
    name: 'screens',
    resolveId: id => (id.startsWith(NAME) ? `\0${id}` : undefined),
    load(id) {
      if (id.startsWith(`${RESOLVED}/`))
        return `export default ${writeLoaders(screenPaths.filter(path => id === `${RESOLVED}/${areaOf(path)}`))}`
      if (id !== RESOLVED) return
      const missing = screenPaths.filter(path => !existsSync(fileOf(path))).map(path => `src${path}.vue`)
      if (missing.length)
        this.error(`src/pages.ts has routes without a screen. Missing: ${missing.join(', ')}`)
      return writeIndex([...urgentPaths, ...subWindowPaths, ...(hasDevPages ? devPages() : [])])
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
