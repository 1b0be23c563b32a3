/** On a machine with few cores, test files share one worker: each starts with its own modules, storage and globals. */
import { afterAll, vi } from 'vitest'

vi.resetModules()
if (typeof window !== 'undefined') {
  localStorage.clear()
  sessionStorage.clear()
  // There is none until a file brings it.
  if (typeof IDBFactory !== 'undefined') window.indexedDB = new IDBFactory()
}
// Before a test globals are restored by themselves, but what the last one has faked would stay for the next file.
afterAll(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})
