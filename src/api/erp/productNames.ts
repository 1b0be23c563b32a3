/** The standard names of the trade, to suggest while somebody types. */
import { post } from '../endpoint'
import type { Code } from './shared'

/** `businessCategory` holds the goods category here. */
export const products = post<[{ keyword: string; businessCategory: Code }], string[]>(
  '/erp/common/queryGoodName',
)

export interface Suggestions {
  goodNameList: string[]
  goodCountryList: string[]
}

export const productsAndCountries = post<[{ keyword: string }], Suggestions | null>(
  '/erp/common/querygoodCountryAndName',
)
