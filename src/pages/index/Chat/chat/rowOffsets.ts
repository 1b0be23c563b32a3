/**
 * Row positions in px, measured upwards from the newest end, so that rows added above change none of them.
 * `offsets[i]` is the upper edge of row i, `offsets[i + 1]` its lower edge, and the last one is 0.
 */
type Offsets = Float64Array

/** Sets the offsets again after the height of row `from`, or of rows above it, has changed. */
export function updateOffsets(offsets: Offsets, heights: ArrayLike<number>, from: number) {
  for (let place = from; place >= 0; place--) offsets[place] = offsets[place + 1]! + heights[place]!
}

export function computeOffsets(heights: ArrayLike<number>): Offsets {
  const offsets = new Float64Array(heights.length + 1)
  updateOffsets(offsets, heights, heights.length - 1)
  return offsets
}

/** The row at a height above the newest end; the first or last one when nothing stands there. */
export function rowAt(offsets: Offsets, height: number) {
  let low = 0
  let high = Math.max(0, offsets.length - 2)
  while (low < high) {
    const middle = (low + high) >> 1
    if (offsets[middle + 1]! > height) low = middle + 1
    else high = middle
  }
  return low
}

interface Range {
  start: number
  end: number
}

/** The rows to draw next: all `needed`, those drawn as far as they are `kept`, and `extra` more towards the `wanted`. */
export function growRange(
  drawn: Range,
  { needed, wanted, kept }: Record<'needed' | 'wanted' | 'kept', Range>,
  extra: number,
): Range {
  const hasJumped = drawn.end < needed.start || drawn.start > needed.end
  if (hasJumped) return needed
  const start = Math.min(drawn.start, needed.start, Math.max(wanted.start, drawn.start - extra))
  const end = Math.max(drawn.end, needed.end, Math.min(wanted.end, drawn.end + extra))
  return { start: Math.max(start, kept.start), end: Math.min(end, kept.end) }
}
