/** The specifications that goods of a country come in. */
import { postRead } from '../endpoint'

/** A first specification with the second ones under it. */
export interface StandardEntry {
  standard1: string
  standard2: string[]
}

export const list = postRead<[{ country: string | number }], StandardEntry[]>(
  '/erp/approval/noAuth/queryStandardByCountry',
)
