import { fileURLToPath } from 'node:url'
import { normalizePath, type Plugin, type Rolldown } from 'vite'
import { chunkFor, featureOf } from './features.ts'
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

/** A feature's files, without those of the start. */
function filesOf(feature: string, bundle: Rolldown.OutputBundle) {
  const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
  const { fileName, imports, viteMetadata } = chunks.find(({ name }) => name === feature)!
  const entry = chunks.find(({ isEntry }) => isEntry)!
  return [fileName, ...imports, ...viteMetadata!.importedCss]
    .filter(file => file !== entry.fileName && !entry.imports.includes(file))
    .map(file => `/${file}`)
}

/** For index.html: the first screen's files come into the cache beside the start's, not a round trip after them. */
const writeFirstFetch = (bundle: Rolldown.OutputBundle) => `try {
  (localStorage.KESU_access_token ? ${JSON.stringify(filesOf('conversations', bundle))} : ${JSON.stringify(filesOf('login', bundle))})
    .forEach(function (file) {
      fetch(file, { priority: 'low' }).then(function (response) { return response.blob() }).catch(function () {})
    })
} catch (error) {}`

/** Cuts the build into the files of `features.ts`, and has `shell/download.ts` fetch them. */
export function lateCode(): Plugin {
  let users = new Map<string, Set<string>>()
  let hasOwnHelper = false
  const name = (id: string) => chunkFor(users.get(id) ?? new Set())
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
    },
    transformIndexHtml: {
      order: 'post',
      handler: (_, { bundle }) => [{ tag: 'script', children: writeFirstFetch(bundle!), injectTo: 'body' }],
    },
  }
}
