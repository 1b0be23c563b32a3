/** Whether the text is a plain decimal. An empty one counts as 0. */
export const isNumber = (text: string) => /^([+-]?(\d+\.?\d*|\.\d+))?$/.test(text)

const WITH_UNIT = /^[约¥￥$]*([\d.,-]+)元?(?:\/?(?:kg|公斤|千克))?$/i
const GROUPED = /^-?\d{1,3}(,\d{3})+(\.\d*)?$/

/** Whether one key makes this text of the other. */
const isOneKeyFrom = (longer: string, shorter: string) =>
  longer.length === shorter.length + 1 &&
  [...longer].some((_, place) => longer.slice(0, place) + longer.slice(place + 1) === shorter)

/**
 * What was typed or pasted into a number field, in plain digits. Only blanks and units are dropped, so no text turns
 * into another number: "52,5" and "1e9" stay as they are, and don't read as numbers.
 * What no key makes of the text that stood there `before` was pasted.
 */
export function normalizeNumber(typed: string, before = typed) {
  const text = typed
    .replace(/[！-～]/g, wide => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[。｡]/g, '.')
    .replace(/\s/g, '')
    .replace(WITH_UNIT, '$1')
  // Commas group thousands before a point, and in what was copied. Typed, "1,200" may be a slip for 1.200.
  const isPasted = typed !== before && !isOneKeyFrom(typed, before) && !isOneKeyFrom(before, typed)
  return GROUPED.test(text) && (isPasted || text.includes('.')) ? text.replace(/,/g, '') : text
}
