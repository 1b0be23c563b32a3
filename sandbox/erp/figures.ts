import { sum, type DecimalInput } from '../../src/utils/decimal.ts'

export const round = (value: number, decimals: number) =>
  Math.round(value * 10 ** decimals) / 10 ** decimals || 0

// Stored figures have been checked, so every one of them reads as a number. Six decimals hold a weight times a
// price and drop the noise of floats; a year of documents in exact decimals would take too long for every request.
export const sumOf = <T>(rows: readonly T[], read: (row: T) => DecimalInput) =>
  round(
    rows.reduce((total, row) => total + Number(read(row) ?? 0), 0),
    6,
  )
export const add = (...values: DecimalInput[]) => sumOf(values, value => value)
export const minus = (from: DecimalInput, ...values: DecimalInput[]) => add(from, -add(...values))
export const times = (one: DecimalInput, other: DecimalInput) =>
  round(Number(one ?? 0) * Number(other ?? 0), 6)

/** One that is too large would make every total that holds it infinite. */
export const isFigure = (value: unknown): value is string | number | null | undefined =>
  ['string', 'number', 'undefined'].includes(typeof value) || value === null
    ? sum([value as DecimalInput]) !== undefined && Math.abs(Number(value ?? 0)) <= Number.MAX_SAFE_INTEGER
    : false

const show = (minimumFractionDigits: number, maximumFractionDigits = 3) => {
  const format = new Intl.NumberFormat('zh-CN', { minimumFractionDigits, maximumFractionDigits })
  return (value: DecimalInput) => format.format(Number(value ?? 0))
}
/** 12,500.5 */
export const showWeight = show(0)
/** 1,234,567.80 */
export const showMoney = show(2)
/** A unit price as it was typed: a rounded one does not make the amount beside it. */
export const showUnitPrice = show(2, 10)
/** To the fen, for what comes of a division or a share. */
export const showYuan = (amount: number) => showMoney(round(amount, 2))

export const meanOf = (amount: number, weight: number) => (weight ? amount / weight : 0)
