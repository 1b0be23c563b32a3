import { httpGet, httpPost } from './http'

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

export type DictService = 'uac' | 'social' | 'erp' | 'info'

export const load = (service: DictService, key: string) =>
  httpGet<DictEntry[] | null>(`/${service}/simple/getDictInCache`, { key })

export const loadCountries = (category: string | number, isAddChina: boolean) =>
  httpPost<Country[] | null>('/erp/approval/noAuth/queryCountry', { category, isAddChina })

export const loadPlantNumbers = (category: string | number, country: string) =>
  httpPost<string[] | null>('/erp/approval/noAuth/queryPlantNo', { category, country })
