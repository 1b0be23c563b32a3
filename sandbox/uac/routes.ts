import type { Area } from '../sandbox.ts'

export const uac: Area = () => {}
