import { isMobile } from './mobile'
import { isPasted, normalizeNumber, withoutMarks, withPlainSigns } from './typedNumber'

/** What a field takes of what was typed or pasted, and the reason when that isn't all. */
export interface Taken {
  text: string
  refusal?: string
}

/** A text is filled up. What was inserted gives way, not what stood there before. */
export function takeText(inserted: string, before: string, limit = Infinity): Taken {
  const typed = withoutMarks(inserted)
  // A record can hold a longer text than may be typed: it gets shorter at the user's pace.
  const room = Math.max(limit, before.length)
  if (typed.length <= room) return { text: typed }
  let tail = 0
  while (tail < before.length && typed.at(-1 - tail) === before.at(-1 - tail)) tail++
  // An emoji is two characters long, and half of one is none.
  const start = typed.slice(0, room - tail).replace(/[\uD800-\uDBFF]$/, '')
  const text = start + typed.slice(typed.length - tail)
  return { text, refusal: `最多${limit}个字，多出的部分没有填入` }
}

/**
 * A number is taken whole or not at all: cut short, it is another one. A form that is checked before it is saved takes
 * all that was pasted, for the user to see.
 */
export function takeNumber(
  typed: string,
  before: string,
  limit = Infinity,
  isAmount = false,
  isChecked = false,
): Taken {
  const room = Math.max(limit, before.length)
  const number = normalizeNumber(typed, before)
  if (number.length <= room) return { text: number }
  const code = isAmount ? number : (findCode(typed, limit) ?? dropPunctuation(number))
  if (code.length <= room || (isChecked && isPasted(typed, before))) return { text: code }
  return { text: before, refusal: `最多${limit}位，没有填入` }
}

/** In a whole message or a contact: the one number that is as long as the field. */
function findCode(message: string, length: number) {
  const numbers =
    withPlainSigns(message)
      // With one point it may be an amount.
      .replace(/\d+(\.\d+){2,}/g, parts => parts.replace(/\./g, ''))
      .replace(/(\d)[ -](?=\d)/g, '$1')
      .match(/\d+/g) ?? []
  const [code, another] = numbers.filter(number => number.length === length)
  return another ? undefined : code
}

/** The digits of a telephone number or an account, as a contact or a bank writes them: +86 139-1234-5678. */
const dropPunctuation = (number: string) =>
  number.replace(/[()-]/g, '').replace(/^(?:(?:\+|00)86(?=1)|86(?=1\d{10}$))/, '')

/** What a search looks for: a telephone number or an account as the forms store it, any other text as it was typed. */
export function readKeyword(typed: string) {
  const text = withPlainSigns(typed)
  if (!/^\s*\+?(\d[\s()-]*){7,}$/.test(text)) return withoutMarks(typed)
  const number = text.replace(/\s/g, '')
  const mobile = dropPunctuation(number)
  return isMobile(mobile) ? mobile : number
}
