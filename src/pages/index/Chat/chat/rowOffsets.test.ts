import { expect, it } from 'vitest'
import { computeOffsets, growRange, rowAt, updateOffsets } from './rowOffsets'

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

it.each([
  ['grows on both sides', [48, 62], 3, [45, 65]],
  ['no further than wanted', [41, 69], 3, [40, 70]],
  ['what the screen needs comes at once', [58, 72], 3, [50, 72]],
  ['without extra rows only that', [52, 58], 0, [50, 60]],
  ['rows far away go', [20, 90], 3, [37, 73]],
  ['after a jump nothing between is drawn', [100, 130], 3, [50, 60]],
])('the drawn range: %s', (_case, [start, end], extra, expected) => {
  const around = {
    needed: { start: 50, end: 60 },
    wanted: { start: 40, end: 70 },
    kept: { start: 37, end: 73 },
  }
  const next = growRange({ start: start!, end: end! }, around, extra)
  expect([next.start, next.end]).toEqual(expected)
})
