import { readMessage } from '@/plugins/im/records'
import type { TimMessage } from '@/plugins/im/types'
import { textOf } from '@/utils/messages/text'

/** More than is drawn of it. With the whole of a long price list, the answer to it would be too long to be sent. */
const MOST_QUOTED = 200

const beginningOf = (text: string) => [...text].slice(0, MOST_QUOTED).join('')

/** What a quote carries to the others: no nested quote, no private remark, no file path of this phone. */
export const toQuote = (message: TimMessage) =>
  readMessage({
    ...message,
    friendRemark: '',
    textElem: message.textElem && { msg: beginningOf(textOf(message)) },
  })
