import type { TimMessage } from '@/plugins/im/types'

/** The text of a text message; a quote that it carries stays out. */
export function textOf({ textElem }: Pick<TimMessage, 'textElem'>): string {
  const element = Array.isArray(textElem) ? textElem[0] : textElem
  return element?.msg ?? ''
}
