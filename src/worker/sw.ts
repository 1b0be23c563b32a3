/**
 * The service worker: keeps the app's own files on the phone, so that it starts without waiting for a line. A new
 * build takes over as soon as it has come whole; pages of earlier ones find their files until the last has closed.
 */
import { PrecacheController } from 'workbox-precaching'
import { APP_CACHE, isPage } from '../shell/appCache'

declare const self: ServiceWorkerGlobalScope

const files: PrecacheController = new PrecacheController({
  cacheName: APP_CACHE,
  plugins: [
    {
      // What the page has fetched is in the browser's cache already; the rest gives way to what users wait for.
      requestWillFetch: async ({ request }) =>
        new Request(request, {
          cache: request.cache === 'reload' ? 'no-cache' : request.cache,
          priority: 'low',
        }),
      // Some servers answer with their start page for a file that is lost.
      cacheWillUpdate: async ({ request, response }) => {
        const isWanted = request.url.endsWith('.html') ? isOwnPage : isFile
        return response.ok && (await isWanted(response)) ? response : null
      },
    },
  ],
})
files.addToCacheList(self.__WB_MANIFEST)

const isFile = (response: Response) => !isPage(response)

/** A newer deployment may have replaced the page while the files of this one were on their way. */
async function isOwnPage(response: Response) {
  const [, start] = /<script type="module"[^>]* src="([^"]+)"/.exec(await response.clone().text()) ?? []
  return Boolean(start && files.getCacheKeyForURL(start))
}

/** The place of a file in the cache; none for what is not the app's. */
function findKey({ url, mode }: Request) {
  const { origin, pathname } = new URL(url)
  if (origin !== location.origin) return
  if (mode === 'navigate') return pathname === '/' ? files.getCacheKeyForURL('/index.html') : undefined
  // Names in `assets` hold their content's hash: those of earlier builds are not on this one's list.
  return pathname.startsWith('/assets/') ? url : files.getCacheKeyForURL(url)
}

/** As long as a page waits for it: then the line is dead, and the next try must not wait behind it. */
const RENEWAL_MS = 30_000
/** By their addresses, which name the old tokens. They are never stored. */
const renewals = new Map<string, Promise<Response>>()

function startRenewal({ url, headers }: Request) {
  const answer = fetch(url, { headers, cache: 'no-store' })
  const forget = () => void renewals.delete(url)
  renewals.set(url, answer)
  setTimeout(forget, RENEWAL_MS)
  answer.then(({ ok }) => ok || forget(), forget)
  return answer
}

/**
 * The gateway renews a login once. When the user closes the app before the answer has come, the next start asks the
 * same again, and gets that answer.
 */
const renewOnce = async (request: Request) =>
  (await (renewals.get(request.url) ?? startRenewal(request))).clone()

self.addEventListener('install', event => {
  void files.install(event)
  void self.skipWaiting()
})

self.addEventListener('activate', event => event.waitUntil(self.clients.claim()))

self.addEventListener('fetch', event => {
  const { request } = event
  if (new URL(request.url).searchParams.has('refreshToken')) {
    const answer = renewOnce(request)
    event.waitUntil(answer)
    return event.respondWith(answer)
  }
  const key = findKey(request)
  // Safari plays a sound only when it gets the part that it has asked for.
  if (!key || request.headers.has('range')) return
  const kept = caches.match(key, { cacheName: APP_CACHE, ignoreVary: true })
  event.respondWith(kept.then(response => response ?? fetch(request)))
})

/** A page has started, and names its first script: once it is of this build and alone, nobody needs earlier files. */
self.addEventListener('message', event => {
  async function forgetEarlierFiles() {
    const pages = await self.clients.matchAll({ includeUncontrolled: true, type: 'window' })
    const { installing, waiting } = self.registration
    if (pages.length > 1 || installing || waiting || !files.getCacheKeyForURL(event.data)) return
    await files.activate(event)
  }
  event.waitUntil(forgetEarlierFiles())
})
