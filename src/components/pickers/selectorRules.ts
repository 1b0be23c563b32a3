/** What a selector shows for a value, and what it reports. */

export type Option = object | string | number

export interface OptionFields {
  /** The field with the text; without one the options are plain texts. */
  label: string
  value: string
}

const read = (option: Option, field: string): unknown =>
  typeof option === 'object' && field ? (option as Record<string, unknown>)[field] : option

export const textOf = (option: Option, { label }: OptionFields) => String(read(option, label) ?? '')
export const valueOf = (option: Option, { value }: OptionFields) => read(option, value)

/** `undefined`, null, 0, false and the empty text count as no choice. */
export const chosenOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : value ? [value] : [])

/** -1 when the value is not among the options. Where options carry values, a number equals its text. */
export const positionOf = (options: Option[], chosen: unknown, fields: OptionFields) =>
  options.findIndex(option =>
    fields.value
      ? String(valueOf(option, fields)) === String(chosen)
      : JSON.stringify(option) === JSON.stringify(chosen),
  )
