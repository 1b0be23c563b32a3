import type { createFiles } from '../files/state.ts'
import { openBooks, type Books } from './books.ts'
import { keepPictures } from './sample/pictures.ts'
import { writeSampleTrade } from './sample/trade.ts'

/** Each organisation has its own books, which nobody else can open. */
export function createErp(now: () => number, files: ReturnType<typeof createFiles>) {
  const all = new Map<string, Books>()
  const pictures = keepPictures(files)
  return {
    booksOf(groupId: string) {
      let books = all.get(groupId)
      if (!books) {
        books = openBooks(groupId, now())
        writeSampleTrade(books, now(), pictures)
        all.set(groupId, books)
      }
      return books
    },
  }
}
