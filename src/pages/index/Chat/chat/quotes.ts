import { readMessage } from '@/plugins/im/records'
import type { TimMessage } from '@/plugins/im/types'
import { textOf } from '@/utils/messages/text'

/** What a quote carries to the others: no nested quote, no private remark, no file path of this phone. */
export const toQuote = (message: TimMessage) =>
  readMessage({ ...message, friendRemark: '', textElem: message.textElem && { msg: textOf(message) } })
