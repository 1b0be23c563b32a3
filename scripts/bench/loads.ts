/**
 * Loads pages as a slow phone would. The pages take turns with a fixed reference page, so that a machine that is
 * slow for a while slows them all: compare the multiples of the reference page's first paint, not the milliseconds.
 */
import { chromium, type BrowserContextOptions, type Page } from '@playwright/test'
import { findBrowser } from '../setup.mjs'
import { median } from './median.ts'

export const CPU_SLOWDOWN = 4
const PHONE = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 3, isMobile: true, hasTouch: true }
// Always the same work for the browser: run script, build 2,000 rows, lay them out, paint.
const REFERENCE_PAGE = `data:text/html,${encodeURIComponent(`<body><script>
  const rows = JSON.parse(JSON.stringify(Array.from({ length: 2000 }, (_, id) => ({ id, name: 'Row ' + id }))))
  for (const { id, name } of rows)
    document.body.append(Object.assign(document.createElement('button'), { id, textContent: name }))
</script>`)}`
const QUIET_MS = 1500 // no request and no long task for this long: the page has settled
const GIVE_UP_MS = 30_000

export interface Target {
  name: string
  url: string
  /** What the user came for, a conversation row for example: its first appearance is timed too. */
  content?: string
  storageState?: BrowserContextOptions['storageState']
}

interface Seen {
  control: number | null
  content: number | null
  lastLongTask: number
}

// Runs in the page before its own code. All times are milliseconds since navigation.
function watchPage(content: string) {
  const seen: Seen = { control: null, content: null, lastLongTask: 0 }
  Object.assign(window, { seen })
  new PerformanceObserver(list => {
    for (const task of list.getEntries()) seen.lastLongTask = task.startTime + task.duration
  }).observe({ type: 'longtask', buffered: true })

  const controls = 'a[href],button,input,select,textarea,[role=button],[role=link],[role=tab],[tabindex="0"]'
  const canBeTapped = (control: Element) => {
    const { left, top, width, height } = control.getBoundingClientRect()
    const onTop = document.elementFromPoint(left + width / 2, top + height / 2)
    return (
      !(control as HTMLButtonElement).disabled &&
      Boolean(onTop) &&
      (control.contains(onTop) || onTop!.contains(control)) &&
      control.checkVisibility({ opacityProperty: true })
    )
  }
  const look = () => {
    if (!seen.control && [...document.querySelectorAll(controls)].some(canBeTapped))
      seen.control = performance.now()
    if (!seen.content && content && document.querySelector(content)) seen.content = performance.now()
    if (!seen.control || (content && !seen.content)) requestAnimationFrame(look)
  }
  requestAnimationFrame(look)
}

/** A new browser with an empty cache and a slow processor, which reaches this machine only. */
export async function openSlowPhone(
  storageState?: Target['storageState'],
  baseURL?: string,
  serviceWorkers: 'allow' | 'block' = 'block',
) {
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    args: [
      '--disable-gpu',
      '--disable-background-networking',
      '--no-first-run',
      '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost, EXCLUDE 127.0.0.1',
    ],
  })
  const context = await browser.newContext({ ...PHONE, serviceWorkers, storageState, baseURL })
  // The compiler names functions with a helper that the page does not have.
  await context.addInitScript({ content: 'globalThis.__name = value => value' })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Performance.enable')
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
  const readHeapMB = async () => {
    await devtools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value / 1e6
  }
  return { page, devtools, readHeapMB, close: () => browser.close() }
}

async function waitUntilQuiet(page: Page, open: () => Promise<unknown>) {
  let underWay = 0
  let lastTraffic = Date.now()
  page.on('request', () => void underWay++)
  for (const end of ['requestfinished', 'requestfailed'] as const)
    page.on(end as 'requestfinished', () => {
      underWay--
      lastTraffic = Date.now()
    })
  const start = Date.now()
  await open()
  while (Date.now() - start < GIVE_UP_MS) {
    const sinceLongTask = await page
      .evaluate(() => performance.now() - (window as unknown as { seen: Seen }).seen.lastLongTask)
      .catch(() => 0) // the page is just going to another address
    if (underWay <= 0 && Date.now() - lastTraffic > QUIET_MS && sinceLongTask > QUIET_MS) return
    await page.waitForTimeout(100)
  }
}

/** The app's own files that were asked for up to a moment, compressed as the sandbox sends them. */
export async function countCode(page: Page, untilMs: number) {
  const entries = await page.evaluate(() =>
    performance.getEntriesByType('resource').map(entry => entry.toJSON() as PerformanceResourceTiming),
  )
  // Late code is listed twice: fetched, then imported from the cache.
  const sizes = new Map(
    entries
      .filter(({ name, startTime }) => name.includes('/assets/') && startTime < untilMs)
      .map(({ name, encodedBodySize }) => [name, encodedBodySize / 1000] as const)
      .reverse(),
  )
  const kB = (kind: RegExp) =>
    [...sizes].reduce((sum, [name, size]) => (kind.test(name) ? sum + size : sum), 0)
  // The icons' outlines are no code, and no screen waits for them.
  const icons = /\/icons-.*\.js$/
  return { files: sizes.size, scriptKB: kB(/\.js$/) - kB(icons), styleKB: kB(/\.css$/), iconKB: kB(icons) }
}

async function load({ url, content = '', storageState }: Target) {
  const { page, readHeapMB, close } = await openSlowPhone(storageState)
  try {
    await page.addInitScript(watchPage, content)
    await waitUntilQuiet(page, () => page.goto(url, { waitUntil: 'load' }))
    const times = await page.evaluate(() => {
      const { seen } = window as unknown as { seen: Seen }
      return {
        firstPaintMs: performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? null,
        firstControlMs: seen.control, // a visible, enabled control that nothing covers
        contentMs: seen.content,
      }
    })
    const code = await countCode(page, times.contentMs ?? times.firstControlMs ?? Infinity)
    return { ...code, ...times, heapMB: await readHeapMB() }
  } finally {
    await close()
  }
}

export const timeReference = async () =>
  (await load({ name: 'reference', url: REFERENCE_PAGE })).firstPaintMs ?? NaN

type Figures = Awaited<ReturnType<typeof load>>

const medianOf = (loads: Figures[], name: keyof Figures) =>
  median(loads.map(figures => figures[name]).filter(value => value !== null)) ?? null

/** The medians of several loads, the times also as multiples of the reference page. */
export async function measureLoads(targets: Target[], runs: number) {
  const all = [{ name: 'reference', url: REFERENCE_PAGE }, ...targets]
  const loads = new Map(all.map(({ name }) => [name, [] as Figures[]]))
  for (let round = 0; round <= runs; round++)
    for (const target of all) {
      const figures = await load(target)
      if (round > 0) loads.get(target.name)!.push(figures) // round 0 warms the server
    }
  const reference = medianOf(loads.get('reference')!, 'firstPaintMs')!
  return targets.map(({ name }) => {
    const of = (figure: keyof Figures) => medianOf(loads.get(name)!, figure)
    const references = (figure: keyof Figures) => (of(figure) === null ? null : of(figure)! / reference)
    return {
      name,
      scriptKB: of('scriptKB')!,
      styleKB: of('styleKB')!,
      iconKB: of('iconKB')!,
      firstPaint: references('firstPaintMs'),
      firstControl: references('firstControlMs'),
      content: references('contentMs'),
      heapMB: of('heapMB')!,
    }
  })
}
