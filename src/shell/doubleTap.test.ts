import { expect, test } from 'vitest'
import { isSecondTap } from './doubleTap'

const first = { detail: 1, timeStamp: 1000, clientX: 200, clientY: 700 }

test.each([
  ['soon, and at the same place', 'ios', { timeStamp: 1250, clientX: 206 }, true],
  ['soon, but somewhere else', 'ios', { timeStamp: 1250, clientY: 500 }, false],
  ['later', 'ios', { timeStamp: 1600 }, false],
  ['counted by the browser', 'android', { timeStamp: 1250, detail: 2 }, true],
  ['not counted by a browser that counts', 'android', { timeStamp: 1250 }, false],
])('a tap that comes %s on %s', (_, platform, change, isSecond) =>
  expect(isSecondTap({ ...first, ...change }, first, platform)).toBe(isSecond),
)
