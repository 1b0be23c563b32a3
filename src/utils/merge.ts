/** Two people change one record: what this phone's user typed, and what the gateway holds by now. */
import { RESTS, ROW_NAMES } from '@/api/erp/rows'
import { isRecord } from '@/api/shape'

type Row = Record<string, unknown>

const isNothing = (value: unknown) => value === null || value === undefined || value === ''

/** A container "0012", a model "1e3" and the number of an account are no quantities: each digit counts. */
const isQuantity = (text: string) =>
  text !== '' && Number.isFinite(Number(text)) && !/^[+-]?0\d|[a-z]|\d{16}/i.test(text)

/** The gateway writes "12.5" and 12.5, and leaves out what is empty. */
export const textOf = (value: unknown) =>
  JSON.stringify(value, (_, part: unknown) => {
    if (isNothing(part)) return undefined
    if (typeof part !== 'string') return part
    const text = part.trim()
    return isQuantity(text) ? Number(text) : text
  })

export const isAlike = (one: unknown, other: unknown) => textOf(one) === textOf(other)

const isRows = (list: unknown): list is Row[] => Array.isArray(list) && list.every(isRecord)

const nameOf = (row: Row) =>
  // A draw on the opening stock has no document: null is its name.
  row.originOrderId === null ? 'start' : ROW_NAMES.map(name => row[name]).find(value => !isNothing(value))

/** Whether two rows without a number or a name say the same: the gateway may have completed one of them. */
function isSameContent(one: Row, other: Row) {
  const shared = Object.keys(one).filter(name => !isNothing(one[name]) && !isNothing(other[name]))
  return shared.length > 0 && shared.every(name => isAlike(one[name], other[name]))
}

/** With the goods, as lines of one purchase may share its id. An `id` that only repeats the `goodsId` is no number. */
const numberOf = ({ id, goodsId }: Row) =>
  isNothing(id) || String(id) === String(goodsId) ? undefined : [id, goodsId].join()

const areSame = (tell: (row: Row) => unknown) => (one: Row, other: Row) =>
  !isNothing(tell(one)) && String(tell(one)) === String(tell(other))

/** Pairs the rows of two versions of a list: by number, whole content, name, or the fields that both have. */
function pairRows(rows: Row[], others: Row[]) {
  const pairs = new Map<Row, Row>()
  const free = new Set(others)
  for (const isSame of [areSame(numberOf), areSame(textOf), areSame(nameOf), isSameContent])
    for (const row of rows) {
      const found = pairs.has(row) ? undefined : [...free].find(other => isSame(row, other))
      if (!found) continue
      pairs.set(row, found)
      free.delete(found)
    }
  return pairs
}

/** Whose value stays where both have changed one field: this user's, or the gateway's. */
type Winner = 'mine' | 'fresh'

const isAscending = (places: number[]) => places.every((place, index) => !index || places[index - 1]! < place)

/**
 * Pairs the gateway's rows with the user's: old ones by the row that both come from, new ones by what they say. Two new
 * fees of one kind are two, unless they say the same.
 */
function pairVersions(fresh: Row[], oldOfFresh: Map<Row, Row>, mine: Row[], oldOfMine: Map<Row, Row>) {
  const ownOfOld = new Map([...oldOfMine].map(([own, old]) => [old, own]))
  const known = fresh.flatMap(row => {
    const own = ownOfOld.get(oldOfFresh.get(row)!)
    return own ? [[row, own] as const] : []
  })
  const added = pairRows(
    fresh.filter(row => !oldOfFresh.has(row)),
    mine.filter(own => !oldOfMine.has(own)),
  )
  const isOneFee = ([row, own]: [Row, Row]) => isNothing(row.feeType) || isSameContent(row, own)
  return new Map([...known, ...[...added].filter(isOneFee)])
}

/** A row that the user has removed is gone, and one that he has changed is there. New ones stand at the end. */
function mergeRows(base: Row[], mine: Row[], fresh: Row[], winner: Winner) {
  const [oldOfMine, oldOfFresh] = [pairRows(mine, base), pairRows(fresh, base)]
  const mineOfFresh = pairVersions(fresh, oldOfFresh, mine, oldOfMine)
  const theirs = fresh.flatMap(row => {
    const own = mineOfFresh.get(row)
    if (own) return { own, row: mergeChanges(oldOfMine.get(own), own, row, winner) }
    return oldOfFresh.has(row) ? [] : { own, row }
  })
  const areThere = new Set(mineOfFresh.values())
  const added = mine.flatMap(own => {
    if (areThere.has(own)) return []
    const old = oldOfMine.get(own)
    if (!old) return { own, row: own }
    if (isAlike(old, own)) return []
    // The gateway has deleted the row: the user's goes on as a new one, without its number. Where the gateway wins it
    // stands as it was, so that the screen can mark what the user has changed.
    return { own, row: { ...(winner === 'fresh' ? old : own), ...(numberOf(own) && { id: '' }) } }
  })
  const merged = [...theirs, ...added]
  const isMoved = !isAscending(
    mine.flatMap(own => base.indexOf(oldOfMine.get(own)!)).filter(place => place >= 0),
  )
  const placeOf = ({ own }: (typeof merged)[number]) => (own ? mine.indexOf(own) : mine.length)
  if (isMoved) merged.sort((one, other) => placeOf(one) - placeOf(other))
  return merged.map(({ row }) => row)
}

/** An id and its name are one choice, and come from one person. */
function mergeChoice(id: string, base: Row, mine: Row, fresh: Row, winner: Winner) {
  const name = id.replace(/Id$/, 'Name')
  const choiceIn = (row: Row) => [row[id], row[name]]
  const [old, own, theirs] = [choiceIn(base), choiceIn(mine), choiceIn(fresh)]
  if ([...own, ...theirs].includes(undefined)) return {}
  // The gateway has numbered a typed name since.
  const isNumbered = isNothing(own[0]) && isAlike(own[1], theirs[1]) && !isAlike(theirs, old)
  const [chosen, called] = isNumbered ? theirs : mergeChanges(old, own, theirs, winner)
  return { [id]: chosen, [name]: called }
}

/** `fresh`, and on top of it what the user has changed since `base`. */
export function mergeChanges<Value>(base: unknown, mine: Value, fresh: Value, winner?: Winner): Value
export function mergeChanges(base: unknown, mine: unknown, fresh: unknown, winner: Winner = 'mine'): unknown {
  if (fresh === undefined) return mine
  if (isAlike(mine, base) || isAlike(mine, fresh)) return fresh
  if (isRecord(mine) && isRecord(fresh)) {
    const old = isRecord(base) ? base : {}
    const names = Object.keys({ ...mine, ...fresh })
    const winnerOf = (name: string) => (RESTS.includes(name) ? 'fresh' : winner)
    const fields = names.map(name => [name, mergeChanges(old[name], mine[name], fresh[name], winnerOf(name))])
    const choices = names
      .filter(name => name.endsWith('Id'))
      .map(id => mergeChoice(id, old, mine, fresh, winner))
    return Object.assign(Object.fromEntries(fields), ...choices)
  }
  if (isRows(mine) && isRows(fresh)) return mergeRows(isRows(base) ? base : [], mine, fresh, winner)
  return winner === 'mine' || isAlike(base, fresh) ? mine : fresh
}

/** Whether a record holds all of `content`. It may lack what only a form knows, and counts the stock its own way. */
export function holds(record: unknown, content: unknown): boolean {
  if (record === undefined || isAlike(record, content)) return true
  if (isRecord(record) && isRecord(content))
    return Object.keys(content).every(name => RESTS.includes(name) || holds(record[name], content[name]))
  return (
    isRows(record) &&
    isRows(content) &&
    record.length === content.length &&
    record.every((row, index) => holds(row, content[index]))
  )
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
