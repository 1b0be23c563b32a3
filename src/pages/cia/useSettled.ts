import { onUnmounted, ref, watch, type WatchSource } from 'vue'

const SETTLE_MS = 800

/** Turns true after a moment in which the first view loads alone, or as soon as the user chooses another. */
export function useSettled(choice: WatchSource) {
  const isSettled = ref(false)
  const settle = () => void (isSettled.value = true)
  const timer = setTimeout(settle, SETTLE_MS)
  watch(choice, settle)
  onUnmounted(() => clearTimeout(timer))
  return isSettled
}
