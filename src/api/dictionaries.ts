import { get, postRead } from './endpoint'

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

/** Each service lists its own dictionaries, by key. */
export const entries = {
  uac: get<[{ key: string }], DictEntry[]>('/uac/simple/getDictInCache'),
  social: get<[{ key: string }], DictEntry[]>('/social/simple/getDictInCache'),
  erp: get<[{ key: string }], DictEntry[]>('/erp/simple/getDictInCache'),
  info: get<[{ key: string }], DictEntry[]>('/info/simple/getDictInCache'),
}

export const countries = postRead<[{ category: string | number; isAddChina?: boolean }], Country[]>(
  '/erp/approval/noAuth/queryCountry',
)

export const plantNumbers = postRead<[{ category: string | number; country: string }], string[]>(
  '/erp/approval/noAuth/queryPlantNo',
)
