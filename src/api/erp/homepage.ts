/** Which statistic cards the organisation's business home shows. */
import { get, post } from '../endpoint'

export const HomeCard = {
  profitLoss: 10,
  operations: 20,
  funds: 30,
  sales: 40,
  purchases: 50,
  stock: 60,
} as const

/** A `HomeCard`; empty for no card. */
export type ModuleType = string | number | null

export interface HomepageConfig {
  /** Absent while the organisation has never saved one. */
  id?: string
  version?: number
  moduleType1?: ModuleType
  moduleType2?: ModuleType
  moduleType3?: ModuleType
  moduleType4?: ModuleType
  moduleType5?: ModuleType
}

export const load = get<[], HomepageConfig | null>('/erp/home/homePage/inquireConfig')

export const save = post<[HomepageConfig], null>('/erp/home/homePage/saveOrEditInquireConfig')
