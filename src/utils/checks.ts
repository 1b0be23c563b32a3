/** What must hold before a form is saved. A check returns the reason why it can't be saved, if there is one. */
export type Check<Data> = (data: Data) => string | false | undefined

/** The reason of the first check that fails. */
export function findFault<Data>(checks: Check<Data>[], data: Data) {
  for (const check of checks) {
    const fault = check(data)
    if (fault) return fault
  }
}

/** `undefined`, null, a blank text or an empty list. 0 and false are values. */
export const isBlank = (value: unknown) =>
  Array.isArray(value) ? !value.length : String(value ?? '').trim() === ''

/** A required field. */
export const demand =
  <Field extends string>(field: Field, reason: string): Check<{ [name in Field]?: unknown }> =>
  data =>
    isBlank(data[field]) ? reason : undefined

/** A field that matches the pattern, unless it is blank. */
export const demandPattern =
  <Field extends string>(
    field: Field,
    pattern: RegExp,
    reason: string,
  ): Check<{ [name in Field]?: unknown }> =>
  data =>
    isBlank(data[field]) || pattern.test(String(data[field])) ? undefined : reason
