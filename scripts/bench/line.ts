/** The slow phone on a phone's line: the start, the way to a new sale's customers, and a message meanwhile. */
import type { Page } from '@playwright/test'
import { waitForAllCode } from '../../journeys/helpers/code.ts'
import { countCode, openSlowPhone, type Target } from './loads.ts'
import { median, medians } from './median.ts'
import { timeTap } from './tabs.ts'

export const LINE = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000 }
const READING_MS = 3000

const WAY: [name: string, target: string, text: string, result: string][] = [
  ['the business tab', '.tab-bar button', '经营', '.figure'],
  ['its sales', 'button', '销售', '[src$="spot-order.png"]'],
  ['the sales list', 'button', '现货销售单', 'article'],
  ['a new sale', 'button', '新增销售单', '[aria-label="客户名称"]'],
  ['its customers', '[aria-label="客户名称"] .form-row__field > *', '', '[role=radio]'],
]

/** How long after the page was asked for its first conversation stands. */
export async function waitUntilDrawn(page: Page) {
  const drawn = await page.waitForFunction(() => document.querySelector('.conversation') && performance.now())
  return Number(await drawn.jsonValue())
}

/** Starts the app with an empty cache, and hands it over as soon as the first conversation is drawn. */
async function start<Figures>(
  url: string,
  storageState: Target['storageState'],
  measure: (page: Page, startMs: number, endDelay: () => Promise<unknown>) => Promise<Figures>,
) {
  const { page, devtools, close } = await openSlowPhone(storageState, url)
  try {
    await devtools.send('Network.enable')
    await devtools.send('Network.emulateNetworkConditions', LINE)
    await page.goto('/', { waitUntil: 'commit' })
    const endDelay = () => devtools.send('Network.emulateNetworkConditions', { ...LINE, latency: 0 })
    return await measure(page, await waitUntilDrawn(page), endDelay)
  } finally {
    await close()
  }
}

async function walk(page: Page, readingMs = READING_MS) {
  const times = []
  for (const [, target, text, result] of WAY) {
    await page.waitForTimeout(readingMs)
    times.push(await timeTap(page, target, text, result))
  }
  return times
}

const sum = (times: number[]) => times.reduce((total, time) => total + time)

async function walkAgain(page: Page) {
  await page.evaluate(`reLaunch('/pages/index/index')`)
  // All code is there: nothing is fetched while he reads.
  return sum(await walk(page, 1000))
}

async function walkThrice(page: Page, startMs: number, endDelay: () => Promise<unknown>) {
  const { files } = await countCode(page, startMs)
  const first = await walk(page)
  const againMs = await walkAgain(page)
  await endDelay()
  const undelayedMs = await walkAgain(page)
  return { first, totals: { startMs, files, firstMs: sum(first), againMs, undelayedMs } }
}

/** Until the service has confirmed it. The browser adds no latency to a WebSocket, so compare it with itself only. */
async function timeMessage(page: Page) {
  await page.getByPlaceholder('说几句吧').fill('在吗')
  const before = await page.locator('.page--top [data-key]').last().getAttribute('data-key')
  // Its sign of being sent may never be drawn: the answer can come within a frame.
  return timeTap(page, 'button', '发送', `[data-key]:last-child:not([data-key="${before}"], :has(.sending))`)
}

async function chatAtOnce(page: Page) {
  const chatMs = await timeTap(page, '.conversation', '林晓燕', '[data-key]')
  const busyMessageMs = await timeMessage(page)
  await waitForAllCode(page)
  const calmMessageMs = await timeMessage(page)
  // All code is there, and the gateway has answered none of it yet.
  return { chatMs, busyMessageMs, calmMessageMs, codeThereMs: await walkAgain(page) }
}

export async function measureLine(url: string, storageState: Target['storageState'], runs: number) {
  const walks: Awaited<ReturnType<typeof walkThrice>>[] = []
  const chats = []
  for (let run = 0; run < runs; run++) {
    walks.push(await start(url, storageState, walkThrice))
    chats.push(await start(url, storageState, chatAtOnce))
  }
  return {
    ...medians(walks.map(({ totals }) => totals)),
    ...medians(chats),
    taps: WAY.map(([name], step) => ({ name, firstMs: median(walks.map(({ first }) => first[step]!))! })),
  }
}
