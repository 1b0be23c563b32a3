/** Money accounts: cash, WeChat, Alipay, bank accounts. */
import type { PageRequest, PageResult } from '../envelope'
import { gatewayPath, httpGet, httpPost } from '../http'
import type { DeleteCheck, Figure, RecordKey } from './shared'

export interface AccountRow {
  id: string
  version: number
  accountName: string
  accountCode: string
  /** The balance. */
  accountDesc: string
  /** 0: it came with the organisation and stays. */
  isDeletable: 0 | 1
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

export const list = (query: PageRequest & { keyword?: string | null }) =>
  httpPost<PageResult<AccountRow>>('/erp/account/queryAccountListWithPage', query)

export const load = (id: string) => httpGet<AccountRecord>(gatewayPath`/erp/account/queryAccountDetail/${id}`)

export const save = (record: AccountRecord) => httpPost<null>('/erp/account/saveOrEditAccount', record)

export const checkDelete = (key: RecordKey) => httpPost<DeleteCheck>('/erp/account/deleteAccountCheck', key)

export const remove = (key: RecordKey) => httpPost<null>('/erp/account/deleteAccount', key)
