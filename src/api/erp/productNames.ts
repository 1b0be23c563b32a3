/** The standard names of the trade, to suggest while somebody types. */
import { postRead } from '../endpoint'
import type { Code } from './shared'

/** `businessCategory` holds the goods category here. */
export const products = postRead<[{ keyword: string; businessCategory: Code }], string[]>(
  '/erp/common/queryGoodName',
)

export interface Suggestions {
  goodNameList: string[]
  goodCountryList: string[]
}

export const productsAndCountries = postRead<[{ keyword: string }], Suggestions | null>(
  '/erp/common/querygoodCountryAndName',
)
