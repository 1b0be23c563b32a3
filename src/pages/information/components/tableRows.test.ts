import { expect, it } from 'vitest'
import { sortRows } from './tableRows'

it.each([
  [
    ['10.5', '9', '1,200.00', '-'],
    ['-', '9', '10.5', '1,200.00'],
  ],
  [
    ['¥80.00', '¥-3.50', '￥1,000.00'],
    ['¥-3.50', '¥80.00', '￥1,000.00'],
  ],
  [
    ['4.04%', '-100.00%', '12%'],
    ['-100.00%', '4.04%', '12%'],
  ],
  [
    ['西冷', '板腱', '牛霖'],
    ['板腱', '牛霖', '西冷'],
  ],
])('sorts %s by what they say', (texts, sorted) => {
  const sort = (sortType: 'asc' | 'desc') =>
    sortRows(
      texts.map(text => ({ text })),
      { sortName: 'text', sortType },
    ).map(({ text }) => text)
  expect(sort('asc')).toEqual(sorted)
  expect(sort('desc')).toEqual(sorted.toReversed())
})
