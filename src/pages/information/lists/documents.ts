/** The lists of documents are one screen: a table says what each has of its own. */
import type { ApiEnvelope, PageRequest } from '@/api/envelope'
import type { SortOption } from '../components/searchReport'

/** A filter by records that a chooser offers. */
export interface PartyFilter {
  label: string
  /** Where the gateway reads the ids. */
  field: string
  choose: (ids: string[]) => Promise<string[] | undefined>
}

export interface DocumentCard {
  title: string
  status: number
  number?: string
  /** Pairs of a label and its value, one or two beside each other. */
  lines: [label: string, value: string][][]
  footLabel: string
  footValue: string
}

// Methods, not fields: a list of orders is a list of documents, too.
export interface DocumentKind<Row extends object = object, Result = unknown> {
  /** What the search field asks for. */
  hint: string
  sorts: SortOption[]
  statuses: { value: number; label: string }[]
  statusField: string
  dateFields: [string, string]
  parties: PartyFilter[]
  load(query: PageRequest): Promise<ApiEnvelope<Result>>
  rowsOf(result: Result): Row[] | undefined
  /** What all found documents come to. */
  totalOf(result: Result): string
  totalLabel: string
  toCard(row: Row): DocumentCard
  viewRoute(row: Row): string
  newLabel: string
  newRoute: string
  /** The permission to write a new one. */
  newPermission: string
}

const ORDERS = [
  ['（由近到远）', '（由远到近）'],
  ['（由高到低）', '（由低到高）'],
]

/** The eight sorts of an order list; only the name of the amount differs. */
export const createSorts = (amount: string): SortOption[] =>
  ['业务日期', '最后修改日期', amount, '数量合计'].flatMap((name, index) =>
    ORDERS[index < 2 ? 0 : 1]!.map((Subtitle, step) => ({ type: index * 2 + step + 1, name, Subtitle })),
  )
