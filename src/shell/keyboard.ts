export interface Keyboard {
  isOpen: boolean
  /** How much of the page it covers, in CSS pixels: none where the browser has made the page smaller. */
  height: number
  /** How much iOS has pushed out at the top, to show the field above the keyboard. */
  pushed: number
}

interface Heights {
  /** Of the page before the keyboard came. */
  full: number
  page: number
  /** What can be seen of it, and where that begins. */
  visible: number
  top: number
}

// Less than any keyboard, more than an address bar that comes and goes.
const LEAST_HEIGHT = 120

export function readKeyboard({ full, page, visible, top }: Heights): Keyboard {
  const isOpen = full - visible > LEAST_HEIGHT
  const hidden = isOpen ? Math.round(page - visible) : 0
  const pushed = Math.min(hidden, Math.round(top))
  return { isOpen, height: hidden - pushed, pushed }
}

const fullHeights = new Map<number, number>()

/** The height of the page without a keyboard. Unlike `innerHeight` it makes the browser lay nothing out. */
export const fullHeight = () => Math.max(...fullHeights.values())

function measure() {
  const { innerWidth, innerHeight, visualViewport } = window
  const full = Math.max(fullHeights.get(innerWidth) ?? 0, innerHeight)
  fullHeights.set(innerWidth, full)
  const { height, scale, offsetTop } = visualViewport ?? { height: innerHeight, scale: 1, offsetTop: 0 }
  return readKeyboard({ full, page: innerHeight, visible: height * scale, top: offsetTop })
}

// Measured once for all: measuring lays the page out, and every closed popup listens while its page is being built.
let last = measure()
const listeners = new Set<(keyboard: Keyboard) => unknown>()

function look() {
  const now = measure()
  if (now.isOpen === last.isOpen && now.height === last.height && now.pushed === last.pushed) return
  last = now
  for (const listener of listeners) listener(now)
}
for (const view of [window, window.visualViewport]) view?.addEventListener('resize', look)
window.visualViewport?.addEventListener('scroll', look)

/** Calls the listener whenever the keyboard comes, goes or changes; returns the unsubscribe function. */
export function onKeyboardChange(listener: (keyboard: Keyboard) => unknown) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function hideKeyboard() {
  const field = document.activeElement
  if (field instanceof HTMLElement && field.matches('input, textarea, [contenteditable]')) field.blur()
}
