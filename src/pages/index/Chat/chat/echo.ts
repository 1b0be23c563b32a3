/** The local echo: an own message as it is shown until the service has confirmed it. */
import { MessageStatus, type CreatedMessage, type TimMessage, type TimTarget } from '@/plugins/im/types'
import { isOnline } from '@/shell/network'
import { toQuote } from './quotes'

/** The row that is shown before the service answers. */
export function createEcho(
  created: CreatedMessage,
  target: TimTarget,
  nickName: string,
  quote?: TimMessage,
): CreatedMessage {
  const { textElem, userName, ...message } = created
  const text = Array.isArray(textElem) ? textElem[0] : textElem
  const data = quote && JSON.stringify({ quote: toQuote(quote) })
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

/** A resent message gets the current time, since it moves to the newest end. */
export const renewEcho = (echo: TimMessage, now = Date.now()): TimMessage => ({
  ...echo,
  time: Math.floor(now / 1000),
  status: MessageStatus.sending,
})

/** How long a message may be unconfirmed before it shows the failure mark. */
export const sendTimeoutMs = () => (isOnline() ? 8000 : 0)

/** Shows an overdue message as failed. It stays in the outbox and still goes out when the connection is back. */
export const markOverdue = (message: TimMessage, now = Date.now()): TimMessage =>
  message.status === MessageStatus.sending && now - message.time * 1000 >= sendTimeoutMs()
    ? { ...message, status: MessageStatus.failed }
    : message

/** The service's record with the echo's local file paths, so that nothing is downloaded again. */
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
