import type { TimMessage } from './types'

/** The words that a reader of a card sees; not its field names, ids and addresses. */
function wordsIn(value: unknown): string {
  if (typeof value === 'string') {
    if (/^\s*[{[]/.test(value))
      try {
        return wordsIn(JSON.parse(value))
      } catch {
        return value
      }
    return /^(https?:|\/|\d*$)/.test(value) ? '' : value
  }
  return value && typeof value === 'object' ? Object.values(value).map(wordsIn).join('\n') : ''
}

/** What a search finds a message by. */
export function wordsOf({
  textElem,
  customElem,
  cloudCustomData,
}: Pick<TimMessage, 'textElem' | 'customElem' | 'cloudCustomData'>) {
  if (textElem) return (Array.isArray(textElem) ? textElem[0] : textElem).msg
  return wordsIn(cloudCustomData) || wordsIn(customElem?.customMsg)
}
