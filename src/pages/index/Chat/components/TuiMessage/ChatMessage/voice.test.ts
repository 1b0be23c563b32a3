import { expect, it } from 'vitest'
import { formatRemaining, secondsOf } from './voice'

it.each([
  [3000, 0, '00:03'],
  [3000, 1, '00:02'],
  [3000, 3, '00:00'],
  [3000, 4, '00:00'],
  [75_000, 0, '01:15'],
  [725_400, 0, '12:05'],
  [1040, 0, '00:01'],
])('%i ms, %i s played: %s', (duration, played, text) => {
  expect(formatRemaining(secondsOf(duration), played)).toBe(text)
})
