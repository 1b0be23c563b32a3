/** What a trader knows of the own books by heart. */
import { DocumentStatus } from '../../src/api/erp/documents.ts'
import { tradesOf, type Books, type Trade } from '../../sandbox/erp/books.ts'
import type { TradeCategory } from '../../sandbox/erp/documentKinds.ts'
import { paidOf, statusOf } from '../../sandbox/erp/money.ts'
import { drawingOn } from '../../sandbox/erp/related.ts'
import { booksOf } from '../../sandbox/erp/state.ts'
import { holdingsOf, weightIn } from '../../sandbox/erp/stock.ts'
import type { State } from '../../sandbox/state.ts'

/** The books of 沈国梁's company. */
export const booksIn = ({ state }: { state: State }) => booksOf(state, '601')

/** The newest document of a kind that nothing draws on and that is not partly paid. */
export const findDocument = (
  books: Books,
  category: TradeCategory,
  status: DocumentStatus,
  test: (trade: Trade) => unknown = () => true,
) =>
  tradesOf(books, category).findLast(
    trade =>
      test(trade) &&
      statusOf(books, trade) === status &&
      (status === DocumentStatus.settled || !paidOf(books, trade)) &&
      !drawingOn(books, trade.id).length,
  )!

export const leftOf = (books: Books, purchaseId: string | null, goodsId: string) =>
  weightIn(holdingsOf(books), { purchaseId, goodsId })
