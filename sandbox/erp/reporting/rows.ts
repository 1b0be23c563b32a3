/** What every report does with the moves of the books: choose, group and sort them. */
import { DayType } from '../../../src/api/erp/operationReport.ts'
import { Grouping, type Sorted } from '../../../src/api/erp/reportQueries.ts'
import { nameOf } from '../../dictionaries.ts'
import type { Books, Settlement, Trade } from '../books.ts'
import { describeProduct } from '../descriptions.ts'
import { documentKinds } from '../documentKinds.ts'
import { add, round, sumOf } from '../figures.ts'
import { dayOf, down, isBetween, up } from '../../lists.ts'
import { periodsOf } from '../reports.ts'

/** The first and the last day of a `DayType`; neither for any other code. */
export const daysOf = (now: number, code: number): readonly [from?: string, to?: string] =>
  Object.values<number>(DayType).includes(code) ? periodsOf(now, code as DayType)[0]! : []

/**
 * What a balance of that day is made of. Today's holds all that is posted, also what is dated ahead: the registers, the
 * accounts and the stock count it, too.
 */
export const movesUntil = <Move extends { date: string }>(now: number, moves: Move[], day?: string | null) =>
  moves.filter(({ date }) => isBetween(date, null, day && day < dayOf(now) ? day : null))

/** A reversal has its document's number. */
export const describeKind = ({ category }: Trade | Settlement, isReversal: boolean) =>
  documentKinds[category].name + (isReversal ? '（红冲）' : '')

export function groupBy<Row, Key>(rows: readonly Row[], keyOf: (row: Row) => Key) {
  const groups = new Map<Key, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    if (!groups.get(key)?.push(row)) groups.set(key, [row])
  }
  return groups
}

/** By the number behind the field's text, if there is one; as they are when the rows have no such field. */
export function sortByField<Row extends object>(rows: Row[], { sortName = '', sortType }: Sorted) {
  const valueOf = (row: Row) => {
    const text = String(row[sortName as keyof Row] ?? '')
    const number = Number(text.replaceAll(',', ''))
    return Number.isNaN(number) ? text : number
  }
  return rows.toSorted((sortType === 'asc' ? up : down)(valueOf))
}

export const percentOf = (part: number, whole: number) => (whole ? round((part / whole) * 100, 2) : 0)
export const showPercent = (part: number, whole: number) => `${percentOf(part, whole).toFixed(2)}%`

function namesOf(books: Books, goodsId: string) {
  const { goodsCategoryDesc, goodsName, countryDesc, plantNo, standard } = describeProduct(books, goodsId)
  const leanRatioDesc = nameOf('lean_ratio', books.goods.find(({ id }) => id === goodsId)?.leanRatio)
  const origin = `${countryDesc} ${plantNo}`.trim()
  return { goodsCategoryDesc, goodsName, countryDesc, plantNo, origin, standard, leanRatioDesc }
}
type Names = ReturnType<typeof namesOf>

const GROUP_FIELDS = {
  [Grouping.byCategory]: 'goodsCategoryDesc',
  [Grouping.byGoods]: 'goodsName',
  [Grouping.byOrigin]: 'origin',
} as const

/** Moves or holdings by category, goods or origin. A group has those names that all its goods share. */
export function groupByGoods<Move extends { goodsId: string }>(
  books: Books,
  moves: Move[],
  grouping?: Grouping,
) {
  const field = GROUP_FIELDS[grouping ?? Grouping.byCategory]
  const products = [...groupBy(moves, move => move.goodsId)].map(([id, moves]) => ({
    id,
    moves,
    names: namesOf(books, id),
  }))
  // Goods of one name from two plants are two goods.
  const groups = groupBy(products, ({ id, names }) => (field === 'goodsName' ? id : names[field]))
  return [...groups.values()].map(members => {
    const names = { ...members[0]!.names }
    for (const key of Object.keys(names) as (keyof Names)[])
      if (members.some(member => member.names[key] !== names[key])) names[key] = ''
    return { name: names[field] || '-', names, moves: members.flatMap(member => member.moves) }
  })
}

/** As many as a ring has colours. */
const MOST_SLICES = 8

/** One slice a name, the largest first and the smallest together. A ring can't show what is below zero. */
export function toSlices<Row extends { name: string }>(rows: Row[], valueOf: (row: Row) => number) {
  const slices = [...groupBy(rows, ({ name }) => name)]
    .map(([name, same]) => ({ name, value: round(sumOf(same, valueOf), 2) }))
    .filter(({ value }) => value > 0)
    .toSorted(down(({ value }) => value))
  if (slices.length <= MOST_SLICES) return slices
  const rest = slices.splice(MOST_SLICES - 1).map(({ value }) => value)
  return [...slices, { name: '其他', value: add(...rest) }]
}
