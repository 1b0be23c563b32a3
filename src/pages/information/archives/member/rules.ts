import type { ApiEnvelope } from '@/api/envelope'
import type { Submitter } from '@/hooks/useSubmit'
import { changeConfirmation, readSameName } from '../form/rules'

interface Member {
  id?: string
  isActive: 0 | 1 | boolean
}
type MemberCall<Entry> = (record: Entry) => Promise<ApiEnvelope<null>>

/** How a customer or a supplier is saved: is the edit meant, is a second one of this name meant? */
export function saveSteps<Entry extends Member>(
  noun: string,
  api: { checkName: MemberCall<Entry>; save: MemberCall<Entry> },
) {
  const toRequest = (record: Entry): Entry => ({ ...record, isActive: record.isActive ? 1 : 0 })
  const sameNameConfirmation = {
    title: `${noun}列表中存在重名${noun}`,
    desc: `${noun}列表中存在与该${noun}名称相同的${noun}，可能会导致报表、报盘表、单据详情等页面显示信息重复，是否确认新增${noun}？`,
  }
  return {
    async beforeSave(record: Entry, { confirm, send }: Submitter) {
      if (record.id && !(await confirm(changeConfirmation(`此${noun}`)))) return false
      const checked = await send(() => readSameName(api.checkName(toRequest(record))))
      return checked && (!checked.result.isSameName || confirm(sameNameConfirmation))
    },
    save: (record: Entry) => api.save(toRequest(record)),
  }
}

/** Digits in groups of four. */
export const formatBankCard = (number?: string | null) =>
  String(number ?? '')
    .replace(/\s/g, '')
    .replace(/\d{4}(?=\d)/g, '$& ')
