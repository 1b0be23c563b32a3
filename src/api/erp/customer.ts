import type { Id, PageRequest, PageResult } from '../envelope'
import { get, post, postRead } from '../endpoint'
import type { Code, DeleteCheck, Figure, RecordKey } from './shared'

export interface CustomerQuery extends PageRequest {
  /** With a capital W, unlike the suppliers' search. */
  keyWord?: string | null
  /** At most one value of a customer category. */
  customerCategoryList?: Code[]
  /** By creation 1 oldest 2 newest first, by debt 3 down 4 up, by last order 5 oldest 6 newest first. */
  sortFlag?: number | null
  /** Empty for all, [1] enabled, [0] disabled. */
  isActive?: (0 | 1)[]
  createTimeStart?: string | null
  createTimeEnd?: string | null
  amountOwedMin?: Figure
  amountOwedMax?: Figure
}

/** A row with `customerId` is a customer; one with `id` alone is a supplier. */
export interface CustomerRow {
  customerId: string
  version?: number
  customerPic?: string | null
  customerName: string
  customerNo: string
  /** What the customer owes. */
  amountDesc: string
  checked?: boolean
}

export interface CustomerList {
  customerTotal?: number
  debtCustomerTotal?: number
  debtAmountTotalDesc?: string
  customerDisplayVos: PageResult<CustomerRow>
}

/** A delivery address; further fields of a saved one travel with it. */
export interface CustomerAddress {
  addressProvince?: string | null
  addressProvinceId?: Id | null
  addressCity?: string | null
  addressCityId?: Id | null
  addressDetail?: string | null
}

export interface CustomerRecord {
  id?: string
  version?: number
  customerPic?: string | null
  customerName: string | null
  /** Null: the gateway numbers it. */
  customerNo?: string | null
  customerTelephone?: string | null
  address: CustomerAddress[]
  /** The `customerCategoryList` value of a category. */
  customerCategory: Code | null
  /** What the customer owed at the start. */
  initialInfund?: Figure
  memo?: string | null
  defaultBusinessUserId?: string | null
  defaultBusinessUserName?: string | null
  contactPersonName?: string | null
  contactPersonWay?: string | null
  contactPersonBirthday?: string | null
  qq?: string | null
  email?: string | null
  bankCardNumber?: string | null
  isActive: 0 | 1 | boolean
  customerCategoryDesc?: string | null
  initialInfundDesc?: string | null
  amount?: number | null
  amountDesc?: string | null
  addressCount?: number | null
}

export const list = postRead<[CustomerQuery], CustomerList>('/erp/customer/queryCustomerByListWithPage')

export const load = get<[id: string], CustomerRecord>('/erp/customer/getCustomerDetails/:id')

export const loadAddresses = get<[id: string], { erpArchivesCustomerAddressList?: CustomerAddress[] } | null>(
  '/erp/customer/queryCustomerReceivingAddress/:id',
)

/** Answers `FOR_CALLER` when a customer of this name exists already. */
export const checkName = postRead<[CustomerRecord], null>('/erp/customer/saveOrEditCustomerCheck')

export const save = post<[CustomerRecord], null>('/erp/customer/saveOrEditCustomer')

export const checkDelete = postRead<[RecordKey], DeleteCheck>('/erp/customer/deleteCustomerCheck')

export const remove = post<[RecordKey], null>('/erp/customer/deleteCustomer')
