import { normalizeNumber } from '@/utils/typedNumber'

export const deleteConfirmation = { title: '清除提醒', desc: '确认删除对该产品的提醒？' }

/** What was typed as a limit, or what the field held before: a number that does not fit is not cut into another one. */
export function dealInputVal(typed: string, before = '') {
  // Without its last sign, 5万 would be 5.
  if (/[百千万亿]/.test(typed)) return before
  const limit = normalizeNumber(typed, before)
    .replace(/^0+(?=0\.|[1-3])/, '')
    // A comma stays, and is refused: without it 52,5 would be 525.
    .replace(/[^\d.,]/g, '')
    .replace(/^\./, '')
  return limit.includes(',') || /^\d{0,5}(\.\d{0,2})?$/.test(limit) ? limit : before
}
