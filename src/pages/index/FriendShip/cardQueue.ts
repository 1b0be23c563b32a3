/** A card takes a slow phone most of a frame, so cards that come near together are drawn one a frame. */
const waiting = new Set<() => void>()
let frame = 0

function drawNext() {
  const [draw] = waiting
  frame = draw ? requestAnimationFrame(drawNext) : 0
  if (!draw) return
  waiting.delete(draw)
  draw()
}

export function joinQueue(draw: () => void) {
  waiting.add(draw)
  frame ||= requestAnimationFrame(drawNext)
}

export const leaveQueue = (draw: () => void) => void waiting.delete(draw)
