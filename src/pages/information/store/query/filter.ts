/** The filter bar of the inventory query, and what it makes of the request. */
import type { InventoryQuery } from '@/api/erp/inventory'
import type { Code } from '@/api/erp/shared'

export interface InventoryFilter {
  /** Empty for all, like the warehouse. */
  category: Code | null
  warehouse: string | null
  warehouseName: string
  sort: number | null
  createTime: string[] | null
  /** 1 enabled, 0 not enabled. */
  state: 0 | 1 | null
  /** What has no stock is listed, too. */
  isZero: boolean
}

export const emptyFilter = (): InventoryFilter => ({
  category: null,
  warehouse: null,
  warehouseName: '',
  sort: null,
  createTime: [],
  state: null,
  isZero: true,
})

const listOf = <Choice>(choice: Choice | null) => (choice === null || choice === '' ? [] : [choice])

export const toQuery = (filter: InventoryFilter): Partial<InventoryQuery> => ({
  goodsCategorys: listOf(filter.category),
  storageIds: listOf(filter.warehouse),
  sortFlag: filter.sort,
  isZero: filter.isZero ? 1 : 0,
  onSale: filter.state,
  createTimeStart: filter.createTime?.[0] ?? '',
  createTimeEnd: filter.createTime?.[1] ?? '',
})

/** Until the filter is first changed, only what is enabled is listed. */
export const firstQuery = { ...toQuery(emptyFilter()), sortFlag: 0, onSale: 1 } as const
