/** The people that the picker offers: their names, their letters, and who is found. */
import { whenIdle } from '@/shell/idle'

/** A friend or a member of a group: whatever the opener offers. */
export interface Candidate {
  userId: string
  friendRemark?: string
  userName?: string
  nickName?: string
  userFullInfo?: { userId?: string; userName?: string; userAvatar?: string }
  checked?: boolean
  disabled?: boolean
}

const names: Record<string, (person: Candidate) => string | undefined> = {
  contact: ({ friendRemark, userFullInfo, userId }) => friendRemark || userFullInfo?.userName || userId,
  userInfo: ({ nickName, userId }) => nickName || userId,
  chat: ({ userName }) => userName,
}

export const getUserName = (type: string, person: Candidate) => names[type]?.(person) ?? ''

/** The first character of each letter in the order of pinyin. No syllable begins with I, U or V. */
const FIRST_OF_LETTER = 'A吖B丷C嚓D咑E妸F发G旮H哈J丌K咔L垃M呣N拏O喔P妑Q七R呥S仨T他W屲X夕Y丫Z帀'
const starts = [...FIRST_OF_LETTER.matchAll(/(\w)(.)/g)].map(([, letter, first]) => ({
  letter: letter!,
  first: first!,
}))
let pinyin: Intl.Collator | undefined
/** Comparing is slow, and thousands of names begin with a few hundred characters. */
const initials = new Map<string, string>()

/** The letter under which a name stands; "#" for every other beginning. */
export function getInitial(name: string) {
  const first = name.charAt(0)
  if (/[a-z]/i.test(first)) return first.toUpperCase()
  if (!/[\u4E00-\u9FA5]/.test(first)) return '#'
  const { compare } = (pinyin ??= new Intl.Collator('zh-Hans-CN-u-co-pinyin'))
  if (!initials.has(first))
    initials.set(first, starts.findLast(start => compare(start.first, first) <= 0)?.letter ?? '#')
  return initials.get(first)!
}

// The collator's tables take a slow phone several frames to read: not when the picker opens.
whenIdle(() => getInitial('一'))

/** From A to Z, then "#"; within a letter in the order given. */
export function groupByLetter<Person extends Candidate>(people: Person[], type: string) {
  const groups = new Map<string, Person[]>()
  for (const person of people) {
    const letter = getInitial(getUserName(type, person))
    if (!groups.has(letter)) groups.set(letter, [])
    groups.get(letter)!.push(person)
  }
  const place = (letter: string) => (letter === '#' ? 'a' : letter)
  return [...groups]
    .map(([letter, data]) => ({ letter, data }))
    .sort((one, other) => (place(one.letter) < place(other.letter) ? -1 : 1))
}

export interface Preparation {
  ownId: string
  defaultSelectIds: (string | number)[]
  defaultIsDisabled: boolean
}

/** Copies of the opener's records, without the user himself, with those marked that are chosen already. */
export function preparePeople<Person extends Candidate>(
  list: Person[],
  { ownId, defaultSelectIds, defaultIsDisabled }: Preparation,
): Person[] {
  const chosen = new Set(defaultSelectIds.map(String))
  const marks = { checked: true, ...(defaultIsDisabled && { disabled: true }) }
  return list
    .filter(({ userId, userFullInfo }) => userId !== ownId && userFullInfo?.userId !== ownId)
    .map(person => ({ ...person, ...(chosen.has(String(person.userId)) && marks) }))
}

export const findPeople = <Person extends Candidate>(list: Person[], text: string) =>
  list.filter(person =>
    (person.friendRemark || person.userName || person.userFullInfo?.userName)?.includes(text),
  )
