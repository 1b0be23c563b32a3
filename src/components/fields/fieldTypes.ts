/** What each type of `FormItem` can show, and what it reports. */
import type { StoredFile } from '@/utils/media'
import type { DateKind, Picked, ReturnType } from '../pickers/dates'

export type TextKind = 'input' | 'textarea' | 'number' | 'password' | 'digit'

type Key = string | number

interface Shown
  extends Record<TextKind | 'selector', Key>, Record<DateKind, Key | Date | readonly (Key | Date)[]> {
  multiSelector: readonly Key[]
  switch: boolean | 0 | 1
  uploadFiles: readonly { url: string }[]
  button: never
}

export type FieldType = keyof Shown

export type ShownValue<Type extends FieldType> = Shown[Type] | null | undefined

/** A selector's options are taken to be of the bound value's kind. */
export type ReportedValue<Type extends FieldType, Value, Form extends ReturnType> = Type extends TextKind
  ? string
  : Type extends DateKind
    ? Picked<Type, Form>
    : Type extends 'switch'
      ? boolean
      : Type extends 'uploadFiles'
        ? StoredFile[]
        : NonNullable<Value>
