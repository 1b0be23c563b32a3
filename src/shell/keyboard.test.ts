import { expect, test, vi } from 'vitest'
import { onKeyboardChange, readKeyboard } from './keyboard'

const closed = { isOpen: false, height: 0, pushed: 0 }

test.each([
  ['closed', { full: 800, page: 800, visible: 800, top: 0 }, closed],
  ['an address bar that came back', { full: 800, page: 744, visible: 744, top: 0 }, closed],
  ['lies over the page', { full: 800, page: 800, visible: 499.6, top: 0 }, { height: 300, pushed: 0 }],
  ['pushes the page up', { full: 800, page: 800, visible: 500, top: 120 }, { height: 180, pushed: 120 }],
  ['has made the page smaller', { full: 800, page: 500, visible: 500, top: 0 }, { height: 0, pushed: 0 }],
])('keyboard: %s', (_name, heights, expected) =>
  expect(readKeyboard(heights)).toEqual({ isOpen: true, ...expected }),
)

test('a listener hears each change once, also of a keyboard that was open before it came', () => {
  const full = window.innerHeight
  function resize(height: number) {
    window.innerHeight = height
    window.dispatchEvent(new Event('resize'))
  }
  const listener = vi.fn<(keyboard: object) => void>()
  resize(full - 300)
  const stop = onKeyboardChange(listener)
  for (const height of [full - 300, full, full - 50]) resize(height)
  stop()
  for (const height of [full - 300, full]) resize(height)
  expect(listener.mock.calls).toEqual([[closed]])
})
