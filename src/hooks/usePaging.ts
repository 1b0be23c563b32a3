import { reactive } from 'vue'
import type { ApiEnvelope, PageResult } from '@/api/envelope'
import { reportUnexpected } from '@/shell/expected'
import { createLatest } from '@/utils/latest'
import { checkAnswer, type RefusalOptions } from '@/utils/refusals'
import { retryOnline } from './retryOnline'
import { useSeen } from './useSeen'

export interface Page {
  /** From 1. */
  pageNum: number
  pageSize: number
}

type Load<Result> = (page: Page) => Promise<ApiEnvelope<Result>>
/** The rows of a page; with `hasNextPage` where their number doesn't tell whether more follow. */
type Rows<Row> = Row[] | { list?: Row[] | null; hasNextPage?: boolean | null } | null | undefined

interface Options extends RefusalOptions {
  pageSize?: number
  /** False for an endpoint without paging, which answers the whole list. */
  isPaged?: boolean
  /** False when nothing loads before the screen asks. */
  isAutomatic?: boolean
  /** The user types into the rows, or ticks them: none of an earlier visit may stand there first. */
  isEdited?: boolean
  /** The field that tells the rows apart; empty when none does. */
  rowKey?: string
}

/** The rows that a list has loaded so far, and what it is doing. `PagingList` draws it. */
export interface Paging<Row> {
  rows: Row[]
  /** `waiting`: there may be more. */
  state: 'waiting' | 'loading' | 'failed' | 'complete'
  /** How many pages the rows came in. */
  pages: number
  /** With the totals that came with the rows. */
  isOutdated: boolean
  /** What an earlier visit was answered stands there until the new answer comes, be it an empty list. */
  isSeen: boolean
  isStale: boolean
  /** Changes with every new list: the reader starts at its top. */
  edition: number
  readonly isAutomatic: boolean
  readonly rowKey: string
  /** Starts again with the first page. The rows of another query go when that fails. */
  reload: (isSameQuery?: boolean) => Promise<void>
  /** Reloads the pages read so far with the same query, and keeps the scroll position. */
  refresh: () => Promise<void>
  /** The next page, or the one that failed. */
  loadNext: () => Promise<void>
  /** For the user's tap: he reads why the gateway refuses, also where the list loads silently. */
  retry: () => Promise<void>
  /** Takes out rows that the gateway no longer lists. It is asked only while an older answer is on its way. */
  drop: (isGone: (row: Row) => boolean) => void
}

function toPart<Row>(page: Rows<Row>, pageSize: number) {
  const { list, hasNextPage } = Array.isArray(page) ? { list: page, hasNextPage: null } : (page ?? {})
  const rows = list ?? []
  return { rows, hasMore: hasNextPage ?? rows.length >= pageSize }
}

/** What others add at the top meanwhile pushes rows on to the next page. */
function withoutShown<Row extends object>(rows: Row[], shown: Row[], rowKey: string) {
  const idOf = (row: Row) => row[rowKey as keyof Row] ?? row
  const ids = new Set(shown.map(idOf))
  return rows.filter(row => !ids.has(idOf(row)))
}

/**
 * The loader of every list: `usePaging(page => goods.query({ ...query, ...page }))`.
 * `read` takes the rows from an answer that holds more than them, and may keep the rest (totals, say):
 * it sees accepted answers only, and never an outdated one.
 */
export function usePaging<Row extends object>(
  load: Load<PageResult<Row> | null>,
  options?: Options & { read?: undefined },
): Paging<Row>
export function usePaging<Row extends object, Result>(
  load: Load<Result>,
  options: Options & { read: (result: Result, page: Page) => Rows<Row> },
): Paging<Row>
export function usePaging<Row extends object>(
  load: Load<unknown>,
  {
    pageSize = 10,
    isPaged = true,
    isAutomatic = true,
    isSilent,
    isEdited = false,
    rowKey = 'id',
    read = result => result as PageResult<Row> | null,
  }: Options & { read?: (result: unknown, page: Page) => Rows<Row> } = {},
) {
  const latest = createLatest()
  const ask = useSeen<unknown>()
  /** After a `drop` the gateway's pages begin later than those that were read: the next one alone would skip rows. */
  let hasShifted = false
  let isAsked = false
  /** Whether more rows follow those that stand there. */
  let hasMore = false

  function show(result: unknown, page: Page) {
    const part = toPart(read(result, page), page.pageSize)
    hasMore = part.hasMore
    if (page.pageNum === 1) paging.rows = [...part.rows]
    else paging.rows.push(...withoutShown(part.rows, paging.rows, rowKey))
  }

  /** Loads the pages in one request; page 1 replaces the list. True when the reader has not seen these rows before. */
  async function loadPages(first: number, last: number, whenFailed: () => void) {
    const isLatest = latest.start()
    const options = { isSilent: isSilent && !isAsked }
    paging.state = 'loading'
    const page = { pageNum: first, pageSize: (last - first + 1) * pageSize }
    let isSeen = false
    const finish = () => {
      paging.pages = last
      paging.isOutdated = paging.isSeen = false
      paging.state = isPaged && hasMore ? 'waiting' : 'complete'
    }
    try {
      const { answer: coming, seen, keep } = ask(() => load(page))
      const stood = paging.isSeen
      isSeen = paging.isSeen = Boolean(seen) && paging.isOutdated && !isEdited
      // What stands there already may have been changed by the reader.
      if (isSeen && !stood) {
        show(seen, page)
        paging.edition++
      }
      const answer = await coming
      if (!isLatest()) return false
      if (!checkAnswer(answer, options)) {
        keep()
        return isSeen ? startOver() : whenFailed()
      }
      keep(answer.result)
      show(answer.result, page)
      if (first === 1) paging.isStale = hasShifted = false
      finish()
      return !isSeen
    } catch (error) {
      reportUnexpected(error)
      if (!isLatest()) return false
      if (!isSeen) return whenFailed()
      finish()
      paging.isStale = true
    }
  }

  const fail = () => void (paging.state = 'failed')

  /** A failed reload keeps the old rows, and says so. */
  function keepRows() {
    const { state } = paging
    return () => {
      paging.state = state === 'loading' ? 'waiting' : state
      paging.isStale = true
    }
  }

  function startOver() {
    paging.rows = []
    paging.isStale = paging.isSeen = false
    paging.pages = 0
    fail()
  }

  const readMissing = () => (paging.isStale ? paging.refresh() : paging.loadNext())

  const paging = reactive({
    rows: [],
    state: 'waiting',
    pages: 0,
    isOutdated: true,
    isSeen: false,
    isStale: false,
    edition: 0,
    isAutomatic,
    rowKey,
    async reload(isSameQuery = false) {
      if (!isSameQuery) {
        paging.isOutdated = true
        paging.isSeen = false
      }
      const isNew = await loadPages(1, 1, paging.isOutdated ? startOver : keepRows())
      if (isNew) paging.edition++
    },
    async refresh() {
      if (!paging.isOutdated) await loadPages(1, paging.pages, keepRows())
      // The first answer may not know what has changed since it was asked for, unless the page is only opening.
      else if (paging.pages || !latest.hasJustStarted()) await paging.reload(true)
    },
    async loadNext() {
      if (paging.state === 'waiting' || paging.state === 'failed')
        await loadPages(hasShifted ? 1 : paging.pages + 1, paging.pages + 1, fail)
    },
    retry() {
      isAsked = true
      const loading = readMissing()
      isAsked = false
      return loading
    },
    drop(isGone: (row: Row) => boolean) {
      paging.rows = paging.rows.filter(row => !isGone(row))
      hasShifted = true
      // The answer on its way may still hold them.
      if (paging.state === 'loading') void paging.refresh()
    },
  }) as Paging<Row>
  retryOnline(
    // What is typed into the rows outlives no refresh.
    () => (paging.isStale && !isEdited) || (paging.state === 'failed' && paging.isAutomatic),
    readMissing,
  )
  return paging
}
