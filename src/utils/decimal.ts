import { Decimal } from 'decimal.js'
import { isNumber } from './typedNumber'

/** A decimal as the user types it or as the gateway answers it. Empty counts as 0. */
export type DecimalInput = string | number | null | undefined

// The library rounds products to 20 digits by default: two typed fields of 12 characters need more.
const Exact = Decimal.clone({ precision: 200, toExpNeg: -1000, toExpPos: 1000 })

function read(value: DecimalInput) {
  const text = typeof value === 'number' ? new Exact(value).toFixed() : (value ?? '').trim()
  if (text === '') return new Exact(0)
  return isNumber(text) ? new Exact(text) : undefined
}

/** Undefined as soon as one value does not read as a number, so that callers keep what they had: `sum(…) ?? old`. */
function calculate(
  values: DecimalInput[],
  start: number,
  step: (result: Decimal, value: Decimal) => Decimal,
) {
  let result: Decimal = new Exact(start)
  for (const input of values) {
    const value = read(input)
    if (!value) return undefined
    result = step(result, value)
  }
  return result.toFixed()
}

export const sum = (values: DecimalInput[]) => calculate(values, 0, (result, value) => result.plus(value))

export const multiply = (...values: DecimalInput[]) =>
  calculate(values, 1, (result, value) => result.times(value))

export const subtract = (from: DecimalInput, ...values: DecimalInput[]) => {
  const taken = sum(values)
  return taken === undefined ? undefined : sum([from, negate(taken)])
}

const negate = (value: string) => new Exact(value).negated().toFixed()

/** Towards positive infinity, written with exactly that many decimals. */
export function roundUp(value: DecimalInput, decimals = 3) {
  const rounded = read(value)?.toDecimalPlaces(decimals, Decimal.ROUND_CEIL)
  // A small negative value rounds to a zero that still carries its sign.
  return rounded?.isZero() ? new Exact(0).toFixed(decimals) : rounded?.toFixed(decimals)
}

/** Halves away from zero, written with exactly that many decimals. */
export const round = (value: DecimalInput, decimals: number) =>
  read(value)?.toDecimalPlaces(decimals, Decimal.ROUND_HALF_UP).toFixed(decimals)

/** Negative, 0 or positive, by value; undefined when one of the two does not read as a number. */
function compare(left: DecimalInput, right: DecimalInput) {
  const [a, b] = [read(left), read(right)]
  return a && b ? a.comparedTo(b) : undefined
}

export const isGreater = (left: DecimalInput, right: DecimalInput) => compare(left, right) === 1
export const isLess = (left: DecimalInput, right: DecimalInput) => compare(left, right) === -1
export const isEqual = (left: DecimalInput, right: DecimalInput) => compare(left, right) === 0
