import { expect, it } from 'vitest'
import { areSmallEnough } from './uploadRules'

const MB = 1_048_576

it.each([
  ['each for itself', [2, 12, 3], undefined, [true, false, true]],
  ['exactly the limit', [10], undefined, [true]],
  ['the sum', [6, 5, 4], 0, [true, false, true]],
  ['the sum with what is there', [5], 6 * MB, [false]],
  ['the sum after a deletion', [9], 0, [true]],
])('pictures are small enough: %s', (_, megabytes, used, accepted) => {
  const sizes = megabytes.map(size => size * MB)
  expect(areSmallEnough(sizes, 10, used)).toEqual(accepted)
})
