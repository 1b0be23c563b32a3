export interface TableColumn {
  title: string
  /** The field of a row that the column shows. */
  dataIndex: string
  textAlign?: 'left' | 'right' | 'center'
  titleTextAlign?: 'left' | 'right' | 'center'
  /** Pixels. */
  width?: number
  /** A tap on the title sorts by the column. */
  sort?: boolean
  /** It names what a tap on the row opens. */
  isLink?: boolean
}

export interface TableRow {
  key?: string | number
  /** Rows that unfold under this one. */
  children?: TableRow[]
  [field: string]: unknown
}

export interface TableSort {
  sortName: string
  sortType: 'asc' | 'desc'
}

/** "1,234.50", "¥80" and "4.04%" count as the numbers that they show. */
const numberOf = (text: string) => Number(text.replace(/^[￥¥]|,|%$|kg$/g, ''))

export function sortRows(rows: readonly TableRow[], { sortName, sortType }: TableSort) {
  const compare = (one: TableRow, other: TableRow) => {
    const [left, right] = [String(one[sortName] ?? ''), String(other[sortName] ?? '')] as const
    const difference = numberOf(left) - numberOf(right)
    return Number.isNaN(difference) ? left.localeCompare(right, 'zh-CN') : difference
  }
  return [...rows].sort((one, other) => (sortType === 'asc' ? compare(one, other) : compare(other, one)))
}
