/** Customer categories. */
import type { PageRequest, PageResult } from '../envelope'
import { post } from '../endpoint'
import type { Code } from './shared'

export interface CustomerCategory {
  id: string
  version: number
  customerCategoryName: string
  /** How many customers it holds. */
  customerCategoryNameNumber?: number
  isDefault?: 0 | 1
  /** The value that customers carry as their `customerCategory`. */
  customerCategoryList: Code
}

export const list = post<[PageRequest & { keyword?: string | null }], PageResult<CustomerCategory>>(
  '/erp/category/queryChivescategoryListWithPage',
)
