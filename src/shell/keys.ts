/** The app by keys alone: they tap, close what lies over a page, and don't wander below it. */
import { pressBack } from './navigation'

const FIELDS = 'input, textarea, select, [contenteditable]'
const REACHABLE = `a[href], button, ${FIELDS}, video[controls], [tabindex="0"]`
// Browsers tap their own buttons and links; these have a role alone, or are rows of a table.
const TAPPED =
  '[role=button], [role=link], [role=option], [role=switch], [role=checkbox], [role=radio], [role=tab], tr, th'

/** For what answers a tap only sometimes, or for some: `v-bind="tappable(onClick)"`. */
export const tappable = (isTappable: unknown, role: 'button' | 'link' = 'button') =>
  isTappable ? { role, tabindex: 0 } : {}

interface Layer {
  box: HTMLElement
  /** What had the focus before. */
  opener: Element | null
}
const layers: Layer[] = []

/** `byKeys` marks the document while its user goes from place to place by keys. A thumb that types does not. */
const { dataset } = document.documentElement

/** A field that takes the focus unasked would bring up the phone's keyboard. */
export function returnFocus(element: Element | null | undefined) {
  if (element instanceof HTMLElement && element.isConnected && (dataset.byKeys || !element.matches(FIELDS)))
    element.focus({ preventScroll: true })
}

/** What has opened over a page takes the focus and keeps it, until the returned function gives it back. */
export function holdFocus(box: HTMLElement) {
  const layer = { box, opener: document.activeElement }
  layers.push(layer)
  if (!box.hasAttribute('tabindex')) box.tabIndex = -1
  // While a thumb types, its keyboard stays.
  const isTyping = !dataset.byKeys && layer.opener?.matches(FIELDS)
  if (!isTyping && !box.contains(layer.opener)) box.focus({ preventScroll: true })
  return () => {
    const place = layers.indexOf(layer)
    if (place < 0) return
    layers.splice(place, 1)
    // A question that a sheet has asked may outlive it.
    for (const other of layers) if (box.contains(other.opener)) other.opener = layer.opener
    const { activeElement } = document
    if (!activeElement || activeElement === document.body || box.contains(activeElement))
      returnFocus(layer.opener)
  }
}

const releases = new WeakMap<HTMLElement, () => void>()

/** For what is drawn only while it is open. */
export const vHoldFocus = {
  mounted: (box: HTMLElement) => void releases.set(box, holdFocus(box)),
  beforeUnmount: (box: HTMLElement) => releases.get(box)?.(),
}

/** From the last place the tab key leads to the first, and back. */
function stayInside(box: HTMLElement, event: KeyboardEvent) {
  const places = [...box.querySelectorAll<HTMLElement>(REACHABLE)].filter(
    place =>
      !place.matches(':disabled, [tabindex="-1"]') &&
      place.getClientRects().length &&
      getComputedStyle(place).visibility === 'visible',
  )
  const current = document.activeElement
  const [from, to] = event.shiftKey ? [places[0], places.at(-1)] : [places.at(-1), places[0]]
  const isInside = box.contains(current) && (current !== box || !event.shiftKey)
  if (isInside && current !== from && places.length) return
  event.preventDefault()
  to?.focus()
}

function pressKey(event: KeyboardEvent) {
  const { key, target } = event
  if (key === 'Tab' || !(target instanceof Element && target.matches(FIELDS))) dataset.byKeys = 'true'
  // The key may belong to an input method.
  if (event.defaultPrevented || event.isComposing || event.keyCode === 229) return
  const layer = layers.findLast(({ box }) => box.isConnected && !box.closest('[inert]'))
  if (key === 'Tab' && layer) return stayInside(layer.box, event)
  if (key === 'Escape' && layer) return void pressBack()
  if ((key !== 'Enter' && key !== ' ') || event.repeat || !(target instanceof HTMLElement)) return
  if (!target.matches(TAPPED) || target.matches('a[href], button, input')) return
  event.preventDefault()
  target.click()
}

export function listenToKeys() {
  addEventListener('keydown', pressKey)
  addEventListener('pointerdown', () => delete dataset.byKeys, true)
}
