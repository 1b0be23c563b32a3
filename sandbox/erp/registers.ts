import type { DeleteCheck, RecordKey, RelatedDocument } from '../../src/api/erp/shared.ts'
import { stamp, type Books, type Stored } from './books.ts'
import { claimEntry, Refusal, removeEntry, touch, type Counter, type Desk } from './desk.ts'
import { isFigure } from './figures.ts'

/** What one register has of its own. */
export interface Register<T extends Stored, Body> {
  rows: (books: Books) => T[]
  /** Checks what was typed and gives the entry's fields; a new entry gets its number here. */
  accept: (desk: Desk, body: Partial<Body>, old?: T) => Omit<T, keyof Stored>
  related: (books: Books, id: string) => RelatedDocument[]
}

export function saveEntry<T extends Stored, Body extends Partial<RecordKey>>(
  desk: Desk,
  { rows, accept }: Pick<Register<T, Body>, 'rows' | 'accept'>,
  body: Partial<Body>,
): T {
  const entries = rows(desk.books)
  if (body.id) {
    const entry = claimEntry(entries, body)
    Object.assign(entry, accept(desk, body, entry))
    touch(entry, desk.now)
    return entry
  }
  const fields = accept(desk, body)
  const entry = { ...fields, ...stamp(desk.books, desk.now) } as T
  entries.push(entry)
  return entry
}

/** The three requests that all registers share. */
export function serveRegister<T extends Stored, Body extends Partial<RecordKey>>(
  { post }: Counter,
  register: Register<T, Body>,
  [save, checkDelete, remove]: [string, string, string],
) {
  post<Body, null>(save, (desk, body) => {
    saveEntry(desk, register, body)
    return null
  })
  post<RecordKey, DeleteCheck>(checkDelete, ({ books }, key) => {
    const documents = register.related(books, claimEntry(register.rows(books), key).id)
    return { isCheck: !documents.length, forcedEditResultDetailVOS: documents }
  })
  post<RecordKey, null>(remove, ({ books }, key) => {
    const entry = claimEntry(register.rows(books), key)
    if ('isBuiltIn' in entry || register.related(books, entry.id).length)
      throw new Refusal('该记录存在关联单据，无法删除')
    removeEntry(register.rows(books), entry)
    return null
  })
}

export function pick<T extends object, Key extends keyof T>(body: T, keys: readonly Key[]) {
  return Object.fromEntries(keys.filter(key => key in body).map(key => [key, body[key]])) as Pick<T, Key>
}

export function demandText(value: unknown, message: string) {
  if (typeof value !== 'string' || !value.trim()) throw new Refusal(message)
  return value.trim()
}

export function demandFigures(...values: unknown[]) {
  if (!values.every(isFigure)) throw new Refusal('数量或金额格式不正确')
}

/** The typed number of a new entry, which nobody else may have; or the next one. */
export function chooseNumber(typed: unknown, taken: string[], next: () => string) {
  if (typeof typed !== 'string' || !typed.trim()) return next()
  if (taken.includes(typed.trim())) throw new Refusal('编号已存在')
  return typed.trim()
}
