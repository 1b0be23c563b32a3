import type { NewVersion } from '../../src/api/update.ts'
import { ok } from '../http.ts'
import type { Area } from '../sandbox.ts'

/** The update service: whoever runs the sandbox has its newest app. */
export const updates: Area = gateway => {
  gateway.post('/rest/queryNewVersion', c => ok(c, { hasNew: false } satisfies NewVersion))
}
