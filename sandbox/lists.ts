/** Searching, sorting and dating the rows of any service's lists. */
import type { Stored } from './records.ts'
import dayjs from 'dayjs'

export const dayOf = (time: number) => dayjs(time).format('YYYY-MM-DD')
export const timeOf = (time: number) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')

export const matches = (keyword: string | null | undefined, ...texts: (string | null | undefined)[]) =>
  !keyword || texts.some(text => text?.toLowerCase().includes(keyword.trim().toLowerCase()))

export const isOneOf = (choices: (string | number)[] | null | undefined, value: string | number | null) =>
  !choices?.length || choices.some(choice => String(choice) === String(value))

/** Inclusive at both ends; an empty end is open. Dates compare as texts. */
export function isBetween<T extends string | number>(value: T, from?: T | null, to?: T | null) {
  const isOpen = (end?: T | null) => end === undefined || end === null || end === ''
  return (isOpen(from) || value >= from!) && (isOpen(to) || value <= to!)
}

export type SortKey<T> = (row: T) => string | number
export const up =
  <T>(key: SortKey<T>) =>
  (a: T, b: T) => {
    const [left, right] = [key(a), key(b)]
    return typeof left === 'number' && typeof right === 'number'
      ? left - right
      : String(left).localeCompare(String(right), 'zh-CN', { numeric: true })
  }
export const down =
  <T>(key: SortKey<T>) =>
  (a: T, b: T) =>
    up(key)(b, a)

/** Two orders for each key: first down, then up. */
export const bothWays = <T>(...keys: SortKey<T>[]) => keys.flatMap(key => [down(key), up(key)])

/** By the order that the sort code names, counted from 1; the newest first without one. */
export const sortBy = <T extends Stored>(
  rows: T[],
  orders: ((a: T, b: T) => number)[],
  flag?: number | null,
) => rows.toSorted(orders[Number(flag ?? 0) - 1] ?? down(row => row.createdAt))
