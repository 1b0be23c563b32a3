/** The second tap of a double tap is not meant for what the first one has opened or uncovered. */
import { watch } from 'vue'
import { countLayers } from './keys'
import { topPage } from './navigation'

export interface Tap {
  x: number
  y: number
  time: number
}

/** Nobody has read in this time what came up under the finger. */
const GLANCE_MS = 700
/** The arrow at the top means the same on every page: who goes on tapping goes on back. */
const ARROW_GLANCE_MS = 250
const FARTHEST_PX = 40
/** A finger that moves farther drags or swipes. */
const STILL_PX = 10

const distanceOf = (one: Tap, other: Tap) => Math.hypot(one.x - other.x, one.y - other.y)

/** Whether a tap, at the place of the last one, meets what has come since, and only just. */
export const isStray = (tap: Tap, last: Tap | undefined, changedAt: number, glance = GLANCE_MS) =>
  Boolean(last) &&
  changedAt > last!.time &&
  tap.time - changedAt < glance &&
  distanceOf(tap, last!) < FARTHEST_PX

/** When something last opened or closed. */
let changedAt = 0

let last: Tap | undefined
let touch: Tap | undefined
let isTouchStray = false

/** The user has done something else meanwhile: a swipe, a press on the back key. */
export const forgetTap = () => void (last = undefined)

/** For what listens to touches instead of clicks. */
export const isStrayTouch = () => isTouchStray

const read = ({ timeStamp, changedTouches: [finger] }: TouchEvent): Tap | undefined =>
  finger && { x: finger.clientX, y: finger.clientY, time: timeStamp }

function beginTouch(event: TouchEvent) {
  touch = read(event)
  const isArrow = (event.target as Element).closest('[aria-label="返回"]')
  isTouchStray = Boolean(touch) && isStray(touch!, last, changedAt, isArrow ? ARROW_GLANCE_MS : GLANCE_MS)
}

function endTouch(event: TouchEvent) {
  const end = read(event)
  if (!touch || !end) return
  if (distanceOf(touch, end) > STILL_PX) return forgetTap()
  if (!isTouchStray) last = end
  // It becomes no click, nor does it bring up the keyboard.
  else if (event.cancelable) event.preventDefault()
}

let clickedAt = 0

/** The browser itself counts the clicks of a mouse. Those of a finger have been judged as touches. */
function guardClick(event: MouseEvent) {
  if (event.detail < 2 || (event as PointerEvent).pointerType === 'touch')
    return void (clickedAt = event.timeStamp)
  if (changedAt < clickedAt) return
  event.preventDefault()
  event.stopPropagation()
}

export function listenToTaps() {
  watch([topPage, countLayers], () => (changedAt = performance.now()), { flush: 'sync' })
  addEventListener('touchstart', beginTouch, { capture: true, passive: true })
  addEventListener('touchend', endTouch, { capture: true, passive: false })
  addEventListener('mousedown', guardClick, true)
  addEventListener('click', guardClick, true)
}
