import { nextTick, watch } from 'vue'

/**
 * Acts each time another page raises a flag in a store. The flag is lowered once all listeners have heard it, and at
 * the start: one that was raised while nobody listened would swallow the next signal.
 */
export function useSignal<Value>(read: () => Value, lower: () => void, act: (value: Value & {}) => unknown) {
  lower()
  watch(read, value => {
    if (!value) return
    void act(value)
    void nextTick(lower)
  })
}
