// @vitest-environment node
/** Plays random stories against what every form promises. `STORIES=100000` plays more of them. */
import fc from 'fast-check'
import { expect, it } from 'vitest'
import { copyOf } from '@/utils/merge'
import { storiesOf } from '../../testing/stories'
import { next, type FormEvent, type FormState, type Order } from './formState'

interface Sale {
  version: number
  isPosted: boolean
  name: string
  /** The colleague's alone. */
  place: string
  /** Changed by both. */
  weight: number
  price: number
  amount: number
  rows: { id?: number; text: string }[]
}

const derive = (sale: Sale) => void (sale.amount = sale.weight * sale.price)
const empty: Sale = {
  version: 0,
  isPosted: false,
  name: '',
  place: 'p',
  weight: 0,
  price: 0,
  amount: 0,
  rows: [],
}

const mine = [
  'type',
  'retype',
  'price',
  'weigh',
  'addRow',
  'removeRow',
  'post',
  'post',
  'post',
  'keep',
  'leave',
  'end',
] as const
const theirs = ['theyMove', 'theyWeigh', 'theyAddRow', 'theyRemoveRow', 'theyPost', 'theyDelete'] as const
const step = fc.record({
  deed: fc.constantFrom(...mine, ...theirs),
  /** What becomes of the request, of the reading after it, and of a question. */
  fate: fc.constantFrom('ok', 'ok', 'refused', 'lostBefore', 'lostAfter', 'endedAfter', 'endedBefore'),
  isRead: fc.boolean(),
  agrees: fc.boolean(),
})
type Step = typeof step extends fc.Arbitrary<infer T> ? T : never
type Fate = Omit<Step, 'deed'>
const calm: Fate = { fate: 'ok', isRead: true, agrees: true }

function play(steps: Step[], isNew: boolean) {
  let count = 0
  const number = () => ++count
  let books: Sale | undefined = isNew
    ? undefined
    : { ...empty, version: 1, name: 'n', weight: 0.5, rows: [{ id: 1, text: 'r' }] }
  let state: FormState<Sale>
  let kept: FormState<Sale> | undefined
  let place = 'p'
  let lastRead = ''
  /** Since the last question, and since the colleague's weight was shown. */
  let [hasAgreed, hasSeenWeight, hasLeft] = [false, true, false]
  let typed: { name?: string; weight?: number; rows: string[] } = { rows: [] }

  function write({ deed, data }: FormState<Sale>['sending'] & object) {
    expect(data.amount, 'the amount is that of its weight and price').toBe(data.weight * data.price)
    if (state.isNew) expect(!books || hasAgreed, 'a second record only when the user has agreed').toBe(true)
    else if (data.version !== books?.version) return false
    if (!state.isNew && books!.weight !== data.weight)
      expect(hasSeenWeight, 'a colleague’s weight is not taken back unseen').toBe(true)
    if (state.isNew) place = data.place
    const rows = data.rows.map(row => ({ ...row, id: row.id || number() }))
    books = { ...copyOf(data), rows, version: data.version + 1, isPosted: books?.isPosted || deed === 'post' }
    return true
  }

  function start() {
    hasLeft = false
    lastRead = ''
    // What has changed is marked, or all that the form shows.
    hasSeenWeight = true
    if (kept) return act({ type: 'started' }, calm, kept)
    typed = { rows: [] }
    if (isNew) books = undefined
    else if (!books) [books, place] = [{ ...empty, version: number() }, 'p']
    state = { phase: 'loading', isNew, base: copyOf(empty), mine: copyOf(empty) }
    act(read(calm), calm)
  }

  function read({ isRead }: Fate): FormEvent<Sale> {
    if (state.isNew)
      return state.phase === 'loading' ? { type: 'read', record: state.base } : { type: 'unread' }
    if (!isRead) return { type: 'unread' }
    if (!books) return { type: 'gone' }
    const isSame = JSON.stringify(books) === lastRead
    lastRead = JSON.stringify(books)
    return {
      type: 'read',
      record: copyOf(books),
      isSame,
      isDone: state.doubted?.deed !== 'post' || books.isPosted,
    }
  }

  function act(event: FormEvent<Sale>, how: Fate, from = state) {
    let orders: Order[]
    ;[state, orders] = next(from, event, derive)
    for (const order of orders) carryOut(order, how)
  }

  function carryOut(order: Order, how: Fate) {
    const answer = () => {
      hasAgreed = how.agrees
      act({ type: how.agrees ? 'yes' : 'no' }, { ...how, fate: 'ok' })
    }
    switch (order) {
      case 'keep':
        return void (kept = copyOf(state))
      case 'forget':
        return void (kept = undefined)
      case 'read':
        return act(read(how), how)
      case 'prepare':
        return act({ type: 'ready' }, how)
      case 'becomeNew':
        return void (state.mine.version = 0)
      case 'askChanged':
        hasSeenWeight = true
        return answer()
      case 'askMaybeSaved':
      case 'askGone':
        return answer()
      case 'send': {
        if (how.fate === 'endedBefore') return start()
        if (how.fate === 'lostBefore') return act({ type: 'lost' }, how)
        const isDone = how.fate !== 'refused' && write(state.sending!)
        if (how.fate === 'endedAfter') return start()
        if (how.fate === 'lostAfter') return act({ type: 'lost' }, how)
        return act({ type: isDone ? 'accepted' : 'refused' }, how)
      }
      case 'tellArrived':
      case 'finish': {
        const { name, rows } = books!
        if (typed.name) expect(name, 'saved is what was typed').toBe(typed.name)
        expect(rows.map(({ text }) => text)).toEqual(expect.arrayContaining(typed.rows))
        typed = { rows: [] }
        if (order === 'finish') hasLeft = true
        return
      }
      case 'back':
        typed = { rows: [] }
        hasLeft = true
    }
  }

  function type(change: (sale: Sale) => void) {
    change(state.mine)
    derive(state.mine)
    kept = copyOf(state)
  }

  function perform({ deed, ...how }: Step) {
    if (deed === 'post' || deed === 'keep') return act({ type: 'save', deed }, how)
    if (deed === 'leave') return act({ type: 'leave' }, how)
    if (deed === 'end') return start()
    if (deed === 'type') return type(mine => (mine.name = typed.name = `n${number()}`))
    if (deed === 'retype') return type(mine => (mine.name = typed.name = 'n'))
    if (deed === 'price') return type(mine => (mine.price = number()))
    if (deed === 'weigh') return type(mine => (mine.weight = typed.weight = number()))
    if (deed === 'addRow')
      return type(mine => mine.rows.push({ text: typed.rows[typed.rows.push(`r${number()}`) - 1]! }))
    if (deed === 'removeRow') return type(mine => (mine.rows = mine.rows.filter(({ text }) => text !== 'r')))
    if (!books || isNew) return
    const { rows } = books
    books = { ...books, version: books.version + 1 }
    if (deed === 'theyMove') books.place = place = `p${number()}`
    if (deed === 'theyWeigh') {
      // The colleague saw it, and knows better.
      if (books.weight === typed.weight) typed.weight = undefined
      ;[books.weight, hasSeenWeight] = [number(), false]
    }
    if (deed === 'theyAddRow') books.rows = [...rows, { id: number(), text: `c${count}` }]
    if (deed === 'theyRemoveRow') books.rows = rows.filter(({ text }) => text !== 'r')
    if (deed === 'theyPost') books.isPosted = true
    if (deed === 'theyDelete') books = undefined
    if (books) derive(books)
  }

  start()
  for (const one of steps) {
    hasAgreed = false
    perform(one)
    if (hasLeft) start()
    const texts = books?.rows.map(({ text }) => text) ?? []
    expect(new Set(texts).size, 'no row twice').toBe(texts.length)
    if (books) expect(books.place, 'a colleague’s change stays').toBe(place)
    if (typed.name) expect(state!.mine.name, 'nothing typed is lost').toBe(typed.name)
    if (typed.weight) expect(state!.mine.weight, 'nothing typed is lost').toBe(typed.weight)
  }
  const tap = () => hasLeft || act({ type: 'save', deed: 'post' }, calm)
  for (const again of [tap, tap, tap, tap]) again()
  expect(hasLeft, 'it can always be saved').toBe(true)
}

/** Rare, and found once: what a save without an answer had changed is typed back, and a colleague has changed the rest. */
const typedBack: Step[] = [
  { ...calm, deed: 'weigh' },
  { ...calm, deed: 'type' },
  { fate: 'lostAfter', isRead: false, agrees: false, deed: 'post' },
  { ...calm, deed: 'theyWeigh' },
  { ...calm, deed: 'retype' },
]

it.each([true, false])(
  'holds its promises in whatever order things happen (new: %s)',
  { timeout: 0 },
  isNew =>
    fc.assert(
      fc.property(fc.array(step, { maxLength: 14 }), steps => play(steps, isNew)),
      { ...storiesOf(2000), examples: [[typedBack]] },
    ),
)
