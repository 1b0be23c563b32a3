import type { Page } from '@playwright/test'
import { openSlowPhone, type Target } from './loads.ts'
import { medians } from './median.ts'

/** A reader looks at a screen for this long before he taps again. */
const READING_MS = 2000

/** From a tap on the first `target` with that text until `result` is drawn on the top page. */
export const timeTap = (page: Page, target: string, text: string, result: string) =>
  page.evaluate(
    async ({ target, text, result }) => {
      const places = [...document.querySelectorAll<HTMLElement>(`.page--top ${target}`)]
      const start = performance.now()
      places.find(({ textContent }) => textContent!.includes(text))!.click()
      do {
        await new Promise(resolve => requestAnimationFrame(resolve))
        if (performance.now() - start > 60_000)
          throw new Error(`"${text}" brought no ${result} within a minute`)
      } while (!document.querySelector(`.page--top ${result}`))
      return performance.now() - start
    },
    { target, text, result },
  )

/** Each in a fresh browser, so that no tab finds code that another one has loaded. */
async function visit<Figures>(
  url: string,
  storageState: Target['storageState'],
  measure: (page: Page) => Promise<Figures>,
) {
  const { page, close } = await openSlowPhone(storageState, url)
  try {
    await page.goto('/')
    await page.locator('.conversation').first().waitFor()
    await page.waitForTimeout(READING_MS)
    return await measure(page)
  } finally {
    await close()
  }
}

const timeTab = (text: string, result: string) => (page: Page) =>
  timeTap(page, '.tab-bar button', text, result)

async function timeIntelligence(page: Page) {
  const newsMs = await timeTab('情报', '.news-item')(page)
  await page.getByRole('tab', { name: '行情' }).click()
  await page.locator('.product-table').waitFor()
  await page.waitForTimeout(READING_MS)
  return { newsMs, chartMs: await timeTap(page, '.product-table tr', '牛腱子', '#price-chart canvas') }
}

/** The first visit of each tab, from the conversations. */
export async function measureTabs(url: string, storageState: Target['storageState'], runs: number) {
  const figures = []
  for (let run = 0; run < runs; run++)
    figures.push({
      ...(await visit(url, storageState, timeIntelligence)),
      businessMs: await visit(url, storageState, timeTab('经营', '.figure b:not(.is-awaited)')),
      myMs: await visit(url, storageState, timeTab('我的', '.who h1:not(:empty)')),
    })
  return medians(figures)
}
