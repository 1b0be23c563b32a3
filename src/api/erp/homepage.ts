/** Which statistic cards the organisation's business home shows. */
import { get, post } from '../endpoint'

/** 10 profit and loss, 20 operations, 30 funds, 40 sales, 50 purchases, 60 stock; empty for no card. */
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
