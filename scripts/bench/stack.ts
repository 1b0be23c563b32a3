import { waitForAllCode } from '../../journeys/helpers/code.ts'
import { openSlowPhone } from './loads.ts'

const PAGES = 200

/** How long a page on top takes to stand, and to go; and what 200 of them leave behind. */
export async function measureStack(url: string) {
  const { page, readHeapMB, close } = await openSlowPhone()
  try {
    await page.goto(`${url}/#/pages/dev/stack`)
    await page.getByText('heard: load show').waitFor()
    await waitForAllCode(page)
    const openAndClose = (times: number) =>
      page.evaluate(async count => {
        const frame = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        const top = () => document.querySelector('.page--top')!
        const until = async (isReached: () => boolean) => {
          while (!isReached()) await frame()
        }
        const opened: number[] = []
        const closed: number[] = []
        for (let i = 0; i < count; i++) {
          const below = top()
          let start = performance.now()
          ;[...below.querySelectorAll('button')].find(({ textContent }) => textContent === 'A&B=1#')!.click()
          await until(() => top() !== below && top().textContent!.includes('heard: load show'))
          opened.push(performance.now() - start)
          start = performance.now()
          history.back()
          await until(() => top() === below)
          closed.push(performance.now() - start)
        }
        const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!
        return { openMs: median(opened), backMs: median(closed) }
      }, times)
    const first = await openAndClose(10)
    const heapBefore = await readHeapMB()
    await openAndClose(PAGES)
    return { ...first, heapGrowthMB: (await readHeapMB()) - heapBefore }
  } finally {
    await close()
  }
}
