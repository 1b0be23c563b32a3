/** Whether the text is a plain decimal. An empty one counts as 0. */
export const isNumber = (text: string) => /^([+-]?(\d+\.?\d*|\.\d+))?$/.test(text)

const WITH_UNIT = /^[约¥￥$]*([\d.,-]+)(?:kg|公斤|元)?$/i
const GROUPED = /^-?\d{1,3}(,\d{3})+\.\d*$/

/**
 * What was typed or pasted into a number field, in plain digits. Only blanks and units are dropped, so no text turns
 * into another number: "52,5" and "1e9" stay as they are, and don't read as numbers.
 */
export function normalizeNumber(typed: string) {
  const text = typed
    .replace(/[！-～]/g, wide => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[。｡]/g, '.')
    .replace(/\s/g, '')
    .replace(WITH_UNIT, '$1')
  // Only before a point is it certain that commas group thousands.
  return GROUPED.test(text) ? text.replace(/,/g, '') : text
}
