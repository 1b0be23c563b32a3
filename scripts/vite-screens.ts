import { existsSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { pageTable } from '../src/pages.ts'
import { beginnings, featureOf, features } from './features.ts'

const NAME = 'virtual:screens'
const RESOLVED = `\0${NAME}`
const fileOf = (route: string) => fileURLToPath(new URL(`../src${route}.vue`, import.meta.url))

const subWindowPaths = pageTable.flatMap(({ subWindows = [] }) => subWindows.map(({ path }) => path))

/** Every route, and the windows that lie over some of them. */
export const screenPaths = [...pageTable.map(({ path }) => path), ...subWindowPaths]

const devPages = () =>
  readdirSync(new URL('../src/pages/dev/', import.meta.url))
    .filter(file => file.endsWith('.vue'))
    .map(file => `/pages/dev/${file.slice(0, -4)}`)

/** The feature whose table of screens a module is. */
export const featureOfTable = (id: string) =>
  id.startsWith(`${RESOLVED}/`) ? id.slice(RESOLVED.length + 1) : undefined

const writeLoaders = (names: string[], sourceOf = (path: string) => `/src${path}.vue`) =>
  `{${names.map(name => `${JSON.stringify(name)}: () => import(${JSON.stringify(sourceOf(name))})`).join(',')}}`

/** Each feature keeps the table of its own screens, so that a new screen adds nothing to the start. */
function writeIndex(paths: string[]) {
  const used = beginnings.filter(({ path }) => paths.some(screen => screen.startsWith(path)))
  const names = [...new Set(used.map(({ feature }) => feature))]
  return `
const tables = ${writeLoaders(names, feature => `${NAME}/${feature}`)}
export const features = ${JSON.stringify(Object.keys(features))}.map(name => tables[name])
export const devPaths = ${JSON.stringify(paths.filter(path => featureOf(path) === 'dev'))}
export async function importScreen(path) {
  const { feature } = ${JSON.stringify(used)}.find(entry => path.startsWith(entry.path))
  return (await (await tables[feature]()).default[path]()).default
}`
}

/** Gives the shell a loader for each route of the page table and for nothing else. A route without a screen fails the build. */
export function screens(hasDevPages: boolean): Plugin {
  const allPaths = () => [...screenPaths, ...(hasDevPages ? devPages() : [])]
  return {
    name: 'screens',
    resolveId: id => (id.startsWith(NAME) ? `\0${id}` : undefined),
    load(id) {
      const feature = featureOfTable(id)
      if (feature)
        return `export default ${writeLoaders(allPaths().filter(path => featureOf(path) === feature))}`
      if (id !== RESOLVED) return
      const missing = screenPaths.filter(path => !existsSync(fileOf(path))).map(path => `src${path}.vue`)
      if (missing.length)
        this.error(`src/pages.ts has routes without a screen. Missing: ${missing.join(', ')}`)
      return writeIndex(allPaths())
    },
    configureServer(server) {
      const refresh = (file: string) => {
        if (!/\/src\/pages\/.*\.vue$/.test(file)) return
        for (const [id, module] of server.moduleGraph.idToModuleMap)
          if (id.startsWith(RESOLVED)) server.moduleGraph.invalidateModule(module)
        server.ws.send({ type: 'full-reload' })
      }
      server.watcher.on('add', refresh).on('unlink', refresh)
    },
  }
}
