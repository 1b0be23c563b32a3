import { onBeforeUnmount } from 'vue'

const HOLD_MS = 450
const SLACK_PX = 10

export interface Press {
  target: HTMLElement
  x: number
  y: number
}

/** A finger that rests on something. The tap that ends it is none. */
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
      if (press && Math.hypot(event.clientX - press.x, event.clientY - press.y) > SLACK_PX) cancel()
    },
    pointerup: cancel,
    pointercancel: cancel,
    contextmenu: (event: Event) => event.preventDefault(),
    /** Before anything in the list hears it. */
    clickCapture(event: MouseEvent) {
      if (isHeld) event.stopPropagation()
      isHeld = false
    },
  }
}
