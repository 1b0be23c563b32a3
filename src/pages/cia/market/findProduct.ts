import { isAccepted } from '@/api/envelope'
import * as market from '@/api/info/market'
import { Entrance } from '@/api/info/market'
import type { ProductKey } from './openProduct'

/** Where a product is read, by its entrance. One of a watch-list may have left it, or be on a friend's. */
const sources: Record<number, (typeof market.listSpot)[]> = {
  [Entrance.spot]: [market.listSpot],
  [Entrance.futures]: [market.listFutures],
  [Entrance.principal]: [market.listPrincipal],
  [Entrance.watched]: [market.listWatched, market.listSpot],
}

/** Undefined when there is none. `isQuiet`: the user has not asked for it. */
export async function findProduct({ skuCode, entrance }: ProductKey, isQuiet = false) {
  for (const list of (skuCode && sources[entrance]) || []) {
    const answer = await (isQuiet ? list.quietly : list)({ skuCode })
    if (!isAccepted(answer)) break
    if (answer.result.list[0]) return answer.result.list[0]
  }
  return undefined
}
