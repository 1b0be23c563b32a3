/**
 * Readers for values that other people control: each takes anything and answers the expected type. Unlike the gateway's
 * answers, which `api/shape.ts` gives their shape, they lose every field that a stranger has added.
 */
import { isRecord } from '@/api/shape'

export type Reader<T> = (value: unknown) => T

/** A number is written out; anything else that is no text is the empty text. */
export const text: Reader<string> = value =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''

export const number: Reader<number> = value => {
  const parsed = Number(text(value))
  return Number.isFinite(parsed) ? parsed : 0
}

export const flag: Reader<boolean> = value => Boolean(value)

/** Only http and https addresses are ever fetched. */
export const webAddress: Reader<string> = value => (/^https?:\/\//i.test(text(value)) ? text(value) : '')

export const optional =
  <T>(read: Reader<T>): Reader<T | undefined> =>
  value =>
    value === undefined || value === null ? undefined : read(value)

/** Entries that are null are left out. */
export const listOf =
  <T>(read: Reader<T>): Reader<T[]> =>
  value =>
    Array.isArray(value) ? value.filter(item => item !== null).map(item => read(item)) : []

/** Keeps the named fields only. */
export function recordOf<T>(fields: { [Name in keyof T]: Reader<T[Name]> }): Reader<T> {
  const readers = Object.entries(fields) as [string, Reader<unknown>][]
  return value => {
    const source = isRecord(value) ? value : {}
    const result: Record<string, unknown> = {}
    for (const [name, read] of readers) {
      const field = read(source[name])
      if (field !== undefined) result[name] = field
    }
    return result as T
  }
}
