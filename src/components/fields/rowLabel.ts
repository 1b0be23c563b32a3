import { inject, type InjectionKey } from 'vue'

/** The label of the form row that a field stands in, for screen readers. */
export const ROW_LABEL: InjectionKey<() => string> = Symbol('row label')

export const useRowLabel = () => inject(ROW_LABEL, () => '')

const FIELD =
  'input:not([type=file], :disabled), textarea:not(:disabled), .picker-label, .date-field [role=button]'

/** For the label before a field: people tap the row, not the few letters at its end. */
export function tapField(tap: MouseEvent) {
  const field = (tap.currentTarget as Element).nextElementSibling?.querySelector<HTMLElement>(FIELD)
  if (!field) return
  // The field's own tap reaches the row, too.
  tap.stopPropagation()
  if (field.matches('input, textarea')) field.focus()
  else field.dispatchEvent(new MouseEvent(tap.type, tap))
}
