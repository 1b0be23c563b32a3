/** The values of date fields: texts, moments in milliseconds, or dates. */
import dayjs from 'dayjs'

export type ReturnType = 'string' | 'timestamp' | 'date'
export type DateKind = 'date' | 'daterange' | 'datetime' | 'datetimerange'
type DateValue = string | number | Date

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
