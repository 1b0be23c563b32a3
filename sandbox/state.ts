import { createCalls } from './calls/state.ts'
import { createErp } from './erp/state.ts'
import { createFiles } from './files/state.ts'
import { createIm } from './im/create.ts'
import { createSocial } from './social/state.ts'
import { createInfo } from './info/state.ts'
import { createUac } from './uac/state.ts'

/** Everything that the sandbox remembers. One call makes a fresh one, so that each test starts from the same day. */
export function createState(now: () => number = Date.now) {
  const files = createFiles()
  return {
    now,
    uac: createUac(now),
    erp: createErp(),
    info: createInfo(now),
    files,
    social: createSocial(now),
    calls: createCalls(),
    im: createIm(now, files),
  }
}

export type State = ReturnType<typeof createState>
