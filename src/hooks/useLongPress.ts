import { onBeforeUnmount } from 'vue'

const HOLD_MS = 450
const MOVE_TOLERANCE_PX = 10

export interface Press {
  target: HTMLElement
  x: number
  y: number
}

/** Detects a long press, and swallows the click that follows it. */
export function useLongPress(onPress: (press: Press) => void) {
  let press: Press | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let isHeld = false

  const cancel = () => clearTimeout(timer)
  onBeforeUnmount(cancel)

  return {
    pointerdown(event: PointerEvent) {
      cancel()
      isHeld = false
      press = { target: event.target as HTMLElement, x: event.clientX, y: event.clientY }
      timer = setTimeout(() => {
        isHeld = true
        onPress(press!)
      }, HOLD_MS)
    },
    pointermove(event: PointerEvent) {
      if (press && Math.hypot(event.clientX - press.x, event.clientY - press.y) > MOVE_TOLERANCE_PX) cancel()
    },
    pointerup: cancel,
    pointercancel: cancel,
    /** The right button of a mouse, or the menu key. Phones call a long press so, too. */
    contextmenu(event: MouseEvent) {
      event.preventDefault()
      cancel()
      if (!isHeld) onPress({ target: event.target as HTMLElement, x: event.clientX, y: event.clientY })
    },
    /** For the capture phase, so that no row gets the click. */
    clickCapture(event: MouseEvent) {
      if (isHeld) event.stopPropagation()
      isHeld = false
    },
  }
}
