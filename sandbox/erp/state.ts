import { openBooks, type Books } from './books.ts'
import { writeSampleTrade } from './sample/trade.ts'

/** Each organisation has its own books, which nobody else can open. */
export function createErp(now: () => number) {
  const all = new Map<string, Books>()
  return {
    booksOf(groupId: string) {
      let books = all.get(groupId)
      if (!books) {
        books = openBooks(groupId, now())
        writeSampleTrade(books, now())
        all.set(groupId, books)
      }
      return books
    },
  }
}
