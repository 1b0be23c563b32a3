/**
 * Holds what comes in to its shape, before any handler sees it.
 *
 *   another kind of value, or none of the choices      is refused, and so is a text over 64 K
 *   a number that comes as a text                      is that number, as gateways read it
 *   a field that the type does not name                is left out: the app sends loaded records back whole
 *   null where the type has none                       counts as missing
 *   a missing field                                    stays missing in the request itself, and is blank further in
 */
import type { RequestShape } from './shapes.ts'

/** Texts are stored and sent to others: a name of a million signs would make every answer that holds it as long. */
const LONGEST_TEXT = 65_536

/** Its message is the way to the wrong value, such as `goodsInfo.0.goodsId`. */
export class WrongShape extends Error {}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const isAmong = <Value>(value: Value, choices?: true | Value[]) =>
  choices === true || choices?.includes(value)

const isMissing = (value: unknown, { isAny, isNullable, texts, numbers }: RequestShape) =>
  value === undefined || (value === null && !isAny && !isNullable) || (value === '' && numbers && !texts)

/** A record has no blank, and neither has a choice: without them the request is refused. */
function blankOf({ isNullable, rows, texts, numbers, isFlag }: RequestShape) {
  if (isNullable) return null
  if (rows) return []
  if (texts) return ''
  return isFlag ? false : numbers && 0
}

function readFields(record: Record<string, unknown>, { fields = {}, entries }: RequestShape, way: string[]) {
  const read = Object.keys(entries ? record : fields).flatMap(name => {
    const shape = entries ?? fields[name]!
    if (!isMissing(record[name], shape)) return [[name, readValue(record[name], shape, [...way, name])]]
    const staysMissing = !way.length || shape.isOptional || shape.isAny
    return staysMissing ? [] : [[name, readValue(blankOf(shape), shape, [...way, name])]]
  })
  return Object.fromEntries(read)
}

/** Throws `WrongShape`. With a `way` to the value, it counts as a record further in. */
export function readValue(value: unknown, shape: RequestShape, way: string[] = []): unknown {
  const { isAny, isNullable, isFlag, texts, numbers, rows, fields } = shape
  if (isAny || (value === null && isNullable) || (typeof value === 'boolean' && isFlag)) return value
  if (typeof value === 'string' && value.length > LONGEST_TEXT) throw new WrongShape(way.join('.'))
  if (typeof value === 'string' && isAmong(value, texts)) return value
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  if (typeof number === 'number' && Number.isFinite(number) && isAmong(number, numbers)) return number
  if (Array.isArray(value) && rows)
    return value.map((row, index) => readValue(row, rows, [...way, `${index}`]))
  if (isRecord(value) && fields) return readFields(value, shape, way)
  throw new WrongShape(way.join('.'))
}
