/** What the search bar and the filter panel of a list of documents make of its request. */
import type { ChoiceFilter, DocumentKind } from './documents'

export interface Filter {
  dates: string[]
  /** What is chosen, by the field that the gateway reads it from. */
  chosen: Record<string, (string | number)[]>
}

export interface ListQuery extends Filter {
  /** As the list's `blank` until something is typed. */
  keyword: string | null
  sortFlag: number | null
  /** A panel that waits for "确定" has been applied at least once. */
  isConfirmed?: boolean
}

type Filters = Pick<DocumentKind, 'choices' | 'parties' | 'timing' | 'untilConfirmed'>

export const emptyFilter = ({ choices, parties }: Filters): Filter => ({
  dates: [],
  chosen: Object.fromEntries([...choices, ...parties].map(({ field }) => [field, []])),
})

/** The filter that a list opens with: `partnerIds` are joined by commas. */
export function firstFilter(kind: Filters, partnerIds?: string): Filter {
  const filter = emptyFilter(kind)
  const partner = kind.parties.find(({ isPartner }) => isPartner)
  if (partner && partnerIds) filter.chosen[partner.field] = partnerIds.split(',')
  return filter
}

interface Timing {
  /** What a load takes from a panel that has not been confirmed. */
  load: (panel: Filter) => Partial<ListQuery>
  confirm: (panel: Filter) => Partial<ListQuery>
  /** What "重置" empties besides the panel. */
  reset: Partial<ListQuery>
  /** What stands for no text and no date. */
  blank: '' | null
}

export const timings = {
  /** The panel counts when it is confirmed. */
  onConfirm: {
    load: () => ({}),
    confirm: ({ dates, chosen }) => ({ dates, chosen: { ...chosen }, isConfirmed: true }),
    reset: { isConfirmed: true },
    blank: null,
  },
  /** Its choices count from the next load on, its dates when they are confirmed. */
  onNextLoad: {
    load: ({ chosen }) => ({ chosen: { ...chosen } }),
    confirm: ({ dates, chosen }) => ({ dates, chosen: { ...chosen } }),
    reset: { keyword: '', sortFlag: null },
    blank: '',
  },
} satisfies Record<string, Timing>

/** Whether the filter leaves documents out, whatever the search does. */
export const isFiltered = ({ dates, chosen }: Filter) =>
  [dates, ...Object.values(chosen)].some(values => values.length)

/** A choice of one goes only by "重置". */
export const takeChoice = ({ count }: ChoiceFilter, before: (string | number)[], tapped: number[]) =>
  count && !tapped.length ? before : tapped

export function toRequest(
  { choices, timing, untilConfirmed }: Filters,
  { keyword, sortFlag, dates, chosen, isConfirmed }: ListQuery,
) {
  const { blank } = timings[timing]
  const noDate = isConfirmed ? undefined : blank
  const values = choices
    .filter(({ count }) => count === 'value')
    .map(({ field }) => [field, chosen[field]![0] ?? null])
  return {
    keyword,
    sortFlag,
    businessDateStart: dates[0] ?? noDate,
    businessDateEnd: dates[1] ?? noDate,
    ...chosen,
    ...Object.fromEntries(values),
    ...(!isConfirmed && untilConfirmed),
  }
}
