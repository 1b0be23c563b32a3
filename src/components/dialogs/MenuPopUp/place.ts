const GAP = 10
const DELETED_HEADER = 25

interface Box {
  top: number
  left: number
  height: number
  width: number
}

interface Offsets {
  topHeight?: number
  isDeleteStatus?: boolean
  prefersTop?: boolean
}

/** Where the list opens, in pixels of the screen: on the preferred side of its anchor, unless it is cut off there. */
export function placeMenu(
  anchor: Box,
  list: { height: number; width: number },
  screen: { height: number; width: number },
  { topHeight = 0, isDeleteStatus = false, prefersTop = false }: Offsets = {},
) {
  const top = anchor.top - topHeight - (isDeleteStatus ? DELETED_HEADER : 0)
  const above = top - list.height - anchor.height + GAP
  const isBelow = prefersTop ? above < GAP : anchor.top + anchor.height + GAP + list.height <= screen.height
  // As far from the edge as the anchor is wide; but never beside an anchor further left, nor over the left edge.
  const right = Math.max(anchor.width, screen.width - anchor.left - list.width)
  return {
    direction: isBelow ? ('bottom' as const) : ('top' as const),
    top: isBelow ? top + anchor.height + GAP : Math.max(GAP, above),
    right: Math.min(right, screen.width - list.width - GAP),
  }
}
