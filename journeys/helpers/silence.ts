import type { Page } from '@playwright/test'

const PATIENCE_MS = 3000
const patiently = <Answer>(work: Promise<Answer>) =>
  Promise.race([work, new Promise<undefined>(resolve => setTimeout(resolve, PATIENCE_MS, undefined))])

/** Why a page answers the driver no more: another line to the browser tells what that page does. */
export async function explainSilence(page: Page) {
  const device = await page.context().newCDPSession(page)
  const ask = (expression: string) =>
    patiently(device.send('Runtime.evaluate', { expression, awaitPromise: true, returnByValue: true }))
  const place = await ask('`${location} ${document.querySelector(".page--top")?.dataset.route}`')
  if (place) {
    const isDrawn = Boolean(await ask('new Promise(requestAnimationFrame)'))
    return `${place.result.value} ${isDrawn ? 'answers: the driver waits.' : 'is no longer drawn.'}`
  }
  const browser = await page.context().browser()!.newBrowserCDPSession()
  const measure = async () => {
    const { processInfo } = await browser.send('SystemInfo.getProcessInfo')
    return processInfo.reduce((sum, { type, cpuTime }) => (type === 'renderer' ? sum + cpuTime : sum), 0)
  }
  const before = await measure()
  await page.waitForTimeout(1000)
  return (await measure()) - before > 0.2
    ? 'The page runs without an end.'
    : 'The page is idle, and held by the browser.'
}
