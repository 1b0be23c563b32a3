/** Money accounts: cash, WeChat, Alipay, bank accounts. */
import type { PageRequest, PageResult } from '../envelope'
import { get, post, postRead } from '../endpoint'
import type { DeleteCheck, Figure, RecordKey } from './shared'

export interface AccountRow {
  id: string
  version?: number
  accountName: string
  accountCode: string
  /** The balance. */
  accountDesc: string
  /** 0: it came with the organisation and stays. */
  isDeletable?: 0 | 1
  checked?: boolean
}

export interface AccountRecord {
  id?: string
  version?: number
  accountName: string | null
  initAmount?: Figure
  /** Null: the gateway numbers it. */
  accountCode?: string | null
}

export const list = postRead<[PageRequest & { keyword?: string | null }], PageResult<AccountRow>>(
  '/erp/account/queryAccountListWithPage',
)

export const load = get<[id: string], AccountRecord>('/erp/account/queryAccountDetail/:id')

export const save = post<[AccountRecord], null>('/erp/account/saveOrEditAccount')

export const checkDelete = postRead<[RecordKey], DeleteCheck>('/erp/account/deleteAccountCheck')

export const remove = post<[RecordKey], null>('/erp/account/deleteAccount')
