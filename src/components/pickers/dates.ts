/** The values of date fields: texts, moments in milliseconds, or dates. */
import dayjs from 'dayjs'

type DateForms = { string: string; timestamp: number; date: Date }
export type ReturnType = keyof DateForms
export type DateKind = 'date' | 'daterange' | 'datetime' | 'datetimerange'
type DateValue = DateForms[ReturnType]

/** What a date field reports: one date, or the two ends of a range. */
export type Picked<Kind, Form extends ReturnType> = Kind extends `${string}range`
  ? DateForms[Form][]
  : DateForms[Form]

export const isRange = (kind: string) => kind.endsWith('range')
export const hasTime = (kind: string) => kind.startsWith('datetime')

/** The dates of a value; what can't be read is left out. */
export const datesOf = (value: unknown) =>
  (Array.isArray(value) ? value : [value])
    .filter(Boolean)
    .map(part => dayjs(part as DateValue))
    .filter(day => day.isValid())
    .map(day => day.toDate())

export function toValue(date: Date, kind: DateKind, form: ReturnType = 'string'): DateValue {
  if (form === 'date') return date
  if (form === 'timestamp') return date.getTime()
  return dayjs(date).format(hasTime(kind) ? 'YYYY-MM-DD HH:mm:ss' : 'YYYY-MM-DD')
}

/** The day at the time of an input such as "08:30" or "08:30:15". */
export function atTime(day: Date, time: string) {
  const [hours = 0, minutes = 0, seconds = 0] = time.split(':').map(Number)
  return dayjs(day).startOf('day').hour(hours).minute(minutes).second(seconds).toDate()
}

export const timeOf = (date: Date, hideSecond: boolean) =>
  dayjs(date).format(hideSecond ? 'HH:mm' : 'HH:mm:ss')
