/** The code lists that every organisation shares: dictionaries, countries, plants, specifications. */
import { httpGet, httpPost } from '../http'

export interface DictEntry {
  dictKey: string | number
  dictValue: string
}

export type ErpDictionary = 'goods_category' | 'goods_country' | 'lean_ratio' | 'homepage_module_type'

export interface Country {
  country: number
  countryName: string
}

/** A first specification with the second ones under it. */
export interface Standard {
  standard1: string
  standard2: string[]
}

export const entries = (key: ErpDictionary) => httpGet<DictEntry[]>('/erp/simple/getDictInCache', { key })

/** An empty category asks for every country. */
export const countries = (query: { category: string | number; isAddChina: boolean }) =>
  httpPost<Country[]>('/erp/approval/noAuth/queryCountry', query)

export const plantNumbers = (query: { category: string | number; country: string | number }) =>
  httpPost<string[]>('/erp/approval/noAuth/queryPlantNo', query)

export const standards = (country: string | number) =>
  httpPost<Standard[]>('/erp/approval/noAuth/queryStandardByCountry', { country })
