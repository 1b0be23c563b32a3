/** Drawn beyond each edge of the screen, so that a fast finger finds them there. */
export const SPARE_ROWS = 4

/** Which rows of one height to draw, when the screen's upper edge lies `top` below the first row's. */
export function findVisibleRows(
  count: number,
  rowHeight: number,
  top: number,
  viewHeight: number,
  spare = SPARE_ROWS,
) {
  const size = Math.ceil(viewHeight / rowHeight) + 2 * spare
  const start = Math.max(0, Math.min(Math.floor(top / rowHeight) - spare, count - size))
  return { start, end: Math.min(count, start + size) }
}
