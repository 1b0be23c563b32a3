import { onBeforeUpdate, onUpdated } from 'vue'
import { giveFocus } from '@/shell/keys'

/** For rows that change places: the document takes them out for that moment, and so the focus from them. */
export function useKeptFocus() {
  let focused: Element | null
  onBeforeUpdate(() => (focused = document.activeElement))
  onUpdated(() => document.activeElement === document.body && giveFocus(focused))
}
