/** All registers share one screen, `RegisterList`. A `Register` describes what differs: its calls, filters and cards. */
import type { ApiEnvelope, PageRequest } from '@/api/envelope'
import type { Code, DeleteCheck, Figure } from '@/api/erp/shared'
import type { Route } from '@/pages'
import type { ListTotal } from '../components/ListHeader.vue'

/** What the user chose in a register's filter bar. */
export interface Filter {
  category: Code | null
  warehouse: string
  warehouseName: string
  sort: number | null
  /** The first and the last day of creation. */
  createTime: string[]
  /** 0 all, 1 not enabled, 2 enabled. */
  state: 0 | 1 | 2
  /** With the products that are out of stock. */
  isZero: boolean
  min: Figure
  max: Figure
}

export const emptyFilter = (): Filter => ({
  category: null,
  warehouse: '',
  warehouseName: '',
  sort: null,
  createTime: [],
  state: 0,
  isZero: true,
  min: '',
  max: '',
})

/** A search for a telephone number or a code. */
export const isNumeric = (search: string) => /^[\d\s+-]+$/.test(search)

export interface CategoryOption {
  label: string
  value: Code
}

export interface FilterFields {
  /** `all` names the choice of every category. */
  category?: { all: string; load: () => Promise<ApiEnvelope<CategoryOption[]>> }
  hasWarehouse?: boolean
  /** Which list of `pickerOptions` holds the sorts. */
  sort: string
  /** The titles of the panel's fields; without `date` there is no panel. */
  date?: string
  state?: string
  zero?: string
  range?: { title: string; check: (title: string, min: Figure, max: Figure) => string | undefined }
}

/** How a row is drawn. */
export interface Card {
  picture?: string
  /** The class of a glyph, in place of a picture. */
  icon?: string
  name: string
  /** Beside the name. */
  note?: string
  /** `isFigure`: what a row is looked up for, as its stock or its balance. Money is one anyway. */
  lines: { label: string; value: string | number; isPrice?: boolean; isFigure?: boolean }[]
}

// Its functions are declared as methods, so that TypeScript accepts a Register<GoodsRow> where a Register is expected.
export interface Register<Row extends object = object, Result = unknown> {
  /** What it holds: "商品". */
  name: string
  idField: string
  keywordField: 'keyword' | 'keyWord'
  /** The search field's placeholder, in the register and in a chooser. */
  hint: string
  chooserHint: string
  /** The chooser's button, when it is not "确认". */
  chooserButton?: string
  filterBar?: FilterFields
  /** The filter bar while the register serves as a chooser. */
  chooserFilterBar?: FilterFields
  load(query: PageRequest): Promise<ApiEnvelope<Result>>
  rowsOf(result: Result): Row[]
  /** The row that stands for all, for choosers where "all" is an answer. */
  allOf?(result: Result): Row
  totalsOf?(result: Result): ListTotal[]
  toQuery?(filter: Filter): object
  /** What every query of a chooser holds: only what can still be used. */
  chooserQuery?: object
  /** What that leaves out. */
  unusable?: '已禁用' | '未上架'
  toCard(row: Row): Card
  /** The forms for a new row, with the name that it begins with, and for a change. Without them `RegisterList` emits `add` and `edit` instead. */
  newRoute?(name?: string): Route
  editRoute?(row: Row): Route
  /** What a tap on the row opens. */
  viewRoute?(row: Row): Route
  checkDelete(row: Row): Promise<ApiEnvelope<DeleteCheck>>
  /** The heading over the records that forbid a delete, when they are not documents. */
  inTheWayTitle?: string
  remove(row: Row): Promise<ApiEnvelope>
  canRemove?(row: Row): boolean
}

/** How rows are chosen. */
export interface ChooserOptions {
  isMany: boolean
  /** What is chosen already. */
  checkedIds: (string | number)[] | string | number | null
  /** A first row stands for all of them. */
  hasAll?: boolean
  /** What is made on the way completes the choice. */
  endsWithNew?: boolean
}
