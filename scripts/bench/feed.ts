import type { Page } from '@playwright/test'
import { openSlowPhone, type Target } from './loads.ts'
import { medians } from './median.ts'

const MOMENTS = 300

/** Scrolls down the feed, a fast finger's length a frame, while its pages arrive. */
const scrollDown = (page: Page) =>
  page.evaluate(async wanted => {
    const moments = document.getElementsByClassName('feed-row')
    const list = moments[0]!.closest('.paging-list')!
    const isReached = () => (moments[wanted - 1]?.getBoundingClientRect().top ?? Infinity) < innerHeight
    const times: number[] = []
    do {
      times.push(await new Promise<number>(resolve => requestAnimationFrame(resolve)))
      list.scrollBy(0, 100)
    } while (!isReached() && times.at(-1)! - times[0]! < 120_000)
    const frames = times.slice(1).map((time, index) => time - times[index]!)
    return {
      moments: Math.min(moments.length, wanted),
      longestFrameMs: Math.max(...frames),
      // A frame of three ticks reads 50.1.
      slowFrames: frames.filter(frame => frame > 51).length,
    }
  }, MOMENTS)

async function measureOnce(url: string, storageState: Target['storageState']) {
  const { page, close } = await openSlowPhone(storageState, url)
  try {
    await page.goto('/')
    await page.getByRole('button', { name: '冻友圈' }).click()
    await page.locator('.moment').first().waitFor()
    await page.waitForTimeout(2000) // the first moments have been read
    return await scrollDown(page)
  } finally {
    await close()
  }
}

export async function measureFeed(url: string, storageState: Target['storageState'], runs: number) {
  const figures = []
  for (let run = 0; run < runs; run++) figures.push(await measureOnce(url, storageState))
  return medians(figures)
}
