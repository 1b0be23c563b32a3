/** Whether the value is a number with at most so many characters before and after its point. */
export function numVerity(value: string | number, before = 4, after = 2) {
  const [whole = '', fraction = '', ...more] = String(value).split('.')
  const isNumeric = (text: string) => !Number.isNaN(Number(text))
  if (more.length || !isNumeric(whole) || !isNumeric(fraction)) return false
  return whole.length <= before && fraction.length <= after
}

export const numFixed = (value: string | number, digits = 3) => Number(value || 0).toFixed(digits)

/** A short label for the axis of a chart: 1.2W, 1.5亿. */
export function numToMyriad(value: string | number | null | undefined, digits = 2): string {
  if (value === null || value === undefined || value === '') return '--'
  const number = Number(value) || 0
  if (number < 0) return `-${numToMyriad(-number, digits)}`
  if (number >= 100_000_000) return `${(number / 100_000_000).toFixed(1)}亿`
  if (number >= 10_000) return `${(number / 10_000).toFixed(1)}W`
  return number.toFixed(digits)
}

/** A duration in seconds, as 00:01:05. */
export const formateTime = (seconds: number) =>
  [seconds / 3600, (seconds / 60) % 60, seconds % 60]
    .map(part => String(Math.floor(part)).padStart(2, '0'))
    .join(':')

/** The short form of a duration: 03:07, and 01:02:05 after an hour. */
export const showClock = (seconds: number) => formateTime(seconds).replace(/^00:/, '')

/** An amount that the app has worked out, written as the gateway writes its own: 304,155.00. No digit is dropped. */
export function formatMoney(value: string | number | null | undefined) {
  const [, whole, fraction = ''] = /^(-?\d+)(?:\.(\d*))?$/.exec(String(value ?? '')) ?? []
  if (!whole) return String(value ?? '')
  return `${whole.replace(/\B(?=(\d{3})+$)/g, ',')}.${fraction.replace(/0+$/, '').padEnd(2, '0')}`
}

export function _thousandBitSeparator(value: string | number | null | undefined) {
  const text = String(value ?? '')
  return text.includes('.')
    ? text.replace(/\d(?=(\d{3})+\.)/g, '$&,')
    : text.replace(/\d{1,3}(?=(\d{3})+$)/g, '$&,')
}
