import { ref, watchEffect } from 'vue'

/** How many of a long list's items to draw: it grows frame by frame up to `total`, so that no frame is long. */
export function useDrawnCount(total: () => number, perFrame = 20) {
  const count = ref(perFrame)
  watchEffect(onCleanup => {
    if (count.value >= total()) return
    const frame = requestAnimationFrame(() => (count.value += perFrame))
    onCleanup(() => cancelAnimationFrame(frame))
  })
  return count
}
