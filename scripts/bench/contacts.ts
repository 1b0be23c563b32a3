import type { Page } from '@playwright/test'
import { openSlowPhone, type Target } from './loads.ts'
import { medians } from './median.ts'

const FRAMES = 300

/** From the tap on the side bar to the first friend; then down the list, a fast finger's length a frame. */
const openAndScroll = (page: Page) =>
  page.evaluate(async count => {
    const nextFrame = () => new Promise<number>(resolve => requestAnimationFrame(resolve))
    const start = performance.now()
    document.querySelector<HTMLElement>('[aria-label^="通讯录"]')!.click()
    while (!document.querySelector('.friend-rows li')) await nextFrame()
    const openMs = performance.now() - start

    await new Promise(resolve => setTimeout(resolve, 1000)) // a glance at the first rows
    const list = document.querySelector('.friend-rows')!
    const times: number[] = []
    while (times.length < count) {
      times.push(await nextFrame())
      list.scrollBy(0, 100)
    }
    const frames = times.slice(1).map((time, index) => time - times[index]!)
    // A frame of three ticks reads 50.1.
    return { openMs, longestFrameMs: Math.max(...frames), slowFrames: frames.filter(ms => ms > 51).length }
  }, FRAMES)

async function measureOnce(url: string, storageState: Target['storageState']) {
  const { page, close } = await openSlowPhone(storageState, url)
  try {
    await page.goto('/')
    await page.locator('.conversation').first().waitFor()
    await page.waitForTimeout(2000) // a glance at the conversations
    return await openAndScroll(page)
  } finally {
    await close()
  }
}

export async function measureContacts(url: string, storageState: Target['storageState'], runs: number) {
  const figures = []
  for (let run = 0; run < runs; run++) figures.push(await measureOnce(url, storageState))
  return medians(figures)
}
