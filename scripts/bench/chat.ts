import type { Page } from '@playwright/test'
import { signIn } from '../../journeys/helpers/session.ts'
import { openSlowPhone, type Target } from './loads.ts'
import { medians } from './median.ts'

const USER = '13800000001'
/** The group with years of messages in it. */
const LONG_CHAT = '华东牛肉行情交流'
const MESSAGES_BACK = 2000

/** What the phone of a signed-in user holds. */
export async function rememberUser(url: string): Promise<Target['storageState']> {
  const { page, close } = await openSlowPhone(undefined, url)
  try {
    await signIn(page, USER)
    await page.getByText(LONG_CHAT).waitFor()
    return await page.context().storageState({ indexedDB: true })
  } finally {
    await close()
  }
}

const openChat = (page: Page) =>
  page.evaluate(async name => {
    const row = [...document.querySelectorAll('.conversation')].find(({ textContent }) =>
      textContent!.includes(name),
    )
    const start = performance.now()
    ;(row as HTMLElement).click()
    while (!document.querySelector('.page--top [data-key]'))
      await new Promise(resolve => requestAnimationFrame(resolve))
    return performance.now() - start
  }, LONG_CHAT)

/** Pulls the chat back, a finger's length a frame, and notes the longest frame. */
const scrollBack = (page: Page) =>
  page.evaluate(async messages => {
    const scroller = document.querySelector('.page--top .scroller')!
    const frame = () => new Promise<number>(resolve => requestAnimationFrame(resolve))
    const frames: number[] = []
    const start = await frame()
    let last = start
    // A message is about 70 pixels high; the lower end is the beginning.
    while (-scroller.scrollTop < messages * 70 && last - start < 60_000) {
      scroller.scrollBy(0, -200)
      const now = await frame()
      frames.push(now - last)
      last = now
    }
    frames.sort((a, b) => b - a)
    return { longestFrameMs: frames[0]!, scrolledRows: -scroller.scrollTop / 70 }
  }, MESSAGES_BACK)

async function measureOnce(url: string, storageState: Target['storageState']) {
  const { page, readHeapMB, close } = await openSlowPhone(storageState, url)
  try {
    await page.goto('/')
    await page.getByText(LONG_CHAT).waitFor()
    await page.waitForTimeout(2000) // the app has settled, as it has when somebody reaches for a row
    const firstMs = await openChat(page)
    await page.goBack()
    await page.locator('.page--top .conversation').first().waitFor()
    const againMs = await openChat(page)
    const heapBefore = await readHeapMB()
    const scrolled = await scrollBack(page)
    return { firstMs, againMs, ...scrolled, heapGrowthMB: (await readHeapMB()) - heapBefore }
  } finally {
    await close()
  }
}

export async function measureChat(url: string, storageState: Target['storageState'], runs: number) {
  const figures = []
  for (let run = 0; run < runs; run++) figures.push(await measureOnce(url, storageState))
  return medians(figures)
}
