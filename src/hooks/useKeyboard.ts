import { onScopeDispose, reactive } from 'vue'
import { onKeyboardChange, type Keyboard } from '@/shell/keyboard'

/** The keyboard as it is now, for what stands right above it: `bottom: ${keyboard.height}px`. */
export function useKeyboard(): Readonly<Keyboard> {
  const keyboard = reactive({ isOpen: false, height: 0, pushed: 0 })
  onScopeDispose(onKeyboardChange(now => Object.assign(keyboard, now)))
  return keyboard
}
