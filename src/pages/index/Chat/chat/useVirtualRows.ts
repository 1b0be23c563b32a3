import { nextTick, onBeforeUnmount, onMounted, ref, shallowRef, watch, type Ref } from 'vue'
import type { TimMessage } from '@/plugins/im/types'
import { keyOf } from '@/utils/messages/key'
import { computeOffsets, growRange, rowAt, updateOffsets } from './rowOffsets'

const FIRST_GUESS_PX = 76
/** Beyond the screen's edges: rows this near are drawn at once, those further out a few a frame. */
const NEEDED_PX = 80
const WANTED_PX = 800
/** A little more, so that a row at the edge doesn't come and go as its neighbours are measured. */
const KEPT_PX = 1000
/** Keeps up with a fast finger; twice as many take a slow phone longer than a frame may last. */
const ROWS_PER_FRAME = 3
/** Within this distance of the newest end, the list follows new messages. */
const AT_END_PX = 60
const OLDER_AHEAD_ROWS = 40
/** The container's height grows in large steps: each change of it repaints every row. */
const RESERVE_PX = 20_000

/**
 * Draws only the rows around the screen. The scroller counts from its lower end (`column-reverse`), so that older
 * pages and growing pictures above leave everything in place; changes below are made up for before they are painted.
 */
export function useVirtualRows(
  scroller: Readonly<Ref<HTMLElement | null>>,
  rows: () => TimMessage[],
  needOlder: () => void,
) {
  const measured = new Map<string, number>()
  let measuredSum = 0
  let current = rows()
  /** As measured; a guess for rows that were never drawn. */
  let heights = new Float64Array()
  let offsets = computeOffsets(heights)
  let viewHeight = window.innerHeight
  /** From the newest end to the lower edge of the screen. */
  let distance = 0
  let drawn = { start: 0, end: 0 }
  let frame = 0
  /** A page of rows has just arrived. Its frame draws no spare rows, as it has enough to do. */
  let hasNewRows = false

  const range = shallowRef({ start: 0, end: 0, height: 0, below: 0 })
  const isAtNewest = ref(true)

  function layOut() {
    // Whole pixels, as `scrollTop` takes them: a fraction could not be made up for.
    const guess = measured.size ? Math.round(measuredSum / measured.size) : FIRST_GUESS_PX
    heights = Float64Array.from(current, row => measured.get(keyOf(row)) ?? guess)
    offsets = computeOffsets(heights)
  }

  const findRowsWithin = (margin: number) => ({
    start: rowAt(offsets, distance + viewHeight + margin),
    end: Math.min(current.length, rowAt(offsets, distance - margin) + 1),
  })

  /** Draws what the screen needs, and up to `extra` more rows on each side. True when no more are wanted. */
  function draw(extra: number) {
    const needed = findRowsWithin(NEEDED_PX)
    const wanted = findRowsWithin(WANTED_PX)
    drawn = growRange(drawn, { needed, wanted, kept: findRowsWithin(KEPT_PX) }, extra)
    const { start, end } = drawn
    const last = range.value
    const spare = last.height - offsets[0]!
    const hasReserve = spare > RESERVE_PX / 4 && spare < RESERVE_PX * 3
    const height = hasReserve ? last.height : Math.ceil(offsets[0]!) + RESERVE_PX
    const below = offsets[end]!
    if (
      start !== last.start ||
      end !== last.end ||
      (start ? height : 0) !== last.height ||
      below !== last.below
    )
      range.value = { start, end, below, height: start ? height : 0 }
    return start <= wanted.start && end >= wanted.end
  }

  function grow() {
    frame = 0
    const isWhole = draw(hasNewRows ? 0 : ROWS_PER_FRAME)
    hasNewRows = false
    // Not while the chat opens: its first rows come first.
    if (drawn.start < OLDER_AHEAD_ROWS && (isWhole || distance > viewHeight)) needOlder()
    if (!isWhole) growSoon()
  }

  const growSoon = () => void (frame ||= requestAnimationFrame(grow))

  function drawNeeded() {
    draw(0)
    growSoon()
  }

  function moveTo(height: number) {
    distance = Math.max(0, height)
    isAtNewest.value = distance < AT_END_PX
    drawNeeded()
    void nextTick(() => {
      if (scroller.value) scroller.value.scrollTop = -distance
    })
  }

  /** Makes a change, and leaves the row in the middle of the screen where it is. */
  function keepScrollPosition(change: () => void) {
    const place = rowAt(offsets, distance + viewHeight / 2)
    const anchor = current[place]
    const before = offsets[place + 1] ?? 0
    change()
    const find = () => current.findLastIndex(row => keyOf(row) === keyOf(anchor!))
    const after = isAtNewest.value || !anchor ? -1 : current[place] === anchor ? place : find()
    const shift = after < 0 ? 0 : offsets[after + 1]! - before
    distance += shift
    drawNeeded()
    if (shift)
      void nextTick(() => {
        if (scroller.value) scroller.value.scrollTop -= shift
      })
  }

  function onScroll() {
    // A closed page is unmounted, but can still scroll while it slides out.
    if (!scroller.value) return
    distance = -scroller.value.scrollTop
    isAtNewest.value = distance < AT_END_PX
    // Still in this frame: its callbacks run after its scroll events.
    growSoon()
  }

  /** Only rows that are drawn are measured. */
  function measure(changed: Map<string, number>) {
    const { start, end } = range.value
    let lowest = -1
    for (let place = start; place < end; place++) {
      const key = keyOf(current[place]!)
      const height = changed.get(key)
      if (height === undefined) continue
      measuredSum += height - (measured.get(key) ?? 0)
      measured.set(key, height)
      heights[place] = height
      lowest = place
    }
    updateOffsets(offsets, heights, lowest)
  }

  const observer = new ResizeObserver(entries => {
    const changed = new Map<string, number>()
    for (const { target } of entries) {
      // Not `borderBoxSize`: iOS has it from 15.4 on.
      const { height } = target.getBoundingClientRect()
      const { key } = (target as HTMLElement).dataset
      if (key && height && measured.get(key) !== height) changed.set(key, height)
    }
    if (changed.size) keepScrollPosition(() => measure(changed))
  })

  const viewObserver = new ResizeObserver(([entry]) => {
    const { height } = entry!.contentRect
    if (height) keepScrollPosition(() => (viewHeight = height))
  })

  watch(rows, next =>
    keepScrollPosition(() => {
      // Older rows come in before the drawn ones.
      const first = current[drawn.start]
      const start = first ? next.findIndex(row => keyOf(row) === keyOf(first)) : -1
      if (start >= 0) drawn = { start, end: start + drawn.end - drawn.start }
      current = next
      hasNewRows = true
      layOut()
    }),
  )
  layOut()
  drawNeeded()

  onMounted(() => viewObserver.observe(scroller.value!))
  onBeforeUnmount(() => {
    cancelAnimationFrame(frame)
    observer.disconnect()
    viewObserver.disconnect()
  })

  return {
    range,
    isAtNewest,
    onScroll,
    /** Each rendered row registers its element here. */
    observer,
    scrollToNewest: () => moveTo(0),
    /** Brings a row to the middle of the screen. */
    scrollToRow(key: string) {
      const place = current.findLastIndex(row => keyOf(row) === key)
      if (place >= 0) moveTo((offsets[place]! + offsets[place + 1]! - viewHeight) / 2)
    },
  }
}
