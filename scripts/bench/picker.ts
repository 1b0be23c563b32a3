import type { Page } from '@playwright/test'
import { openSlowPhone, type Target } from './loads.ts'
import { medians } from './median.ts'

/** From the tap on "发起群聊" to the first friend; then a letter of the index bar, and a tick, each after a glance. */
const openAndTick = (page: Page) =>
  page.evaluate(async () => {
    const find = (selector: string) => document.querySelector<HTMLElement>(`.page--top ${selector}`)
    const nextFrame = () => new Promise(resolve => requestAnimationFrame(resolve))
    /** In a frame's callbacks: once that frame is drawn. */
    const drawn = () =>
      new Promise(resolve => {
        const { port1, port2 } = new MessageChannel()
        port1.addEventListener('message', resolve)
        port1.start()
        port2.postMessage(0)
      })
    async function timeTap(control: string, result: string) {
      const start = performance.now()
      find(control)!.click()
      while (!find(result)) await nextFrame()
      await drawn()
      const ms = performance.now() - start
      await new Promise(resolve => setTimeout(resolve, 1000))
      return ms
    }
    const lastGroup = '.van-index-bar section:last-of-type'
    return {
      openMs: await timeTap('[role=menuitem]', '.van-index-bar li'),
      letterMs: await timeTap('.van-index-bar__index:last-child', `${lastGroup} li`),
      tickMs: await timeTap(`${lastGroup} li`, '.circle.checked'),
    }
  })

async function measureOnce(url: string, storageState: Target['storageState']) {
  const { page, close } = await openSlowPhone(storageState, url)
  try {
    await page.goto('/')
    await page.locator('.conversations').getByLabel('更多').click()
    await page.waitForTimeout(2000) // a glance at the conversations
    return await openAndTick(page)
  } finally {
    await close()
  }
}

export async function measurePicker(url: string, storageState: Target['storageState'], runs: number) {
  const figures = []
  for (let run = 0; run < runs; run++) figures.push(await measureOnce(url, storageState))
  return medians(figures)
}
