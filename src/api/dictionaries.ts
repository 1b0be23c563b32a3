import { get, post } from './endpoint'

export interface DictEntry {
  dictKey: string | number
  dictValue: string
  dictName?: string
  dictNameEn?: string
}

export interface Country {
  country: string
  countryName: string
}

/** The country whose goods have no plant numbers, and are only traded spot. */
export const CHINA = 6

export type DictService = 'uac' | 'social' | 'erp' | 'info'

const entriesOf = (service: DictService) =>
  get<[{ key: string }], DictEntry[] | null>(`/${service}/simple/getDictInCache`)

/** Each service lists its own dictionaries, by key. */
export const entries = {
  uac: entriesOf('uac'),
  social: entriesOf('social'),
  erp: entriesOf('erp'),
  info: entriesOf('info'),
}

export const countries = post<[{ category: string | number; isAddChina?: boolean }], Country[] | null>(
  '/erp/approval/noAuth/queryCountry',
)

export const plantNumbers = post<[{ category: string | number; country: string }], string[] | null>(
  '/erp/approval/noAuth/queryPlantNo',
)
