import { asRevoked, readMessage } from '@/plugins/im/records'
import { isRecord } from '@/plugins/im/shapes'
import { QUOTABLE, type TimMessage } from '@/plugins/im/types'

/** The text of a text message; a quote that it carries stays out. */
export function textOf({ textElem }: Pick<TimMessage, 'textElem'>): string {
  const element = Array.isArray(textElem) ? textElem[0] : textElem
  return element?.msg ?? ''
}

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

/** The same answer, without the words that it quotes. */
export function withoutQuoted(message: TimMessage): TimMessage {
  const quote = quoteOf(message)
  if (!quote) return message
  const data = JSON.stringify({ quote: asRevoked(quote) })
  return { ...message, textElem: [{ msg: textOf(message) }, { data }] }
}
