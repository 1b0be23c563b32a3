/** Warehouses and shops that hold stock. */
import type { PageRequest } from '../envelope'
import { gatewayPath, httpGet, httpPost } from '../http'
import type { DeleteCheck, Figure, RecordKey } from './shared'

export interface StorageQuery extends PageRequest {
  keyWord?: string | null
  inventoryWeightMin?: Figure
  inventoryWeightMax?: Figure
  createTimeStart?: string | null
  createTimeEnd?: string | null
  /** By creation 1 oldest 2 newest first, by stock 3 down 4 up. */
  sortFlag?: number | null
  /** Counts the stock of this goods or combination only. */
  goodsId?: string | null
}

export interface StorageRow {
  /** Empty in the row that stands for all warehouses. */
  id: string
  version?: number
  storageName: string
  storageCode?: string
  inventoryQuantityDesc?: string
  /** 0: it came with the organisation and stays. */
  isDeletable?: 0 | 1
  checked?: boolean
}

export interface StorageList {
  storageTotal?: number
  totalInventoryQuantityDesc?: string
  displayVoPageInfo?: { list: StorageRow[]; total?: number; hasNextPage?: boolean }
}

export interface StorageRecord {
  id?: string
  version?: number
  storageName: string | null
  storageFullName?: string | null
  /** Null: the gateway numbers it. */
  storageCode?: string | null
  addressProvince?: string | null
  addressProvinceId?: number | null
  addressCity?: string | null
  addressCityId?: number | null
  addressDetail?: string | null
}

export const list = (query: StorageQuery) =>
  httpPost<StorageList>('/erp/storage/queryStorageListWithPage', query)

export const load = (id: string) => httpGet<StorageRecord>(gatewayPath`/erp/storage/queryStorageDetail/${id}`)

export const save = (record: StorageRecord) => httpPost<null>('/erp/storage/saveOrEditStorage', record)

export const checkDelete = (key: RecordKey) => httpPost<DeleteCheck>('/erp/storage/deleteStorageCheck', key)

export const remove = (key: RecordKey) => httpPost<null>('/erp/storage/deleteStorage', key)
