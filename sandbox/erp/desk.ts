import { bodyOf, ok, refuse, type Call, type Gateway } from '../http.ts'
import type { Person } from '../people.ts'
import type { State } from '../state.ts'
import type { Books, Stored } from './books.ts'
import { codesOf } from './rights.ts'

/** Ends a request with words for the user, and changes nothing. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}

/** A person at the books of the own organisation. */
export interface Desk {
  books: Books
  person: Person
  colleagues: (Person & { faceUrl: string })[]
  now: number
}

function openDesk(state: State, userId: string): Desk {
  const person = state.uac.people.find(person => person.userId === userId)
  if (!person?.groupId) throw new Refusal('您还未加入组织')
  const colleagues = state.uac.people
    .filter(({ groupId }) => groupId === person.groupId)
    .map(other => ({ ...other, faceUrl: state.im.accounts.get(other.userId)?.profile.userAvatar ?? '' }))
  return { person, colleagues, books: state.erp.booksOf(person.groupId), now: state.now() }
}

/** Routes whose rule gets the desk of the caller, and whose result is the answer. */
export function createCounter(gateway: Gateway, state: State) {
  const answer = async <T>(c: Call, rule: (desk: Desk) => T) => {
    try {
      return ok(c, rule(openDesk(state, c.get('userId'))))
    } catch (error) {
      if (error instanceof Refusal) return refuse(c, error.message, error.code)
      throw error
    }
  }
  return {
    get: <T>(path: string, rule: (desk: Desk, id: string) => T) =>
      gateway.get(path, c => answer(c, desk => rule(desk, c.req.param('id') ?? ''))),
    post: <Body, T>(path: string, rule: (desk: Desk, body: Partial<Body>) => T) =>
      gateway.post(path, async c => {
        const body = await bodyOf<Body>(c)
        return answer(c, desk => rule(desk, body))
      }),
  }
}

export type Counter = ReturnType<typeof createCounter>

export function demandRight({ person }: Desk, code: string) {
  if (!codesOf(person.userId).includes(code)) throw new Refusal('您没有此操作的权限')
}

export function findEntry<T extends { id: string }>(rows: T[], id: string | null | undefined): T {
  const entry = rows.find(row => row.id === id)
  if (!entry) throw new Refusal('记录不存在或已被删除')
  return entry
}

/** The entry that a change is meant for, as long as nobody else has changed it since it was read. */
export function claimEntry<T extends Stored>(rows: T[], key: { id?: string; version?: number }): T {
  const entry = findEntry(rows, key.id)
  if (entry.version !== Number(key.version)) throw new Refusal('数据已被他人修改，请刷新后重试')
  return entry
}

export function touch(entry: Stored, now: number) {
  entry.version += 1
  entry.updatedAt = now
}

export const removeEntry = <T>(rows: T[], entry: T) => void rows.splice(rows.indexOf(entry), 1)
