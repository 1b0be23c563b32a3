import { showToast } from '@/shell/feedback'
import type { Taken } from '@/utils/typedText'

/** Writes the accepted part of a typed text into its field, returns it, and shows why the rest was refused. */
export function putTaken(field: HTMLInputElement | HTMLTextAreaElement, { text, refusal }: Taken) {
  if (refusal) showToast(refusal)
  if (text === field.value) return text
  // The caret stays before the same characters.
  const caret = Math.max(0, text.length - field.value.length + (field.selectionEnd ?? 0))
  field.value = text
  if (document.activeElement === field) field.setSelectionRange(caret, caret)
  return text
}
