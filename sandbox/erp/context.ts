import type { Person } from '../people.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import type { Books } from './books.ts'
import { booksOf } from './state.ts'

/** A request of a person who works at the books of the own organisation. */
export interface BooksContext extends UserContext {
  books: Books
  colleagues: (Person & { faceUrl: string })[]
}

export type BooksRouter = Router<BooksContext>

export function withBooks(context: UserContext): BooksContext {
  const { state, person } = context
  if (!person.groupId) throw new Refusal('您还未加入组织')
  const colleagues = state.uac.people
    .filter(({ groupId }) => groupId === person.groupId)
    .map(other => ({ ...other, faceUrl: state.im.accounts.get(other.userId)?.profile.userAvatar ?? '' }))
  return { ...context, colleagues, books: booksOf(state, person.groupId) }
}
