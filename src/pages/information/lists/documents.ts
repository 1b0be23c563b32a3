/** The lists of documents are one screen: a table says what each has of its own. */
import type { ApiEnvelope, PageRequest } from '@/api/envelope'
import type { Route } from '@/pages'
import type { SortOption } from '../components/searchReport'

/** A filter by a few fixed values. */
export interface ChoiceFilter {
  label: string
  /** Where the gateway reads the chosen values. */
  field: string
  options: readonly { value: number; label: string }[]
}

/** A filter by records that a chooser offers. */
export interface PartyFilter {
  label: string
  /** Where the gateway reads the ids. */
  field: string
  choose: (ids: string[]) => Promise<string[] | undefined>
}

export interface DocumentCard {
  id: string
  title: string
  /** `type` colours it. */
  badge: { type: number; label: string }
  number?: string
  /** Pairs of a label and its value, one or two beside each other. */
  lines: [label: string, value: string | number][][]
  footLabel: string
  footValue: string
}

// Methods, not fields: a list of orders is a list of documents, too.
export interface DocumentKind<Row = unknown, Result = unknown> {
  /** What the search field asks for. */
  hint: string
  sorts: SortOption[]
  /** Where the gateway reads the first and the last business date. */
  dateFields: [string, string]
  choices: ChoiceFilter[]
  parties: PartyFilter[]
  load(query: PageRequest): Promise<ApiEnvelope<Result>>
  rowsOf(result: Result): Row[] | undefined
  toCard(row: Row): DocumentCard
  /** What all found documents come to; before the first answer of nothing. */
  totalsOf(result: Partial<Result>): [label: string, text: string][]
  viewPage: Route
  newLabel: string
  newRoute: Route
  /** The permission to write a new one. */
  newPermission?: string
}

/** The statuses of sales and purchases. */
export const orderStatuses = [
  { value: 10, label: '草稿' },
  { value: 20, label: '已过账' },
  { value: 30, label: '已结算' },
]

/** A settled order is as blue as a posted one. */
export const orderBadge = (status: number) => ({
  type: status === 30 ? 40 : status,
  label: orderStatuses.find(({ value }) => value === (status || 10))?.label ?? '',
})

const ORDERS = [
  ['（由近到远）', '（由远到近）'],
  ['（由高到低）', '（由低到高）'],
]

/** The eight sorts of an order list; only the name of the amount differs. */
export const createSorts = (amount: string): SortOption[] =>
  ['业务日期', '最后修改日期', amount, '数量合计'].flatMap((name, index) =>
    ORDERS[index < 2 ? 0 : 1]!.map((Subtitle, step) => ({ type: index * 2 + step + 1, name, Subtitle })),
  )
