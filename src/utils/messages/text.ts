import { readMessage } from '@/plugins/im/records'
import { isRecord } from '@/plugins/im/shapes'
import type { TimMessage } from '@/plugins/im/types'

/** The text of a text message; a quote that it carries stays out. */
export function textOf({ textElem }: Pick<TimMessage, 'textElem'>): string {
  const element = Array.isArray(textElem) ? textElem[0] : textElem
  return element?.msg ?? ''
}

/** The message that a text quotes. */
export function quoteOf({ textElem }: Pick<TimMessage, 'textElem'>): TimMessage | undefined {
  if (!Array.isArray(textElem)) return undefined
  try {
    const { quote } = JSON.parse(textElem[1].data) as { quote?: unknown }
    return isRecord(quote) ? readMessage(quote) : undefined
  } catch {
    return undefined
  }
}
