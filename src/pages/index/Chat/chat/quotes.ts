import type { TimMessage } from '@/plugins/im/types'
import { textOf } from '@/utils/messages/text'

/** What a quote carries to the others: neither the quotes inside it, nor what only this phone knows. */
export function quotable(message: TimMessage): TimMessage {
  const own = { friendRemark: '', isMerge: undefined, noPadding: undefined }
  return { ...message, ...own, ...(message.textElem && { textElem: { msg: textOf(message) } }) }
}
