/** What the saved records of every service have in common: an id, and a version that guards against lost changes. */
import { isSameId, type Id } from '../src/api/envelope.ts'
import { Refusal } from './router.ts'

/** What every saved record carries. A change with an older version is refused. */
export interface Stored {
  id: string
  version: number
  createdAt: number
  updatedAt: number
}

/** `kind` and `name` say what is missing, where a request names several records. */
export function findEntry<T extends { id: Id }>(
  rows: T[],
  id: Id | null | undefined,
  kind = '记录',
  name?: string | null,
): T {
  const entry = rows.find(row => isSameId(row.id, id))
  if (!entry) throw new Refusal(`${kind}${name ? `“${name}”` : ''}不存在或已被删除`)
  return entry
}

/** The entry that a change is meant for, as long as nobody else has changed it since it was read. */
export function claimEntry<T extends Stored>(rows: T[], key: { id?: Id | null; version?: number | null }): T {
  const entry = findEntry(rows, key.id)
  if (entry.version !== Number(key.version)) throw new Refusal('数据已被他人修改，请刷新后重试')
  return entry
}

export function touch(entry: Stored, now: number) {
  entry.version += 1
  entry.updatedAt = now
}

export const removeEntry = <T>(rows: T[], entry: T) => void rows.splice(rows.indexOf(entry), 1)

export function pick<T extends object, Key extends keyof T>(body: T, keys: readonly Key[]) {
  return Object.fromEntries(keys.filter(key => key in body).map(key => [key, body[key]])) as Pick<T, Key>
}

export function demandText(value: unknown, message: string) {
  if (typeof value !== 'string' || !value.trim()) throw new Refusal(message)
  return value.trim()
}
