/** A member picked with "@". */
export interface Mention {
  userId: string
  userName: string
}

/** The index after a newly typed "@", or -1. One inside an e-mail address or a pasted text does not count. */
export function findTypedAt(text: string, before: string) {
  let place = 0
  while (place < before.length && text[place] === before[place]) place++
  const isTyped = text[place] === '@' && before.slice(place).endsWith(text.slice(place + 1))
  return isTyped && !/[\da-z]/i.test(text.charAt(place - 1)) ? place + 1 : -1
}

export const insertMention = (text: string, place: number, { userName }: Mention) =>
  `${text.slice(0, place)}${userName} ${text.slice(place)}`

/** The members whose mention still stands in the text, each once. */
export const findMentioned = (text: string, mentions: Mention[]) => [
  ...new Set(mentions.filter(({ userName }) => text.includes(`@${userName}`)).map(({ userId }) => userId)),
]
