import { isEqual, multiply, subtract, sum, type DecimalInput } from '../../src/utils/decimal.ts'

// Stored figures have been checked, so every one of them reads as a number.
export const add = (...values: DecimalInput[]) => Number(sum(values) ?? 0)
export const times = (...values: DecimalInput[]) => Number(multiply(...values) ?? 0)
export const minus = (from: DecimalInput, ...values: DecimalInput[]) => Number(subtract(from, ...values) ?? 0)
export const sumOf = <T>(rows: T[], read: (row: T) => DecimalInput) => add(...rows.map(read))

export const isFigure = (value: unknown): value is string | number | null | undefined =>
  ['string', 'number', 'undefined'].includes(typeof value) || value === null
    ? sum([value as DecimalInput]) !== undefined
    : false

export const isZero = (value: DecimalInput) => isEqual(value, 0)

const show = (minimumFractionDigits: number) => {
  const format = new Intl.NumberFormat('zh-CN', { minimumFractionDigits, maximumFractionDigits: 3 })
  return (value: DecimalInput) => format.format(Number(value ?? 0))
}
/** 12,500.5 */
export const showWeight = show(0)
/** 1,234,567.80 */
export const showMoney = show(2)
