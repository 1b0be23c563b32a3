import { queryNewVersion } from '../../src/api/update.ts'
import type { Area } from '../sandbox.ts'

/** The update service: whoever runs the sandbox has its newest app. */
export const updates: Area = ({ open }) => open.serve(queryNewVersion, () => ({ hasNew: false }))
