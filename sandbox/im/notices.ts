import { ElemType } from '../../src/plugins/im/types.ts'
import type { TimContent } from '../../src/plugins/im/socket/protocol.ts'

/** What a system account tells a user; the record is the one that its card reads. */
export const noticeContent = (record: object): TimContent => ({
  elemType: ElemType.custom,
  customElem: { customMsg: '', extension: '' },
  cloudCustomData: JSON.stringify(record),
})
