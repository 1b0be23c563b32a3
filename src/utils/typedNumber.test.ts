import { expect, it } from 'vitest'
import { isNumber, normalizeNumber } from './typedNumber'

it.each([
  ['52。5', '52.5'],
  ['５２．５', '52.5'],
  ['－６０', '-60'],
  [' 138 0000 0001 ', '13800000001'],
  ['1,234,567.50', '1234567.50'],
  ['52.', '52.'],
  ['约 12.5 kg', '12.5'],
  ['\u202d1,234.50\u202c', '1234.50'],
  ['41.5元/kg', '41.5'],
])('%s is the number %s', (typed, number) => {
  expect(normalizeNumber(typed)).toBe(number)
  expect(isNumber(number)).toBe(true)
})

it.each(['52，5', '52,5', '1,000', '1,23.5', '1e9', '50..5', '1-5', '5万', '0x10'])(
  '%s is no number',
  typed => {
    expect(isNumber(normalizeNumber(typed))).toBe(false)
  },
)
