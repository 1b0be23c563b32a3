import { expect, it } from 'vitest'
import { trendOf } from './figureRules'
import { placeCard, type Slots } from './slots'

it.each([
  [12.5, 'up'],
  ['-3', 'down'],
  [0, 'level'],
  [undefined, 'level'],
  ['-', 'level'],
])('reads the change %s as %s', (change, trend) => {
  expect(trendOf(change)).toBe(trend)
})

it.each<[string, Slots, number, string, Slots]>([
  ['moves a card from another place', ['40', '', '', 60, ''], 1, '60', ['40', '60', '', '', '']],
  ['takes the place of another card', ['40', '10'], 0, '30', ['30', '10']],
  ['leaves a card where it is', ['40', '10'], 1, '10', ['40', '10']],
])('%s', (_, slots, place, code, expected) => {
  expect(placeCard(slots, place, code)).toEqual(expected)
})
