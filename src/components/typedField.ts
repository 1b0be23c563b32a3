import { showToast } from '@/shell/feedback'
import type { Taken } from '@/utils/typedText'

/** Writes what was accepted of a typed text into its field, shows why the rest was refused, and returns it. */
export function putTaken(field: HTMLInputElement | HTMLTextAreaElement, { text, refusal }: Taken) {
  if (refusal) showToast(refusal)
  if (text === field.value) return text
  // The caret stays before the same characters.
  const caret = Math.max(0, text.length - field.value.length + (field.selectionEnd ?? 0))
  field.value = text
  if (document.activeElement === field) field.setSelectionRange(caret, caret)
  return text
}
