import type { Page } from '@playwright/test'
import { openSlowPhone, type Target } from './loads.ts'
import { medians } from './median.ts'

/** A reader looks at a screen for this long before he taps again. */
const READING_MS = 2000

/** From a tap on the first `target` with that text until `result` is drawn on the top page. */
const timeTap = (page: Page, target: string, text: string, result: string) =>
  page.evaluate(
    async ({ target, text, result }) => {
      const places = [...document.querySelectorAll<HTMLElement>(`.page--top ${target}`)]
      const start = performance.now()
      places.find(({ textContent }) => textContent!.includes(text))!.click()
      do await new Promise(resolve => requestAnimationFrame(resolve))
      while (!document.querySelector(`.page--top ${result}`))
      return performance.now() - start
    },
    { target, text, result },
  )

async function measureOnce(url: string, storageState: Target['storageState']) {
  const { page, close } = await openSlowPhone(storageState, url)
  try {
    await page.goto('/')
    await page.locator('.conversation').first().waitFor()
    await page.waitForTimeout(READING_MS)
    const newsMs = await timeTap(page, '.tab-bar button', '情报', '.news-item')
    await page.getByRole('tab', { name: '行情' }).click()
    await page.locator('.product-table').waitFor()
    await page.waitForTimeout(READING_MS)
    const chartMs = await timeTap(page, '.product-table tr', '牛腱子', '#price-chart canvas')
    return { newsMs, chartMs }
  } finally {
    await close()
  }
}

export async function measureIntelligence(url: string, storageState: Target['storageState'], runs: number) {
  const figures = []
  for (let run = 0; run < runs; run++) figures.push(await measureOnce(url, storageState))
  return medians(figures)
}
