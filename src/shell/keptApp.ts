/** The app that the phone keeps, by its service worker (`src/worker`). Without one all works, but needs a line. */
import { APP_CACHE } from './appCache'
import { waitForRetry } from './network'

const WORKER = '/sw.js'
const UPDATE_MS = 3_600_000
const RETRY_MS = 60_000

async function fetchNewest() {
  const registration = await navigator.serviceWorker.getRegistration()
  return registration ? registration.update() : navigator.serviceWorker.register(WORKER)
}

/** Lets the worker forget earlier builds when no page runs them. */
const reportStart = ({ active }: ServiceWorkerRegistration) =>
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- That is for windows.
  active?.postMessage(document.querySelector<HTMLScriptElement>('script[type=module]')?.src)

/** Fetches this build for the next start, and each newer one as it comes. */
export async function keepApp() {
  if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return
  void navigator.serviceWorker.ready.then(reportStart)
  for (;;) {
    // Without a line there is nothing newer, and some private windows refuse it.
    await fetchNewest().catch(() => undefined)
    const registration = await navigator.serviceWorker.getRegistration()
    await waitForRetry(registration?.active ? UPDATE_MS : RETRY_MS)
  }
}

/** Starts again from the network, which may have a newer build than the phone. */
export async function restart() {
  await (await navigator.serviceWorker?.getRegistration())?.unregister()
  location.reload()
}

/** On localhost another project may have got the address since: this app's worker goes, so that it can be seen. */
export async function leaveForeignAddress() {
  if (!/^(localhost|127\.0\.0\.1)$/.test(location.hostname) || !navigator.serviceWorker?.controller) return
  const worker = await fetch(WORKER).then(
    response => response.text(),
    () => APP_CACHE,
  )
  if (worker.includes(APP_CACHE)) return
  await caches.delete(APP_CACHE)
  await restart()
}
