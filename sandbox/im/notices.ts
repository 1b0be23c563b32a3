import { ElemType } from '../../src/plugins/im/types.ts'
import type { TimContent } from '../../src/plugins/im/socket/protocol.ts'
import { postMessage } from './chats.ts'
import type { ImState } from './state.ts'

/** Replies to the user's topics, decisions on offer reports, price reminders. */
export type NoticeAccount = '10002' | '10003' | '10004'

export const noticeContent = (record: object): TimContent => ({
  elemType: ElemType.custom,
  customElem: { customMsg: '', extension: '' },
  cloudCustomData: JSON.stringify(record),
})

/** A system account tells the user something; the record is the one that its card reads. */
export const postNotice = (im: ImState, account: NoticeAccount, userId: string, record: object) =>
  postMessage(im, account, { userId }, noticeContent(record))
