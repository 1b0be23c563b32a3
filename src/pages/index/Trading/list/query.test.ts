import { expect, test } from 'vitest'
import { chipsOf, emptyQuery, readQuery, updateTimeOptions, withoutChip } from './query'

const options = {
  type: [
    { dictKey: 1, dictValue: '期货' },
    { dictKey: '3', dictValue: '半期货' },
  ],
  category: [{ dictKey: 1, dictValue: '牛肉' }],
  tag: [{ dictKey: 10, dictValue: '急售' }],
  updateTime: updateTimeOptions,
}
const opened = readQuery(1, { category: '1', business: '[1,3]', country: '5,7', tag: '10', keyword: 'A&B' })

test('a route presets the filters; an empty or broken value presets none', () => {
  expect(opened).toMatchObject({ businessCategory: [1, 3], country: [5, 7], tag: [10], updateTimeType: 3 })
  expect(readQuery(2, { category: '1', country: '', business: '[' })).toMatchObject({
    country: [],
    businessCategory: [],
  })
})

test('every chip undoes its own filter and no other', () => {
  const chips = chipsOf(opened, options)
  expect(chips.map(({ label }) => label)).toEqual(['期货', '半期货', '牛肉', '急售', '3天内'])
  for (const chip of chips)
    expect(chipsOf(withoutChip(opened, chip), options)).toEqual(chips.filter(other => other !== chip))
  expect(chips.reduce(withoutChip, opened)).toEqual({ ...emptyQuery(1), country: [5, 7], keyword: 'A&B' })
})
