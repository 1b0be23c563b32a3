/** On a machine with few cores, test files share one worker: each starts with its own modules, storage and globals. */
import { afterAll, vi } from 'vitest'

vi.resetModules()
if (typeof window !== 'undefined') {
  localStorage.clear()
  sessionStorage.clear()
  document.body.className = ''
  // There is none until a file brings it.
  if (typeof IDBFactory !== 'undefined') window.indexedDB = new IDBFactory()
}

/** Code that an earlier file has left waiting must not wake up when a later one gets its line back. */
function endListeners(target: EventTarget) {
  const { addEventListener: listen, removeEventListener: forget } = target
  let heard: Parameters<typeof listen>[] = []
  target.addEventListener = (...what) => {
    heard.push(what)
    listen.apply(target, what)
  }
  target.removeEventListener = (...what) => {
    heard = heard.filter(([type, listener]) => type !== what[0] || listener !== what[1])
    forget.apply(target, what)
  }
  afterAll(() => {
    Object.assign(target, { addEventListener: listen, removeEventListener: forget })
    for (const what of heard) target.removeEventListener(...what)
  })
}
if (typeof window !== 'undefined') [window, document].forEach(endListeners)

/** The vendor's package of the messages would ask for its hosts until the worker ends. */
function endTimers(name: 'setTimeout' | 'setInterval') {
  const start = globalThis[name]
  const started: ReturnType<typeof setTimeout>[] = []
  const remember = (...what: Parameters<typeof setTimeout>) => {
    const timer = start(...what)
    started.push(timer)
    return timer
  }
  Object.assign(globalThis, { [name]: remember })
  afterAll(() => {
    Object.assign(globalThis, { [name]: start })
    started.forEach(clearTimeout)
  })
}
endTimers('setTimeout')
endTimers('setInterval')

// Before a test globals are restored by themselves, but what the last one has faked would stay for the next file.
afterAll(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})
