/** The specifications that goods of a country come in. */
import { httpPost } from '../http'

/** A first specification with the second ones under it. */
export interface StandardEntry {
  standard1: string
  standard2: string[]
}

export const list = (country: string | number) =>
  httpPost<StandardEntry[]>('/erp/approval/noAuth/queryStandardByCountry', { country })
