/** The app by keys alone: they tap, close what lies over a page, and don't wander below it. */
import { nextTick, shallowReactive } from 'vue'
import { pressBack } from './navigation'

const FIELDS = 'input, textarea, select, [contenteditable]'
const REACHABLE = `a[href], button, ${FIELDS}, video[controls], [tabindex="0"]`
// Browsers tap their own buttons and links; these have a role alone, or are rows of a table.
const TAPPED =
  '[role=button], [role=link], [role=option], [role=switch], [role=checkbox], [role=radio], [role=tab], tr, th'

/** Days of a calendar, texts of a wheel, letters beside a list: the tab key stops at one of them, the arrow keys lead to the others. */
const GROUP = '.van-calendar__days, .van-picker-column, .van-index-bar__sidebar'
const MEMBER = '.van-calendar__day[tabindex], .van-picker-column__item, .van-index-bar__index'
const CHOSEN = ':is([class*="--selected"], [class*="--start"])'
const WEEK: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 }
const COLUMN: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 }

/** For what answers a tap only sometimes, or for some: `v-bind="tappable(onClick)"`. */
export const tappable = (isTappable: unknown, role: 'button' | 'link' = 'button') =>
  isTappable ? { role, tabindex: 0 } : {}

interface Layer {
  box: HTMLElement
  /** What had the focus before. */
  opener: Element | null
}
const layers = shallowReactive<Layer[]>([])

/** How much lies over the pages just now. */
export const countLayers = () => layers.length

/** `byKeys` marks the document while its user goes from place to place by keys. A thumb that types does not. */
const { dataset } = document.documentElement

export const isByKeys = () => Boolean(dataset.byKeys)

/** For who goes by keys. To others a field that takes the focus unasked would bring up the phone's keyboard. */
export function giveFocus(element: Element | null | undefined) {
  if (element instanceof HTMLElement && element.isConnected && (isByKeys() || !element.matches(FIELDS)))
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
      giveFocus(layer.opener)
  }
}

const releases = new WeakMap<HTMLElement, () => void>()

/** For what is drawn only while it is open. */
export const vHoldFocus = {
  mounted: (box: HTMLElement) => void releases.set(box, holdFocus(box)),
  beforeUnmount: (box: HTMLElement) => releases.get(box)?.(),
}

/** Where the tab key stops. */
function placesIn(box: HTMLElement) {
  const stopOf = (group: Element) =>
    group.contains(document.activeElement)
      ? document.activeElement
      : (group.querySelector(`${CHOSEN}:is(${MEMBER})`) ?? group.querySelector(MEMBER))
  return [...box.querySelectorAll<HTMLElement>(`${REACHABLE}, ${MEMBER}`)].filter(place => {
    const group = place.closest(GROUP)
    return (
      (group ? place === stopOf(group) : !place.matches(':disabled, [tabindex="-1"]')) &&
      place.getClientRects().length &&
      getComputedStyle(place).visibility !== 'hidden'
    )
  })
}

/** From the last place the tab key leads to the first, and back. */
function stayInside(box: HTMLElement, event: KeyboardEvent) {
  const places = placesIn(box)
  const current = document.activeElement as HTMLElement
  const step = event.shiftKey ? -1 : 1
  const next = places[places.indexOf(current) + step]
  const isInside = box.contains(current) && (current !== box || !event.shiftKey)
  // Within a field for a time, only the browser knows the next place.
  if (isInside && next && !current.closest(GROUP) && !next.closest(GROUP)) return
  event.preventDefault()
  ;((isInside && next) || places.at(event.shiftKey ? -1 : 0))?.focus()
}

/** On to what follows the box on its page, or else to the page's first place. */
export function focusAfter(box: HTMLElement) {
  const places = placesIn(box.closest<HTMLElement>('.page')!)
  const follows = (place: HTMLElement) =>
    !box.contains(place) && box.compareDocumentPosition(place) & Node.DOCUMENT_POSITION_FOLLOWING
  ;(places.find(follows) ?? places[0])?.focus()
}

const membersOf = (box: Element) => [...box.querySelectorAll<HTMLElement>(MEMBER)]

/** Past the end of a month the arrow keys go on in the one beside it, unless nothing can be chosen there. */
async function turnMonth(calendar: Element, place: number) {
  const turn = place < 0 ? 'prev-month' : 'next-month'
  const button = calendar.querySelector<HTMLButtonElement>(`[data-turn="${turn}"]`)
  if (!button || button.disabled) return
  button.click()
  await nextTick()
  membersOf(calendar).at(place)?.focus({ preventScroll: true })
}

function stepInGroup(event: KeyboardEvent, member: HTMLElement) {
  const group = member.closest(GROUP)!
  const calendar = group.closest('.van-calendar')
  const step = (calendar ? WEEK : COLUMN)[event.key]
  if (!step) return
  event.preventDefault()
  const members = membersOf(group)
  const place = members.indexOf(member) + step
  const next = members[place]
  next?.focus({ preventScroll: true })
  // On a wheel, moving to an option chooses it.
  if (group.matches('.van-picker-column')) next?.click()
  if (calendar && !next) void turnMonth(calendar, place < 0 ? place : place - members.length)
}

/**
 * What an input method takes for itself, such as the Enter that ends a word, is no command to any field or row. Safari
 * tells it by its code alone.
 */
const hideTyping = (event: KeyboardEvent) =>
  (event.isComposing || event.keyCode === 229) && event.stopPropagation()

function pressKey(event: KeyboardEvent) {
  const { key, target } = event
  if (key === 'Tab' || !(target instanceof Element && target.matches(FIELDS))) dataset.byKeys = 'true'
  if (event.defaultPrevented) return
  const layer = layers.findLast(({ box }) => box.isConnected && !box.closest('[inert]'))
  if (key === 'Tab' && layer) return stayInside(layer.box, event)
  if (key === 'Escape' && layer) return void pressBack()
  if (!(target instanceof HTMLElement)) return
  if (target.matches(MEMBER)) stepInGroup(event, target)
  if ((key !== 'Enter' && key !== ' ') || event.repeat) return
  if (!target.matches(TAPPED) || target.matches('a[href], button, input')) return
  event.preventDefault()
  target.click()
}

export function listenToKeys() {
  addEventListener('keydown', hideTyping, true)
  addEventListener('keydown', pressKey)
  addEventListener('pointerdown', () => delete dataset.byKeys, true)
}
