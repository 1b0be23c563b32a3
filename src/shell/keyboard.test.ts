import { expect, test } from 'vitest'
import { readKeyboard } from './keyboard'

test.each([
  ['closed', { full: 800, page: 800, visible: 800 }, { isOpen: false, height: 0 }],
  ['an address bar that came back', { full: 800, page: 744, visible: 744 }, { isOpen: false, height: 0 }],
  ['lies over the page', { full: 800, page: 800, visible: 499.6 }, { isOpen: true, height: 300 }],
  ['has made the page smaller', { full: 800, page: 500, visible: 500 }, { isOpen: true, height: 0 }],
])('keyboard: %s', (_name, heights, expected) => expect(readKeyboard(heights)).toEqual(expected))
