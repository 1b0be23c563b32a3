import { nextTick, onBeforeUnmount, onMounted, ref, shallowRef, watch, type Ref } from 'vue'
import type { TimMessage } from '@/plugins/im/types'
import { restack, rowAt, stackRows } from './edges'
import { keyOf } from './rows'

const FIRST_GUESS_PX = 76
/** What stands ready above and below the screen; it grows frame by frame, so that no frame draws much. */
const NEAREST_PX = 80
const FARTHEST_PX = 800
const GROWTH_PX = 160
/** So close to the newest end the reader follows what arrives. */
const AT_END_PX = 60
/** Once they stand ready, rows come and go in groups, so that most frames change nothing. */
const GROUP_ROWS = 6
const OLDER_AHEAD_ROWS = 40
/** The room for rows grows in steps: as long as it stays the same, no row that stands is painted again. */
const ROOM_PX = 20_000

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
  let known = rows()
  /** As measured; a guess for rows that were never drawn. */
  let heights = new Float64Array()
  let edges = stackRows(heights)
  let viewHeight = window.innerHeight
  /** From the newest end to the lower edge of the screen. */
  let distance = 0
  let reach = NEAREST_PX
  let frame = 0

  const range = shallowRef({ start: 0, end: 0, room: 0, below: 0 })
  const isAtNewest = ref(true)

  function stack() {
    const guess = measured.size ? measuredSum / measured.size : FIRST_GUESS_PX
    heights = Float64Array.from(known, row => measured.get(keyOf(row)) ?? guess)
    edges = stackRows(heights)
  }

  function draw() {
    const highest = rowAt(edges, distance + viewHeight + reach)
    const lowest = rowAt(edges, distance - reach)
    const group = reach === FARTHEST_PX ? GROUP_ROWS : 1
    const start = highest - (highest % group)
    const end = Math.min(known.length, lowest - (lowest % group) + group)
    const last = range.value
    const spare = last.room - edges[0]!
    const isRoomy = spare > ROOM_PX / 4 && spare < ROOM_PX * 3
    const room = isRoomy ? last.room : Math.ceil(edges[0]!) + ROOM_PX
    const below = edges[end]!
    if (start !== last.start || end !== last.end || (start ? room : 0) !== last.room || below !== last.below)
      range.value = { start, end, below, room: start ? room : 0 }
    // Not while the chat opens: its first rows come first.
    if (start < OLDER_AHEAD_ROWS && (reach === FARTHEST_PX || distance > viewHeight)) needOlder()
    if (reach < FARTHEST_PX && !frame) frame = requestAnimationFrame(grow)
  }

  function grow() {
    frame = 0
    reach = Math.min(FARTHEST_PX, reach + GROWTH_PX)
    draw()
  }

  function moveTo(height: number) {
    distance = Math.max(0, height)
    isAtNewest.value = distance < AT_END_PX
    reach = NEAREST_PX
    draw()
    void nextTick(() => {
      if (scroller.value) scroller.value.scrollTop = -distance
    })
  }

  /** Makes a change, and leaves the row in the middle of the screen where it is. */
  function keepPlace(change: () => void) {
    const place = rowAt(edges, distance + viewHeight / 2)
    const anchor = known[place]
    const before = edges[place + 1] ?? 0
    change()
    const find = () => known.findLastIndex(row => keyOf(row) === keyOf(anchor!))
    const after = isAtNewest.value || !anchor ? -1 : known[place] === anchor ? place : find()
    const shift = after < 0 ? 0 : edges[after + 1]! - before
    distance += shift
    draw()
    if (shift)
      void nextTick(() => {
        if (scroller.value) scroller.value.scrollTop -= shift
      })
  }

  function onScroll() {
    const next = -scroller.value!.scrollTop
    if (Math.abs(next - distance) > viewHeight) reach = NEAREST_PX
    distance = next
    isAtNewest.value = distance < AT_END_PX
    draw()
  }

  /** Only rows that are drawn are measured. */
  function measure(changed: Map<string, number>) {
    const { start, end } = range.value
    let lowest = -1
    for (let place = start; place < end; place++) {
      const key = keyOf(known[place]!)
      const height = changed.get(key)
      if (height === undefined) continue
      measuredSum += height - (measured.get(key) ?? 0)
      measured.set(key, height)
      heights[place] = height
      lowest = place
    }
    restack(edges, heights, lowest)
  }

  const observer = new ResizeObserver(entries => {
    const changed = new Map<string, number>()
    for (const { target, borderBoxSize } of entries) {
      const height = borderBoxSize[0]!.blockSize
      const { key } = (target as HTMLElement).dataset
      if (key && height && measured.get(key) !== height) changed.set(key, height)
    }
    if (changed.size) keepPlace(() => measure(changed))
  })

  const viewObserver = new ResizeObserver(([entry]) => {
    const { height } = entry!.contentRect
    if (height) keepPlace(() => (viewHeight = height))
  })

  watch(rows, next =>
    keepPlace(() => {
      known = next
      stack()
    }),
  )
  stack()
  draw()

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
    /** Each row's element gives itself to it. */
    observer,
    scrollToNewest: () => moveTo(0),
    /** Brings a row to the middle of the screen. */
    scrollToRow(key: string) {
      const place = known.findLastIndex(row => keyOf(row) === key)
      if (place >= 0) moveTo((edges[place]! + edges[place + 1]! - viewHeight) / 2)
    },
  }
}
