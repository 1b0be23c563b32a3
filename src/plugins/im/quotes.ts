import { isRecord } from '@/api/shape'
import { asRevoked, readMessage } from './records'
import { QUOTABLE, type TimMessage } from './types'

/** The message that a text quotes, in its sender's words: the phone's own copy counts, where there is one. */
export function quoteOf({ textElem }: Pick<TimMessage, 'textElem'>): TimMessage | undefined {
  if (!Array.isArray(textElem)) return undefined
  try {
    const { quote } = JSON.parse(textElem[1].data) as { quote?: unknown }
    const message = isRecord(quote) ? readMessage(quote) : undefined
    // A quote of anything else, a notice for instance, was made up.
    return message && QUOTABLE.includes(message.elemType) ? message : undefined
  } catch {
    return undefined
  }
}

/** What travels when a message is forwarded: the one that it answered was meant for its own chat. */
export const withoutQuote = <T extends Pick<TimMessage, 'textElem'>>(message: T): T =>
  Array.isArray(message.textElem) ? { ...message, textElem: message.textElem[0] } : message

/** The same answer, without the words that it quotes when these were taken back. */
export function hideRevoked<T extends TimMessage>(message: T, isRevoked: (msgId: string) => boolean): T {
  const { textElem } = message
  const quote = quoteOf(message)
  if (!quote || !isRevoked(quote.msgId) || !Array.isArray(textElem)) return message
  return { ...message, textElem: [textElem[0], { data: JSON.stringify({ quote: asRevoked(quote) }) }] }
}
