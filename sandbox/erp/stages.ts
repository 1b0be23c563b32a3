/** How far a futures order has come. */
import { Stage, stageNames, type FuturesFacts } from '../../src/api/erp/futures.ts'
import { findTrade, isPosted, type Books, type Trade } from './books.ts'

/** A customer is not told about our own payments. */
export const stagesOfSales: Stage[] = [
  Stage.signed,
  Stage.shipped,
  Stage.arrived,
  Stage.cleared,
  Stage.stored,
]

const reachedBy = (purchase?: Trade) => purchase?.contract?.stages.at(-1)?.stageType ?? Stage.signed

/** The futures purchase that an order follows: itself, or the one of a sale's that is furthest behind. */
export const contractOf = (books: Books, trade: Trade) =>
  trade.contract
    ? trade
    : trade.purchaseIds
        ?.map(id => findTrade(books, id))
        .toSorted((one, other) => reachedBy(one) - reachedBy(other))[0]

/** Null for a draft and for a document of spot goods. */
export function stageOf(books: Books, trade: Trade): Stage | null {
  const purchase = contractOf(books, trade)
  if (!purchase || !isPosted(trade)) return null
  const reached = reachedBy(purchase)
  return purchase === trade ? reached : stagesOfSales.findLast(stage => stage <= reached)!
}

export const isOnTheWay = (books: Books, trade: Trade) =>
  (stageOf(books, trade) ?? Stage.stored) < Stage.stored

export const storageIdOf = (books: Books, trade: Trade) => (contractOf(books, trade) ?? trade).storageId

export function describeFutures(books: Books, trade: Trade): Required<FuturesFacts> {
  const stageType = stageOf(books, trade)
  return {
    stageType,
    stageTypeDesc: stageType ? stageNames[stageType] : '草稿',
    produceDate: trade.produceDate ?? '',
    // A sale can be supplemented until its goods are cleared.
    isExactAmount: trade.contract?.isExactAmount ?? ((stageType ?? 0) >= Stage.cleared ? 1 : 0),
  }
}
