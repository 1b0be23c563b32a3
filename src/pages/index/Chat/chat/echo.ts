/** An own message on this phone, until the service has it. */
import { MessageStatus, type TimMessage, type TimTarget } from '@/plugins/im/types'
import { isOnline } from '@/shell/network'
import { quotable } from './quotes'

export type Created = TimMessage & { createMessageId: string }

/** The row that stands in the chat at once. */
export function createEcho(
  created: Created,
  target: TimTarget,
  nickName: string,
  quote?: TimMessage,
): Created {
  const { textElem, userName, ...message } = created
  const text = Array.isArray(textElem) ? textElem[0] : textElem
  const data = quote && JSON.stringify({ quote: quotable(quote) })
  return {
    ...message,
    ...target,
    userName: userName || nickName,
    msgId: created.createMessageId,
    status: MessageStatus.sending,
    isSelf: true,
    ...(text && { textElem: data ? [text, { data }] : text }),
  }
}

/** Sent once more, a message stands where it is sent: at the newest end. */
export const renewEcho = (echo: TimMessage, now = Date.now()): TimMessage => ({
  ...echo,
  time: Math.floor(now / 1000),
  status: MessageStatus.sending,
})

/** How long a message may be on its way before the user is told. */
export const patience = () => (isOnline() ? 8000 : 0)

/** What waits for a connection looks unsent. It goes out with the next one, or at once when the user taps the mark. */
export const tellWaiting = (message: TimMessage, now = Date.now()): TimMessage =>
  message.status === MessageStatus.sending && now - message.time * 1000 >= patience()
    ? { ...message, status: MessageStatus.failed }
    : message

/** The service's record, drawn from the files that are on this phone already. */
export function settleEcho(echo: TimMessage, record: TimMessage): TimMessage {
  const settled = { ...record }
  for (const name of ['imageElem', 'soundElem', 'videoElem'] as const) {
    const files = echo[name]
    const element = settled[name]
    if (files?.path && element)
      Object.assign(settled, {
        [name]: {
          ...element,
          path: files.path,
          ...('snapshotPath' in files && { snapshotPath: files.snapshotPath }),
        },
      })
  }
  return settled
}
