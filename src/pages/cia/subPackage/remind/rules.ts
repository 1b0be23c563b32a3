import { isNumber, normalizeNumber } from '@/utils/typedNumber'

export const deleteConfirmation = { title: '清除提醒', desc: '确认删除对该产品的提醒？' }

/** What was typed as a limit, whole: digits that were dropped while it is typed would make another number. */
export function dealInputVal(typed: string, before = '') {
  // Without its last sign, 5万 would be 5.
  if (/[百千万亿]/.test(typed)) return typed
  return (
    normalizeNumber(typed, before)
      .replace(/^0+(?=0\.|[1-3])/, '')
      // A comma stays, and is refused: without it 52,5 would be 525.
      .replace(/[^\d.,]/g, '')
      .replace(/^\./, '')
  )
}

/** Why a limit can't be saved. */
export function findLimitFault(limit: string) {
  if (!isNumber(limit)) return '请输入正确的数字'
  return /^\d{0,5}(\.\d{0,2})?$/.test(limit) ? undefined : '最多5位整数、2位小数'
}
