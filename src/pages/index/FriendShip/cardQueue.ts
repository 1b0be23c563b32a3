/** A card takes a slow phone most of a frame, so cards that come near together are drawn one a frame, nearest first. */
const waiting = new Map<() => void, number>()
let frame = 0

function drawNext() {
  const [next] = [...waiting].sort(([, one], [, other]) => one - other)
  frame = next ? requestAnimationFrame(drawNext) : 0
  if (!next) return
  const [draw] = next
  waiting.delete(draw)
  draw()
}

export function joinQueue(draw: () => void, distance: number) {
  waiting.set(draw, distance)
  frame ||= requestAnimationFrame(drawNext)
}

export const leaveQueue = (draw: () => void) => void waiting.delete(draw)
