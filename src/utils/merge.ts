/** Two people change one record: what this phone's user typed, and what the gateway holds by now. */
import { isSameId, type Id } from '@/api/envelope'
import { isRecord } from '@/api/shape'

type Fields = Record<string, unknown>
interface Row extends Fields {
  id: Id
}

const isNothing = (value: unknown) => value === null || value === undefined || value === ''

/** The gateway writes "12.5" and 12.5, and leaves out what is empty. */
const textOf = (value: unknown) =>
  JSON.stringify(value, (_, part: unknown) => {
    if (isNothing(part)) return undefined
    if (typeof part !== 'string') return part
    return part.trim() && Number.isFinite(Number(part)) ? Number(part) : part.trim()
  })

const isAlike = (one: unknown, other: unknown) => textOf(one) === textOf(other)

/** Rows that an id tells apart. Only one that the user has added may have none yet. */
function rowsOf(list: unknown, mayBeNew = false): Row[] | undefined {
  if (!Array.isArray(list) || !list.every(isRecord)) return undefined
  const ids = list.map(({ id }) => id).filter(id => !isNothing(id))
  const areTold = new Set(ids.map(String)).size === ids.length && (mayBeNew || ids.length === list.length)
  return areTold ? (list as Row[]) : undefined
}

const findRow = (rows: Row[], { id }: Row) => rows.find(row => isSameId(row.id, id))

/** Rows that somebody else has removed are gone, those that the user has removed as well. */
function mergeRows(base: Row[], mine: Row[], fresh: Row[]) {
  const kept = fresh.filter(row => findRow(mine, row) || !findRow(base, row))
  const added = mine.filter(row => !findRow(base, row) && !findRow(fresh, row))
  return [...kept.map(row => mergeChanges(findRow(base, row), findRow(mine, row), row)), ...added]
}

/** `fresh`, and on top of it what the user has changed since `base`. */
export function mergeChanges<Value>(base: Value, mine: Value, fresh: Value): Value
export function mergeChanges(base: unknown, mine: unknown, fresh: unknown): unknown {
  if (fresh === undefined) return mine
  if (isAlike(mine, base)) return fresh
  if (isRecord(mine) && isRecord(fresh)) {
    const old = isRecord(base) ? base : {}
    const names = Object.keys({ ...mine, ...fresh })
    return Object.fromEntries(names.map(name => [name, mergeChanges(old[name], mine[name], fresh[name])]))
  }
  const [oldRows, myRows, freshRows] = [rowsOf(base), rowsOf(mine, true), rowsOf(fresh)]
  return oldRows && myRows && freshRows ? mergeRows(oldRows, myRows, freshRows) : mine
}

/** Whether `fresh` holds what the user has changed since `base`. The gateway may have completed new rows. */
export function holdsChanges(base: unknown, mine: unknown, fresh: unknown): boolean {
  if (fresh === undefined || isAlike(mine, base) || isAlike(mine, fresh)) return true
  if (isRecord(mine) && isRecord(fresh)) {
    const old = isRecord(base) ? base : {}
    return Object.keys(mine).every(name => holdsChanges(old[name], mine[name], fresh[name]))
  }
  const [oldRows, myRows, freshRows] = [base, mine, fresh].map(list => rowsOf(list, true))
  if (!oldRows || !myRows || myRows.length !== freshRows?.length) return false
  return myRows.every(row => {
    const [old, saved] = [findRow(oldRows, row), findRow(freshRows, row)]
    return !old || !saved || holdsChanges(old, row, saved)
  })
}

/** Of plain data. */
export const copyOf = <Data>(data: Data) => JSON.parse(JSON.stringify(data)) as Data

/** Sets the values in place: screens may hold the records within. */
export function putInto(target: object, values: object) {
  for (const [name, value] of Object.entries(values)) {
    const old = (target as Record<string, unknown>)[name]
    if (isRecord(old) && isRecord(value)) putInto(old, value)
    else Object.assign(target, { [name]: value })
  }
}
