import { isAccepted, type Id } from '@/api/envelope'
import * as moments from '@/api/social/friendCircle'
import { usePaging, type Page } from '@/hooks/usePaging'

const PAGE_SIZE = 10

/** The feed, or what a search finds in it. */
export function useMoments(keyWord: () => string | undefined) {
  const load = (page: Page) => moments.query({ ...page, onlyShowMyFriendCircle: false, keyWord: keyWord() })
  const paging = usePaging(load, { pageSize: PAGE_SIZE, isSilent: true })
  const placeOf = (id: Id, rows = paging.rows) => rows.findIndex(row => String(row.id) === String(id))

  /** The newest reading of each moment that is being read. */
  const readings = new Map<string, symbol>()

  /** The gateway gives a moment only with its page: the one it came in, or the next when others have posted since. */
  async function refreshOne(id: Id) {
    // The first answer would take its place.
    if (paging.isOutdated) return paging.refresh()
    if (placeOf(id) < 0) return
    const reading = Symbol()
    readings.set(String(id), reading)
    const first = Math.floor(placeOf(id) / PAGE_SIZE) + 1
    for (const pageNum of [first, first + 1]) {
      const answer = await load({ pageNum, pageSize: PAGE_SIZE })
      if (!isAccepted(answer) || readings.get(String(id)) !== reading || placeOf(id) < 0) return
      const { list } = answer.result
      const found = list[placeOf(id, list)]
      if (found) return void (paging.rows[placeOf(id)] = found)
    }
    await paging.refresh()
  }

  /** One moment, or all pages read so far: either way the reader keeps his place. */
  const refresh = (id: Id | void) => (id === undefined ? paging.refresh() : refreshOne(id))

  return { paging, refresh }
}
