/** On a machine with few cores, test files share one worker: each starts with its own modules and storage. */
import { vi } from 'vitest'

vi.resetModules()
if (typeof window !== 'undefined') {
  localStorage.clear()
  sessionStorage.clear()
}
