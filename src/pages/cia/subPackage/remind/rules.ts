import { isNumber, normalizeMeasure } from '@/utils/typedNumber'

export const deleteConfirmation = { title: '清除提醒', desc: '确认删除对该产品的提醒？' }

/** What was typed as a limit. Zeros in front of it go. */
export const dealInputVal = (typed: string, before = '') =>
  normalizeMeasure(typed, before).replace(/^0+(?=0\.|[1-3])/, '')

/** Why a limit can't be saved. */
export function findLimitFault(limit: string) {
  if (!isNumber(limit) || limit.startsWith('-')) return '请输入正确的数字'
  return /^\d{0,5}(\.\d{0,2})?$/.test(limit) ? undefined : '最多5位整数、2位小数'
}
