const GAP = 10
const DELETED_HEADER = 25

interface Box {
  top: number
  height: number
  width: number
}

interface Offsets {
  topHeight?: number
  isDeleteStatus?: boolean
}

/** Where the list opens, in pixels of the screen: below its anchor when it fits there, else above it. */
export function placeMenu(
  anchor: Box,
  list: Omit<Box, 'top'>,
  screen: Omit<Box, 'top'>,
  { topHeight = 0, isDeleteStatus = false }: Offsets = {},
) {
  const top = anchor.top - topHeight - (isDeleteStatus ? DELETED_HEADER : 0)
  const isBelow = anchor.top + anchor.height + GAP + list.height <= screen.height
  return {
    direction: isBelow ? ('bottom' as const) : ('top' as const),
    top: isBelow ? top + anchor.height + GAP : Math.max(GAP, top - list.height - anchor.height + GAP),
    // A wide anchor must not push the list over the left edge.
    right: Math.max(GAP, Math.min(anchor.width, screen.width - list.width - GAP)),
  }
}
