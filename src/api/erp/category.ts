/** Customer categories. */
import type { PageRequest, PageResult } from '../envelope'
import { get, post, postRead } from '../endpoint'
import type { Code, RecordKey } from './shared'

export interface CustomerCategory {
  id: string
  version?: number
  customerCategoryName: string
  /** How many customers it holds. */
  customerCategoryNameNumber?: number
  isDefault?: 0 | 1
  /** The value that customers carry as their `customerCategory`. */
  customerCategoryList: Code
}

export const list = postRead<[PageRequest & { keyword?: string | null }], PageResult<CustomerCategory>>(
  '/erp/category/queryChivescategoryListWithPage',
)

export interface CategoryRecord extends Partial<RecordKey> {
  /** The name. */
  dictValue: string
}

interface CategoryRelations {
  /** True: it holds no customer, and may be renamed or deleted. */
  isCheck: boolean
  displayVos: { customerId: string; customerName: string; customerNo: string }[]
}

export const checkRelations = get<[id: string], CategoryRelations>('/erp/category/getDeleteButtInfo/:id')

/** Answers `FOR_CALLER`, and saves nothing, when a category of this name exists already. */
export const save = post<[CategoryRecord], null>('/erp/simple/saveDict')

export const remove = post<[RecordKey], null>('/erp/category/deleteClientCategory')
