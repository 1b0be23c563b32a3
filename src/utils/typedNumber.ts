/** Whether the text is a plain decimal. An empty one counts as 0. */
export const isNumber = (text: string) => /^([+-]?(\d+\.?\d*|\.\d+))?$/.test(text)

const WITH_UNIT = /^[约¥￥$]*([\d.,-]+)元?(?:\/?(?:kg|公斤|千克))?$/i
const GROUPED = /^-?\d{1,3}(,\d{3})+(\.\d*)?$/

/** Whether one key makes this text of the other. */
const isOneKeyFrom = (longer: string, shorter: string) =>
  longer.length === shorter.length + 1 &&
  [...longer].some((_, place) => longer.slice(0, place) + longer.slice(place + 1) === shorter)

/** What no key makes of the text that stood there before. */
export const isPasted = (typed: string, before: string) =>
  typed !== before && !isOneKeyFrom(typed, before) && !isOneKeyFrom(before, typed)

/**
 * Without the marks of direction and width that come along from a phone's contacts or a web page: nobody sees them, and
 * no search finds a number that holds some. Those that join emojis stay.
 */
export const withoutMarks = (text: string) =>
  text.replace(/[\u200B\u200E\u200F\u202A-\u202E\u2060\u2066-\u2069\uFEFF]/g, '')

/** The signs of a Chinese keyboard and of word processors, as the keys of a number write them. */
export const withPlainSigns = (text: string) =>
  withoutMarks(text)
    .replace(/[！-～]/g, wide => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[。｡]/g, '.')
    .replace(/[‐-―−]/g, '-')

/**
 * What was typed or pasted into a number field, in plain digits. Only blanks and units are dropped, so no text turns
 * into another number: "52,5" and "1e9" stay as they are, and don't read as numbers.
 */
export function normalizeNumber(typed: string, before = typed) {
  const text = withPlainSigns(typed).replace(/\s/g, '').replace(WITH_UNIT, '$1')
  // Commas group thousands before a point, and in what was copied. Typed, "1,200" may be a slip for 1.200.
  const isGrouped = GROUPED.test(text) && (text.includes('.') || isPasted(typed, before))
  return isGrouped ? text.replace(/,/g, '') : text
}

/**
 * For a price or a measure, which has no sign. There a letter or a minus that is typed does nothing. What was pasted
 * stays whole, and is refused unless it is a number.
 */
export function normalizeMeasure(typed: string, before: string) {
  const number = normalizeNumber(typed, before)
  return /[a-z-]/i.test(number) && !isPasted(typed, before) ? before : number
}
