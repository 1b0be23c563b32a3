import { computed, ref } from 'vue'
import { fullHeight } from '@/shell/keyboard'
import { rpxToPx } from '@/shell/units'
import { findVisibleRows, SPARE_ROWS } from '@/utils/visibleRows'
import { useDrawnCount } from './useDrawnCount'

/** While the list opens. */
const ROWS_PER_FRAME = 10

/** Which of many rows of one height to draw: those around the screen, so that thousands cost as much as a dozen. */
export function useVisibleRows(count: () => number, rowRpx: number) {
  /** Never less than the list's own height, also when a keyboard has shrunk the window. */
  const viewHeight = Math.max(screen.height, fullHeight())
  const top = ref(0)
  const spare = ref(SPARE_ROWS)
  const range = computed(() => findVisibleRows(count(), rpxToPx(rowRpx), top.value, viewHeight, spare.value))
  // Numbers, so that scrolling within one row draws nothing.
  const start = computed(() => range.value.start)
  const size = computed(() => range.value.end - range.value.start)
  const drawn = useDrawnCount(() => size.value, ROWS_PER_FRAME)
  const end = computed(() => start.value + Math.min(size.value, drawn.value))

  /** The screen's upper edge now lies so many pixels below the first row's. */
  function setTop(pixels: number) {
    const hasLeapt = Math.abs(pixels - top.value) > viewHeight
    top.value = pixels
    if (!hasLeapt) return
    // Nothing drawn can stay: the rows in view come first, those around them after the frame.
    spare.value = 1
    requestAnimationFrame(() => setTimeout(() => (spare.value = SPARE_ROWS)))
  }
  return { start, end, setTop }
}
