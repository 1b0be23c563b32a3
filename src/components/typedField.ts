import { showToast } from '@/shell/feedback'
import type { Taken } from '@/utils/typedText'

/** Leaves in a field what it takes of the typed text, says why that isn't all, and answers it. */
export function putTaken(field: HTMLInputElement | HTMLTextAreaElement, { text, refusal }: Taken) {
  if (refusal) showToast(refusal)
  if (text === field.value) return text
  // The caret stays before the same characters.
  const caret = Math.max(0, text.length - field.value.length + (field.selectionEnd ?? 0))
  field.value = text
  if (document.activeElement === field) field.setSelectionRange(caret, caret)
  return text
}
