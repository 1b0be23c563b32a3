import { ElemType, NoticeAccount } from '../../src/plugins/im/types.ts'
import type { TimContent } from '../../src/plugins/im/protocol.ts'
import type { ReminderNotice, ReportAuditNotice, TopicReplyNotice } from '../../src/utils/messages/cards.ts'
import { postMessage } from './chats.ts'
import type { ImState } from './state.ts'

/** What a system account tells a user; the record is the one that its card reads. */
export const noticeContent = (record: object): TimContent => ({
  elemType: ElemType.custom,
  customElem: { customMsg: '', extension: '' },
  cloudCustomData: JSON.stringify(record),
})

const sendNotice = (im: ImState, account: string, userId: string, record: object) =>
  void postMessage(im, account, { userId }, noticeContent(record))

/** To the author of a topic that got a reply. */
export const sendTopicReply = (im: ImState, userId: string, notice: TopicReplyNotice) =>
  sendNotice(im, NoticeAccount.topicReplies, userId, notice)

type Audit = Omit<ReportAuditNotice, 'msgContent'> & { text: string }

const auditRecord = ({ text, ...notice }: Audit): ReportAuditNotice => ({
  ...notice,
  msgContent: JSON.stringify({ Text: text }),
})

/** To the approver of a new sales report (no `auditStatus`), or to its submitter once it is decided. */
export const sendReportAudit = (im: ImState, userId: string, notice: Audit) =>
  sendNotice(im, NoticeAccount.approvals, userId, auditRecord(notice))

/** To the owner of a price or value reminder that has fired. */
export const sendReminder = (im: ImState, userId: string, notice: ReminderNotice) =>
  sendNotice(im, NoticeAccount.priceReminders, userId, notice)
