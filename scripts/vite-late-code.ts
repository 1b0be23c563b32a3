import { fileURLToPath } from 'node:url'
import { normalizePath, type Plugin, type Rolldown } from 'vite'
import { chunkFor, extras, featureOf } from './features.ts'
import { ICONS } from './vite-icons.ts'
import { featureOfTable } from './vite-screens.ts'

const SOURCES = normalizePath(fileURLToPath(new URL('../src', import.meta.url)))
/** Vite wraps every `import()` in this module's function, and hands it the files that the import needs. */
const IMPORT_HELPER = '\0vite/preload-helper.js'

/** For each module, the features that import it, however indirectly. */
function findUsers(graph: Rolldown.PluginContext) {
  const users = new Map<string, Set<string>>()
  function use(id: string, feature: string) {
    const known = users.get(id) ?? new Set()
    if (known.has(feature)) return
    users.set(id, known.add(feature))
    for (const imported of graph.getModuleInfo(id)?.importedIds ?? []) use(imported, feature)
  }
  for (const id of graph.getModuleIds()) {
    const { isEntry, dynamicImporters } = graph.getModuleInfo(id)!
    if (isEntry) use(id, 'start')
    else if (dynamicImporters.length && id.startsWith(SOURCES)) use(id, featureOf(id.slice(SOURCES.length)))
    else if (featureOfTable(id)) use(id, featureOfTable(id)!)
  }
  return users
}

/** For index.html: the files of the first screen come beside those of the start, not a round trip after them. */
function writeFirstFetch(bundle: Rolldown.OutputBundle) {
  const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
  const find = (wanted: string) => chunks.find(({ name }) => name === wanted)!
  const start = chunks.find(({ isEntry }) => isEntry)!
  const filesOf = (feature: string) => {
    const { fileName, imports, viteMetadata } = find(feature)
    const files = [fileName, ...imports, ...viteMetadata!.importedCss]
    return JSON.stringify(
      files.filter(file => file !== start.fileName && !start.imports.includes(file)).map(file => `/${file}`),
    )
  }
  // `shell/download.ts` takes them from `firstFiles`.
  return `var firstFiles = {}
try {
  function fetchFirst(file) {
    return fetch(file, { priority: 'low' }).then(function (response) {
      return response.blob().then(function () { return response })
    })
  }
  var screenFiles = (localStorage.KESU_access_token ? ${filesOf('conversations')} : ${filesOf('login')})
  // The screen can do without icons for a moment.
  firstFiles['/${find('icons').fileName}'] = Promise.all(screenFiles.map(function (file) {
    return (firstFiles[file] = fetchFirst(file))
  })).then(function () { return fetchFirst('/${find('icons').fileName}') })
  for (var file in firstFiles) firstFiles[file].catch(function () {})
} catch (error) {}`
}

/** Cuts the build into the files of `features.ts`, and has `shell/download.ts` fetch them. */
export function lateCode(): Plugin {
  let users = new Map<string, Set<string>>()
  let hasOwnHelper = false
  // All files need the bundler's own helpers. They stand in the start's file when that holds an old-style module.
  const name = (id: string) =>
    id.includes('/node_modules/dayjs/')
      ? 'start'
      : id === ICONS
        ? 'icons'
        : chunkFor(users.get(id) ?? new Set())
  return {
    name: 'late-code',
    apply: 'build',
    enforce: 'pre',
    config: () => ({
      build: {
        // Vite leaves out a module's own file when it needs no other.
        modulePreload: {
          polyfill: false,
          resolveDependencies: (file, needs, { hostType }) =>
            hostType === 'js' ? [...new Set([file, ...needs])] : needs,
        },
        rolldownOptions: {
          preserveEntrySignatures: false,
          output: { codeSplitting: { includeDependenciesRecursively: false, groups: [{ name }] } },
        },
      },
    }),
    load(id) {
      if (id !== IMPORT_HELPER) return
      hasOwnHelper = true
      return `export { importWhenFetched as __vitePreload } from '/src/shell/download.ts'`
    },
    buildEnd(error) {
      if (!error && !hasOwnHelper) this.error('Vite has renamed its import helper: set IMPORT_HELPER anew')
      users = findUsers(this)
      // A plain import of a large library would put it into a file that every tap needs.
      for (const [id, features] of users) {
        const own = id.startsWith(SOURCES) ? featureOf(id.slice(SOURCES.length)) : ''
        if (own in extras && own !== 'dev' && chunkFor(features) !== own)
          this.error(`${id} is large, and comes late: import it through lateComponent or loadCode`)
      }
    },
    transformIndexHtml: {
      order: 'post',
      handler: (_, { bundle }) => [{ tag: 'script', children: writeFirstFetch(bundle!), injectTo: 'body' }],
    },
  }
}
