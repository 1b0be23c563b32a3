/** Customer categories. */
import type { PageRequest, PageResult } from '../envelope'
import { httpPost } from '../http'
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

export const list = (query: PageRequest & { keyword?: string | null } = { pageNum: 1, pageSize: 1000 }) =>
  httpPost<PageResult<CustomerCategory>>('/erp/category/queryChivescategoryListWithPage', query)
