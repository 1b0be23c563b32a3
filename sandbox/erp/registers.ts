import type { Endpoint } from '../../src/api/endpoint.ts'
import type { DeleteCheck, RecordKey, RelatedDocument } from '../../src/api/erp/shared.ts'
import { type Stored, claimEntry, findEntry, removeEntry, touch } from '../records.ts'
import { Refusal } from '../router.ts'
import { stamp, type Books } from './books.ts'
import type { BooksRouter, BooksContext } from './context.ts'
import { isFigure } from './figures.ts'

/** What one register has of its own. */
export interface Register<T extends Stored, Body> {
  rows: (books: Books) => T[]
  /** Checks what was typed and gives the entry's fields; a new entry gets its number here. */
  accept: (context: BooksContext, body: Partial<Body>, old?: T) => Omit<T, keyof Stored>
  related: (books: Books, id: string) => RelatedDocument[]
}

export function saveEntry<T extends Stored, Body extends Partial<RecordKey>>(
  context: BooksContext,
  { rows, accept }: Pick<Register<T, Body>, 'rows' | 'accept'>,
  body: Partial<Body>,
): T {
  const entries = rows(context.books)
  if (body.id) {
    const entry = claimEntry(entries, body)
    Object.assign(entry, accept(context, body, entry))
    touch(entry, context.now)
    return entry
  }
  const fields = accept(context, body)
  const entry = { ...fields, ...stamp(context.books, context.now) } as T
  entries.push(entry)
  return entry
}

/** The three requests that all registers share. */
export function serveRegister<T extends Stored, Body extends Partial<RecordKey>>(
  { serve }: BooksRouter,
  register: Register<T, Body>,
  api: {
    save: Endpoint<[Body], null, 'body'>
    checkDelete: Endpoint<[RecordKey], DeleteCheck, 'body'>
    remove: Endpoint<[RecordKey], null, 'body'>
  },
) {
  serve(api.save, (context, body) => {
    saveEntry(context, register, body as Partial<Body>)
    return null
  })
  serve(api.checkDelete, ({ books }, key) => {
    const documents = register.related(books, claimEntry(register.rows(books), key).id)
    return { isCheck: !documents.length, forcedEditResultDetailVOS: documents }
  })
  serve(api.remove, ({ books }, key) => {
    const entry = claimEntry(register.rows(books), key)
    if ('isBuiltIn' in entry || register.related(books, entry.id).length)
      throw new Refusal('该记录存在关联单据，无法删除')
    removeEntry(register.rows(books), entry)
    return null
  })
}

export function demandFigures(...values: unknown[]) {
  if (!values.every(isFigure)) throw new Refusal('数量或金额格式不正确')
}

/** An entry names others of the own organisation; one that it has named before may be gone by now. */
export function demandNamed(rows: { id: string }[], id?: string | null, before?: string | null) {
  if (id && id !== before) findEntry(rows, id)
}

/** The typed number of a new entry, which nobody else may have; or the next one. */
export function chooseNumber(typed: unknown, taken: string[], next: () => string) {
  if (typeof typed !== 'string' || !typed.trim()) return next()
  if (taken.includes(typed.trim())) throw new Refusal('编号已存在')
  return typed.trim()
}
