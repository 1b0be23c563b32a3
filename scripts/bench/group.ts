import type { Page } from '@playwright/test'
import { CROWD_NAME } from '../../sandbox/im/samples/crowd.ts'
import { openSlowPhone, type Target } from './loads.ts'
import { medians } from './median.ts'

/** From a tap to the frame that shows so many member tiles, and the longest frame on the way. */
const timeTap = (page: Page, selector: string, tiles: number) =>
  page.evaluate(
    async ([control, count]) => {
      const start = performance.now()
      let last = start
      let longestFrameMs = 0
      document.querySelector<HTMLElement>(`.page--top ${control}`)!.click()
      while (document.querySelectorAll('.page--top .member-tile').length < count) {
        await new Promise(resolve => requestAnimationFrame(resolve))
        longestFrameMs = Math.max(longestFrameMs, performance.now() - last)
        last = performance.now()
      }
      return { ms: last - start, longestFrameMs }
    },
    [selector, tiles] as const,
  )

async function measureOnce(url: string, storageState: Target['storageState']) {
  const { page, close } = await openSlowPhone(storageState, url)
  try {
    await page.goto('/')
    await page.getByText(CROWD_NAME).click()
    await page.waitForTimeout(2000) // a glance at the chat
    const opened = await timeTap(page, '[aria-label="菜单"]', 19)
    const unfolded = await timeTap(page, '.more', 500)
    return { openMs: opened.ms, longestFrameMs: unfolded.longestFrameMs }
  } finally {
    await close()
  }
}

export async function measureGroup(url: string, storageState: Target['storageState'], runs: number) {
  const figures = []
  for (let run = 0; run < runs; run++) figures.push(await measureOnce(url, storageState))
  return medians(figures)
}
