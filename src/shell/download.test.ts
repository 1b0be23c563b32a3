import { afterEach, beforeEach, expect, test, vi } from 'vitest'

let code: typeof import('./download')
/** The newest request for each file, answered by hand. */
let requests: Map<string, { answer: (response?: Response) => void; signal: AbortSignal; cache?: string }>
const runImport = vi.fn(async () => 'module')

const load = (...files: string[]) => code.importWhenFetched(runImport, files)
const outcome = (loading: Promise<string>) => loading.catch(() => 'failed')
const answer = (file: string, response?: Response) => requests.get(`/${file}`)!.answer(response)

beforeEach(async () => {
  vi.resetModules()
  runImport.mockClear()
  code = await import('./download')
  requests = new Map()
  vi.stubGlobal(
    'fetch',
    (file: string, { signal, cache }: { signal: AbortSignal; cache?: string }) =>
      new Promise((resolve, reject) => {
        signal.addEventListener('abort', reject)
        requests.set(file, { signal, cache, answer: (response = new Response('code')) => resolve(response) })
      }),
  )
})
afterEach(() => vi.useRealTimers())

const hotelPage = { headers: { 'content-type': 'text/html' } }

/** The file is asked for twice, as the first answer may come from the cache. */
async function answerWrongly(init: ResponseInit) {
  answer('part.js', new Response('', init))
  await vi.waitFor(() => expect(requests.get('/part.js')!.cache).toBe('reload'))
  answer('part.js', new Response('', init))
}

test.each([
  ['is gone', () => answerWrongly({ status: 404 })],
  ["is a hotel's page", () => answerWrongly(hotelPage)],
  ['stalls', () => vi.advanceTimersByTimeAsync(20_000)],
])('nothing is imported when one file %s, and the next try works', async (_, spoil) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const first = outcome(load('page.js', 'part.js'))
  answer('page.js')
  await new Promise(resolve => setImmediate(resolve))
  await spoil()
  expect(await first).toBe('failed')
  expect(runImport).not.toHaveBeenCalled()

  const second = load('page.js', 'part.js')
  answer('page.js')
  answer('part.js')
  expect(await second).toBe('module')
})

test('what index.html has asked for is not asked for again, unless it was lost or takes long', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const firstFiles = {
    '/page.js': Promise.resolve(new Response('code')),
    '/part.js': Promise.reject(new Error('offline')),
    '/login.js': Promise.resolve(new Response('', hotelPage)),
    '/slow.js': new Promise(() => {}),
  }
  vi.stubGlobal('firstFiles', firstFiles)
  vi.resetModules()
  code = await import('./download')
  const loading = load('page.js', 'part.js', 'login.js', 'slow.js')
  await vi.advanceTimersByTimeAsync(1000)
  expect([...requests.keys()].sort()).toEqual(['/login.js', '/part.js'])
  answer('part.js')
  answer('login.js')
  await vi.advanceTimersByTimeAsync(15_000)
  // Past the cache, in which the first request still waits.
  expect(requests.get('/slow.js')!.cache).toBe('reload')
  answer('slow.js')
  expect(await loading).toBe('module')
})

test("a hotel's page that has stayed in the cache is replaced", async () => {
  const loading = load('part.js')
  answer('part.js', new Response('', hotelPage))
  await vi.waitFor(() => expect(requests.get('/part.js')!.cache).toBe('reload'))
  answer('part.js')
  expect(await loading).toBe('module')
})

test('fetching ahead gives way to a tap, and keeps what the tap needs too', async () => {
  const ahead = outcome(code.importAhead(() => load('news.js', 'shared.js')))
  const { signal } = requests.get('/shared.js')!
  const tapped = load('sale.js', 'shared.js')
  expect([await ahead, signal.aborted]).toEqual(['failed', false])

  void outcome(code.importAhead(() => load('my.js')))
  answer('shared.js')
  await new Promise(resolve => setTimeout(resolve))
  expect(requests.has('/my.js')).toBe(false)
  answer('sale.js')
  expect(await tapped).toBe('module')
  await vi.waitFor(() => answer('my.js'))
})
