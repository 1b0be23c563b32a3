import { onUnmounted, ref, watch, type WatchSource } from 'vue'

const SETTLE_MS = 800

/** Turns true once what is shown first has had its head start, or as soon as the user chooses something else. */
export function useSettled(choice: WatchSource) {
  const isSettled = ref(false)
  const settle = () => void (isSettled.value = true)
  const timer = setTimeout(settle, SETTLE_MS)
  watch(choice, settle)
  onUnmounted(() => clearTimeout(timer))
  return isSettled
}
