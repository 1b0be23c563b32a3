import type { PageRequest, PageResult } from '../envelope'
import { get, post, postRead } from '../endpoint'
import type { DeleteCheck, Figure, RecordKey } from './shared'

export interface SupplierQuery extends PageRequest {
  keyword?: string | null
  /** By creation 1 oldest 2 newest first, by debt 3 down 4 up, by last purchase 5 oldest 6 newest first. */
  sortFlag?: number | null
  /** Empty for all, [1] enabled, [0] disabled. */
  isActive?: (0 | 1)[]
  createTimeStart?: string | null
  createTimeEnd?: string | null
  amountOwedMin?: Figure
  amountOwedMax?: Figure
}

export interface SupplierRow {
  id: string
  version?: number
  supplierPic?: string | null
  supplierName: string
  supplierNo: string
  /** What is owed to the supplier. */
  amountDesc: string
  checked?: boolean
}

export interface SupplierList {
  supplierTotal?: number
  debtSupplierTotal?: number
  debtAmountTotalDesc?: string
  supplierDisplayVos: PageResult<SupplierRow>
}

export interface SupplierRecord {
  id?: string
  version?: number
  supplierPic?: string | null
  supplierName: string | null
  /** Null: the gateway numbers it. */
  supplierNo?: string | null
  supplierTelephone?: string | null
  supplierAddress?: string | null
  /** What was owed to the supplier at the start. */
  initialPayment?: Figure
  memo?: string | null
  contactPersonName?: string | null
  legalRepresentative?: string | null
  bankName?: string | null
  bankCardNumber?: string | null
  email?: string | null
  postalCode?: string | null
  faxNo?: string | null
  isActive: 0 | 1 | boolean
  initialPaymentDesc?: string | null
  amount?: number | null
  amountDesc?: string | null
}

export const list = postRead<[SupplierQuery], SupplierList>('/erp/supplier/querySupplierByListWithPage')

export const load = get<[id: string], SupplierRecord>('/erp/supplier/supplierDetails/:id')

/** Answers `FOR_CALLER` when a supplier of this name exists already. */
export const checkName = postRead<[SupplierRecord], null>('/erp/supplier/saveOrEditSupplierCheck')

export const save = post<[SupplierRecord], null>('/erp/supplier/saveOrEditSupplier')

export const checkDelete = postRead<[RecordKey], DeleteCheck>('/erp/supplier/deleteSupplierCheck')

export const remove = post<[RecordKey], null>('/erp/supplier/deleteSupplier')
