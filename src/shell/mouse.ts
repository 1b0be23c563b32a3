/** On a desk the mouse acts as a finger: it swipes rows and turns wheels. */
import '@vant/touch-emulator'

const DRAG_PX = 10
let pressed: MouseEvent | undefined

addEventListener('mousedown', event => (pressed = event), true)

// A finger that has swiped has not tapped; a mouse would click where it lets go.
addEventListener(
  'click',
  event => {
    const distance = pressed
      ? Math.hypot(event.clientX - pressed.clientX, event.clientY - pressed.clientY)
      : 0
    pressed = undefined
    // A click by the keyboard has no detail, and no place.
    if (!event.detail || distance < DRAG_PX) return
    event.preventDefault()
    event.stopPropagation()
  },
  true,
)

// The browser would carry a picture away, and end the swipe.
addEventListener('dragstart', event => event.target instanceof HTMLImageElement && event.preventDefault())
