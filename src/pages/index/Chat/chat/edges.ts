/**
 * Where rows stand, measured upwards from the newest end: what is added above moves nothing below it.
 * `edges[i]` is the upper edge of row i, `edges[i + 1]` its lower edge, and the last one is 0.
 */
type Edges = Float64Array

/** Sets the edges again after the height of row `from`, or of rows above it, has changed. */
export function restack(edges: Edges, heights: ArrayLike<number>, from: number) {
  for (let place = from; place >= 0; place--) edges[place] = edges[place + 1]! + heights[place]!
}

export function stackRows(heights: ArrayLike<number>): Edges {
  const edges = new Float64Array(heights.length + 1)
  restack(edges, heights, heights.length - 1)
  return edges
}

/** The row at a height above the newest end; the first or last one when nothing stands there. */
export function rowAt(edges: Edges, height: number) {
  let low = 0
  let high = Math.max(0, edges.length - 2)
  while (low < high) {
    const middle = (low + high) >> 1
    if (edges[middle + 1]! > height) low = middle + 1
    else high = middle
  }
  return low
}
