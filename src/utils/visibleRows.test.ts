import { expect, test } from 'vitest'
import { findVisibleRows } from './visibleRows'

test.each([
  ['no rows', 0, 0, [0, 0]],
  ['fewer than a screenful', 3, 0, [0, 3]],
  ['still below what stands above them', 2000, -900, [0, 18]],
  ['the middle', 2000, 50_030, [996, 1014]],
  ['the end', 2000, 99_500, [1982, 2000]],
  ['a list that shrank under the screen', 20, 99_500, [2, 20]],
])('%s', (_case, count, top, [start, end]) =>
  expect(findVisibleRows(count, 50, top, 500)).toEqual({ start, end }),
)
