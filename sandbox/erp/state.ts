import type { State } from '../state.ts'
import { openBooks, type Books } from './books.ts'
import { writeSampleTrade } from './sample/trade.ts'

/** Each organisation has its own books, which nobody else can open. */
export const createErp = () => ({ books: new Map<string, Books>() })

/** They are opened when they are first asked for: empty, or with the trade of a sample company. */
export function booksOf(state: State, groupId: string) {
  let books = state.erp.books.get(groupId)
  if (!books) {
    books = openBooks(groupId, state.now())
    writeSampleTrade(books, state.now(), state.files)
    state.erp.books.set(groupId, books)
  }
  return books
}
