/** The app opened again: the phone has all of it, and its line is slow or gone. */
import { LINE, waitUntilDrawn } from './line.ts'
import { openSlowPhone, type Target } from './loads.ts'
import { medians } from './median.ts'

async function reopen(url: string, storageState: Target['storageState']) {
  const { page, devtools, close } = await openSlowPhone(storageState, url, 'allow')
  const open = async () => {
    await page.goto('/', { waitUntil: 'commit' })
    return waitUntilDrawn(page)
  }
  try {
    const firstMs = await open()
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}))
    await devtools.send('Network.enable')
    await devtools.send('Network.emulateNetworkConditions', LINE)
    const onLineMs = await open()
    await page.context().setOffline(true)
    return { firstMs, onLineMs, withoutLineMs: await open() }
  } finally {
    await close()
  }
}

export async function measureReopening(url: string, storageState: Target['storageState'], runs: number) {
  const all = []
  for (let run = 0; run < runs; run++) all.push(await reopen(url, storageState))
  return medians(all)
}
