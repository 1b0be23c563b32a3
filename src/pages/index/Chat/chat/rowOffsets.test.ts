import { expect, it } from 'vitest'
import { updateOffsets, rowAt, computeOffsets } from './rowOffsets'

// The oldest row reaches from 60 to 100 above the newest end, the newest from 0 to 10.
const offsets = computeOffsets([40, 50, 10])

it.each([
  [-5, 2],
  [0, 2],
  [9.9, 2],
  [10, 1],
  [59, 1],
  [60, 0],
  [99, 0],
  [500, 0],
])('at %f stands row %i', (height, row) => expect(rowAt(offsets, height)).toBe(row))

it('an empty chat has no offsets', () => {
  expect([...computeOffsets([])]).toEqual([0])
  expect(rowAt(computeOffsets([]), 20)).toBe(0)
})

it('a row that turns out higher lifts what is above it', () => {
  const heights = [40, 50, 10]
  const stacked = computeOffsets(heights)
  heights[1] = 80
  updateOffsets(stacked, heights, 1)
  expect([...stacked]).toEqual([130, 90, 10, 0])
})
