/**
 * What the build puts around every `import()`. WebKit and older Chromium remember a failed import until the page
 * is reloaded, but not a failed `fetch`: so all files are fetched first, and imported once they are in the cache.
 */
import { isPage } from './appCache'
import { whenIdle } from './idle'

/** A line that delivers nothing for this long is dead, and the next try must not wait behind it. */
const STALL_MS = 15_000

interface Download {
  done: Promise<void>
  controller: AbortController
  /** Fetched ahead: no tap waits for it. */
  isAhead: boolean
}

const pathOf = (tag: Element) => tag.getAttribute('src') ?? tag.getAttribute('href')
const ofStart = new Set([...document.querySelectorAll('script[src], link[href]')].map(pathOf))
const fetched = new Set<string>()
const downloads = new Map<string, Download>()
const styles = new Map<string, Promise<void>>()
let isStartingAhead = false

const isCode = (response: Response) => response.ok && !isPage(response)

/** What index.html has asked for before the app was there. */
const { firstFiles = {} } = window as { firstFiles?: Record<string, Promise<Response>> }

/**
 * Whether the request of index.html has brought the file. False also when it takes long: a new request can watch
 * whether anything arrives.
 */
async function comesFirst(file: string, { signal }: AbortController) {
  const first = firstFiles[file]!
  delete firstFiles[file]
  const givenUp = new Promise<false>(resolve => {
    signal.addEventListener('abort', () => resolve(false))
    setTimeout(resolve, STALL_MS, false)
  })
  return Promise.race([first.then(isCode, () => false), givenUp])
}

async function fetchWhole(file: string, controller: AbortController, isAhead: boolean) {
  const isFirst = file in firstFiles
  if (isFirst && (await comesFirst(file, controller))) return
  const watchStall = () => setTimeout(() => controller.abort(), STALL_MS)
  let timer = watchStall()
  try {
    const ask = (cache?: RequestCache) =>
      fetch(file, { cache, signal: controller.signal, priority: isAhead ? 'low' : 'high' })
    // A request of index.html that got no answer holds up all others for the same entry of the cache.
    let response = await ask(isFirst ? 'reload' : undefined)
    // The cache may have kept a wrong answer.
    if (!isCode(response)) response = await ask('reload')
    if (!isCode(response)) throw new Error(`${file} is not there`)
    const reader = response.body!.getReader()
    while (!(await reader.read()).done) {
      clearTimeout(timer)
      timer = watchStall()
    }
  } finally {
    clearTimeout(timer)
  }
}

function download(file: string, isAhead: boolean) {
  let running = downloads.get(file)
  if (!running || running.controller.signal.aborted) {
    const controller = new AbortController()
    const done = fetchWhole(file, controller, isAhead).finally(() => {
      if (downloads.get(file)?.done === done) downloads.delete(file)
    })
    downloads.set(file, (running = { done, controller, isAhead }))
  }
  running.isAhead &&= isAhead
  return running.done
}

function addStyle(href: string) {
  if (!styles.has(href)) {
    const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href })
    const added = new Promise<void>((resolve, reject) => {
      link.addEventListener('load', () => resolve())
      link.addEventListener('error', () => {
        styles.delete(href)
        reject(new Error(`${href} did not load`))
      })
    })
    styles.set(href, added)
    // A second try keeps the place of the first among the styles.
    const failed = document.querySelector(`link[href="${href}"]`)
    if (failed) failed.replaceWith(link)
    else document.head.append(link)
  }
  return styles.get(href)
}

/**
 * `needs`: the module's own file and all that it builds on, the styles in the order in which they apply.
 * @public Called by the code that the build writes.
 */
export async function importWhenFetched<Module>(runImport: () => Promise<Module>, needs: string[] = []) {
  const isAhead = isStartingAhead
  const files = needs.map(name => import.meta.env.BASE_URL + name).filter(file => !ofStart.has(file))
  const missing = files.filter(file => !fetched.has(file))
  if (missing.length) {
    const arrivals = missing.map(file => download(file, isAhead))
    // What somebody waits for gets the whole line.
    if (!isAhead) for (const other of downloads.values()) if (other.isAhead) other.controller.abort()
    await Promise.all(arrivals)
    for (const file of missing) fetched.add(file)
    if (isAhead) await new Promise<void>(resolve => whenIdle(resolve))
  }
  try {
    const sheets = files.filter(file => file.endsWith('.css')).map(addStyle)
    const [module] = await Promise.all([runImport(), Promise.all(sheets)])
    return module
  } catch (error) {
    for (const file of missing) fetched.delete(file)
    throw error
  }
}

/** Imports once the line is free, and fails as soon as other code is waited for. */
export async function importAhead<Module>(load: () => Promise<Module>) {
  while (downloads.size) await Promise.allSettled([...downloads.values()].map(({ done }) => done))
  isStartingAhead = true
  const loading = load()
  isStartingAhead = false
  return loading
}
