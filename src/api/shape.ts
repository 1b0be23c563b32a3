/**
 * An answer gets the shape that its declaration's type promises, so that screens can trust the types.
 * Nobody writes a shape by hand: the build reads it from the type (`scripts/shapes.ts`).
 *
 *   the type says       null or missing becomes
 *   string, Id          ''
 *   number              0: a figure that may be unknown is declared `| null`
 *   boolean             false
 *   Row[]               [], and records that are null are left out
 *   a record            one whose fields are all blank
 *   field?: T           undefined
 *   T | null            null
 *   Row[] | Page        as it comes: a union of a list and a record gets no shape
 */

export type Shape =
  /** `scalar` is a text or a number: an id, a figure. `any` stays as it comes. */
  | 'text'
  | 'number'
  | 'flag'
  | 'scalar'
  | 'any'
  | [kind: 'list' | 'optional' | 'nullable', inner: Shape]
  /** In a tree: the record that stands this many records further out. */
  | [kind: 'outer', distance: number]
  | RecordShape

export interface RecordShape {
  [field: string]: Shape
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** A text that is no number, or has more digits than a number holds, stays: it must not turn into another one. */
const toNumber = (value: unknown) =>
  Math.abs(Number(value)) <= Number.MAX_SAFE_INTEGER ? Number(value) : value

/** Whether the value says anything in this shape: a text where a list belongs is as good as null. */
function isGiven(value: unknown, shape: Shape): boolean {
  if (value === null || value === undefined) return false
  if (shape === 'any') return true
  if (typeof shape === 'string') return typeof value !== 'object' && !(shape === 'number' && value === '')
  if (!Array.isArray(shape) || shape[0] === 'outer') return isRecord(value)
  return shape[0] === 'list' ? Array.isArray(value) : isGiven(value, shape[1])
}

/** Fields that the shape does not name stay, as a loaded record goes back whole with its next save. */
export function toShape(given: unknown, shape: Shape, outer: RecordShape[] = []): unknown {
  const value = isGiven(given, shape) ? given : undefined
  if (shape === 'any') return given
  if (shape === 'text') return String(value ?? '')
  if (shape === 'scalar') return value ?? ''
  if (shape === 'number') return toNumber(value ?? 0)
  if (shape === 'flag') return Boolean(value) && value !== '0' && value !== 'false'
  if (!Array.isArray(shape)) {
    const record: Record<string, unknown> = { ...(value as object) }
    const around = [shape, ...outer]
    for (const [name, field] of Object.entries(shape)) {
      const shaped = toShape(record[name], field, around)
      if (shaped !== undefined || name in record) record[name] = shaped
    }
    return record
  }
  const [kind, inner] = shape
  if (kind === 'outer') return toShape(value, outer[inner]!, outer.slice(inner + 1))
  if (kind === 'list') {
    // A list of figures keeps its places: they belong to the labels of a chart.
    const rows = ((value ?? []) as unknown[]).filter(row => typeof inner === 'string' || isKept(row, inner))
    return rows.map(row => toShape(row, inner, outer))
  }
  if (value !== undefined) return toShape(value, inner, outer)
  return kind === 'nullable' || (given === null && isNullable(inner)) ? null : undefined
}

const isNullable = (shape: Shape) => Array.isArray(shape) && shape[0] === 'nullable'

const isKept = (row: unknown, shape: Shape) => isNullable(shape) || isGiven(row, shape)

const withoutMarks = (shape: Shape): Shape =>
  Array.isArray(shape) && (shape[0] === 'optional' || shape[0] === 'nullable')
    ? withoutMarks(shape[1])
    : shape

const isPage = (shape: Shape) => isRecord(shape) && 'list' in shape

/**
 * Whether a whole result is missing. Without one a list is empty, and so is a page of rows, also beside its totals.
 * Any other record is not known, and must not look like an empty one.
 */
export function isMissing(result: unknown, shape: Shape) {
  if (isGiven(result, shape) || shape === 'any' || Array.isArray(shape)) return false
  return typeof shape === 'string' || ![shape, ...Object.values(shape).map(withoutMarks)].some(isPage)
}
