/** On a machine with few cores, test files share one worker: each starts with its own modules, storage and globals. */
import { afterAll, vi } from 'vitest'

vi.resetModules()
if (typeof window !== 'undefined') {
  localStorage.clear()
  sessionStorage.clear()
}
// Before a test this happens by itself, but what the last one has stubbed would stay for the next file.
afterAll(() => void vi.unstubAllGlobals())
