import type { Confirm } from '@/hooks/useConfirm'
import { formatTime } from '@/mixins/commonMixins'

/**
 * A draft of an earlier month that is posted now would change what that month's reports have shown, and so would a
 * return with the day of its order: the user says which day counts. False when he has not.
 */
export async function confirmDay<Field extends string>(
  record: { [name in Field]: string | null },
  field: Field,
  confirm: Confirm,
) {
  const day = record[field]
  const today = formatTime(Date.now())
  if (!day || day.slice(0, 7) >= today.slice(0, 7)) return true
  const isToday = await confirm({
    title: '业务日期',
    subTitle: `这张单据的业务日期是${day}`,
    desc: `保留原日期，单据将计入${day.slice(0, 7)}已有的报表；改为今天，则计入本月。`,
    cancelText: '保留原日期',
    confirmText: '改为今天',
  })
  if (isToday) record[field] = today
  return isToday !== undefined
}
