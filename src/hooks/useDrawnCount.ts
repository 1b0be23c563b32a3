import { ref, watchEffect } from 'vue'

/** How many of a long list's items to draw: it grows frame by frame up to `total`, so that no frame is long. */
export function useDrawnCount(total: () => number, perFrame = 20) {
  const count = ref(perFrame)
  watchEffect(onCleanup => {
    if (count.value >= total()) return
    let timer = 0
    // After the frame: within it, its rows and the next ones would be painted together.
    const frame = requestAnimationFrame(() => {
      timer = window.setTimeout(() => (count.value += perFrame))
    })
    onCleanup(() => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    })
  })
  return count
}
