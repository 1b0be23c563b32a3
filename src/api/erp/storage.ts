/** Warehouses and shops that hold stock. */
import type { Id, PageRequest, PageResult } from '../envelope'
import { get, post, postRead } from '../endpoint'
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
  displayVoPageInfo: PageResult<StorageRow>
}

export interface StorageRecord {
  id?: string
  version?: number
  storageName: string | null
  storageFullName?: string | null
  /** Null: the gateway numbers it. */
  storageCode?: string | null
  addressProvince?: string | null
  addressProvinceId?: Id | null
  addressCity?: string | null
  addressCityId?: Id | null
  addressDetail?: string | null
}

export const list = postRead<[StorageQuery], StorageList>('/erp/storage/queryStorageListWithPage')

export const load = get<[id: string], StorageRecord>('/erp/storage/queryStorageDetail/:id')

export const save = post<[StorageRecord], null>('/erp/storage/saveOrEditStorage')

export const checkDelete = postRead<[RecordKey], DeleteCheck>('/erp/storage/deleteStorageCheck')

export const remove = post<[RecordKey], null>('/erp/storage/deleteStorage')
