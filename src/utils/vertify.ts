import { showToast } from '@/shell/feedback'

export interface FieldRule<Form> {
  prop: keyof Form
  placeholder: string
  /** True when the value fails; shows its own message. */
  vertify?: (value: never) => boolean
}

const isEmpty = (value: unknown) =>
  value === undefined ||
  value === null ||
  value === '' ||
  value === false ||
  (typeof value === 'object' && Object.keys(value).length === 0)

/** Checks the rules in order; the first that fails shows its text and ends the check. */
export const vertify = <Form extends object>(form: Form, rules: FieldRule<Form>[]) =>
  rules.every(({ prop, placeholder, vertify: fails }) => {
    const value = form[prop]
    if (fails) return !fails(value as never)
    if (!Number.isNaN(Number.parseFloat(String(value)))) return true
    if (isEmpty(value)) showToast(placeholder)
    else if (typeof value === 'string' && !value.trim()) showToast('不允许只输入空格')
    else return true
    return false
  })
