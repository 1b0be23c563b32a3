import { normalizeNumber } from '@/utils/typedNumber'

export const deleteConfirmation = { title: '清除提醒', desc: '确认删除对该产品的提醒？' }

/** What was typed as a limit: at most five digits and two decimals, or nothing. */
export function dealInputVal(typed: string) {
  const [whole = '', ...fraction] = normalizeNumber(typed)
    .replace(/^0+(?=0\.|[1-3])/, '')
    // A comma stays, and is refused: without it 52,5 would be 525.
    .replace(/[^\d.,]/g, '')
    .replace(/^\./, '')
    .split('.')
  return whole.slice(0, 5) + (fraction.length ? `.${fraction.join('').slice(0, 2)}` : '')
}
