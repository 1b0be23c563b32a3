import { expect, it } from 'vitest'
import { holdsChanges, mergeChanges } from './merge'

const sheet = (version: number, rows: [id: string, price: number | string, weight: number | string][]) => ({
  version,
  memo: '',
  rows: rows.map(([id, price, weight]) => ({ id, price, weight })),
})
const base = sheet(1, [
  ['1', 30, 500],
  ['2', 40, 800],
  ['3', 50, 900],
])

it('puts what was typed on top of what a colleague has changed, row by row', () => {
  const mine = sheet(1, [
    ['1', '31.5', 500],
    ['3', 50, 900],
    ['', 60, 100],
  ])
  const fresh = sheet(2, [
    ['1', 30, 450],
    ['2', 40, 700],
    ['4', 70, 200],
  ])
  expect(mergeChanges(base, mine, fresh)).toEqual(
    sheet(2, [
      ['1', '31.5', 450],
      ['4', 70, 200],
      ['', 60, 100],
    ]),
  )
})

it('takes a list without ids as a whole, so that no row is doubled', () => {
  const fees = (...amounts: number[]) => ({ fees: amounts.map(amount => ({ amount })) })
  expect(mergeChanges(fees(5), fees(5, 6), fees(5, 7))).toEqual(fees(5, 6))
  expect(mergeChanges(fees(5), fees(5), fees(5, 7))).toEqual(fees(5, 7))
})

it.each([
  ['all of it', { ...base, version: 2, memo: '已核对' }, true],
  ['a colleague’s text', { ...base, version: 2, memo: '另一个' }, false],
])('knows from the record whether a save has arrived: %s', (_, fresh, isThere) => {
  expect(holdsChanges(base, { ...base, memo: '已核对 ' }, fresh)).toBe(isThere)
})

it('finds rows that the gateway has numbered and completed, and misses those that are not there', () => {
  const mine = { rows: [...base.rows, { id: '', price: '60.0', weight: 100 }] }
  const saved = { rows: [...base.rows, { id: '9', price: 60, weight: 100, amount: 6000 }] }
  expect([holdsChanges(base, mine, saved), holdsChanges(base, mine, base)]).toEqual([true, false])
})
