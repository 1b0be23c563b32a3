import { expect, test } from 'vitest'
import { isStray } from './doubleTap'

const first = { x: 200, y: 700, time: 1000 }

test.each([
  ['meets what it has opened', { time: 1600 }, 1020, true],
  ['meets what came after a slow answer', { time: 3100 }, 3000, true],
  ['was made before that stood', { time: 1300 }, 1350, true],
  ['meets what was there before', { time: 1250 }, 900, false],
  ['comes after a glance', { time: 1800 }, 1020, false],
  ['goes elsewhere', { time: 1600, y: 640 }, 1020, false],
])('a second tap that %s', (_, change, changedAt, isSecond) =>
  expect(isStray({ ...first, ...change }, first, changedAt)).toBe(isSecond),
)
