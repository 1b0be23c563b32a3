import type { State } from '../state.ts'
import { openBooks, type Books } from './books.ts'
import { writeSampleTrade } from './sample/trade.ts'

type KeptRegisters = Pick<Books, 'goods' | 'packages' | 'customers' | 'categories' | 'counter'>

/** Each organisation has its own books, which nobody else can open. */
export const createErp = () => ({
  books: new Map<string, Books>(),
  /** What the creator of a dissolved organisation has kept, by user id, until he founds the next one. */
  keptRegisters: new Map<string, KeptRegisters>(),
})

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

/** The documents go. Goods and customers stay with the creator, without the stock, debts and names of the old books. */
export function dissolveBooks(state: State, groupId: string, creatorId: string) {
  const { goods, packages, customers, categories, counter } = booksOf(state, groupId)
  state.erp.books.delete(groupId)
  for (const entry of goods) Object.assign(entry, { initialWeight: null, initialUnitAmount: null })
  for (const entry of [...goods, ...packages]) Object.assign(entry, { supplierId: null, supplierName: null })
  for (const entry of customers)
    Object.assign(entry, { initialInfund: null, defaultBusinessUserId: null, defaultBusinessUserName: null })
  state.erp.keptRegisters.set(creatorId, { goods, packages, customers, categories, counter })
}

/** A new organisation starts with what its founder has kept. */
export function foundBooks(state: State, groupId: string, founderId: string) {
  Object.assign(booksOf(state, groupId), state.erp.keptRegisters.get(founderId))
  state.erp.keptRegisters.delete(founderId)
}
