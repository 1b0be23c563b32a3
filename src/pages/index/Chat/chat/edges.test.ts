import { expect, it } from 'vitest'
import { restack, rowAt, stackRows } from './edges'

// The oldest row reaches from 60 to 100 above the newest end, the newest from 0 to 10.
const edges = stackRows([40, 50, 10])

it.each([
  [-5, 2],
  [0, 2],
  [9.9, 2],
  [10, 1],
  [59, 1],
  [60, 0],
  [99, 0],
  [500, 0],
])('at %f stands row %i', (height, row) => expect(rowAt(edges, height)).toBe(row))

it('an empty chat has no edges', () => {
  expect([...stackRows([])]).toEqual([0])
  expect(rowAt(stackRows([]), 20)).toBe(0)
})

it('a row that turns out higher lifts what is above it', () => {
  const heights = [40, 50, 10]
  const stacked = stackRows(heights)
  heights[1] = 80
  restack(stacked, heights, 1)
  expect([...stacked]).toEqual([130, 90, 10, 0])
})
