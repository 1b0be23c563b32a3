/*
 * Tests `next`, which takes a state, an event and a time and gives back a new state with orders.
 * The helpers build errands and events, and `listen` plays a list of events and keeps only the
 * 'go' orders as short texts. The table checks chosen stories against such texts. The last test
 * plays random ones and compares the orders with a small model of its own, which tracks what still
 * waits and what is under way.
 */
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { storiesOf } from '../../../testing/stories'
import { next, type Draft, type Errand, type Event, type Letter, type Order, type State } from './errands'
import { ElemType, MessageStatus, TimCode, type TimMessage } from './types'

const LIN = { userId: '2' }
const messageOf = (id: string): Draft => ({
  msgId: id,
  createMessageId: id,
  elemType: ElemType.text,
  textElem: { msg: id },
  status: MessageStatus.sending,
  time: 0,
  sender: '1',
  userName: '',
  friendRemark: '',
  userAvatar: '',
  isSelf: true,
})
/**
 * All letters share the conversation 'c2c_2', so they have to go out one after another. One with
 * `isPacked` false still needs a 'packed' event: in the photo stories it is ordered before that
 * event and again after it.
 */
const letter = (id: string, isPacked: boolean): Errand => ({
  kind: 'send',
  id,
  conversationId: 'c2c_2',
  target: LIN,
  message: messageOf(id),
  at: 0,
  heardAt: 0,
  isPacked,
})
/**
 * The sent record has its own `msgId`, 'm-a' for 'a', but keeps `createMessageId`, which ties it
 * to the draft.
 */
const recordOf = (id: string): TimMessage => ({
  ...messageOf(id),
  msgId: `m-${id}`,
  status: MessageStatus.sent,
})

/** What is said while these things happen, a second apart. */
function listen(events: Event[]) {
  // Each story starts from an empty state. The time comes from the position in the list: the first
  // event happens at 0 ms, the third at 2000 ms.
  let state: State = { attempts: 0, errands: [] }
  const orders: Order[] = []
  events.forEach((event, second) => {
    const [after, given] = next(state, event, second * 1000)
    state = after
    orders.push(...given)
  })
  // Orders of other types are left out, so a story lists only what is sent or withdrawn.
  return orders.flatMap(order => (order.type === 'go' ? `${order.errand.kind} ${order.errand.id}` : []))
}
const give = (id: string, isPacked = true): Event => ({ type: 'given', id, errand: letter(id, isPacked) })
/**
 * Not packed, and in the same conversation as the letters, so that it can hold up those written
 * after it. The cast narrows the union, so that `message` can be replaced.
 */
const photo: Event = {
  type: 'given',
  id: 'photo',
  errand: {
    ...(letter('photo', false) as Letter),
    message: { ...messageOf('photo'), imageElem: { path: '', imageList: [] } },
  },
}
/**
 * In another conversation, so the photo must not hold it up.
 */
const greeting: Event = {
  type: 'given',
  id: 'hi',
  errand: { ...letter('hi', true), conversationId: 'c2c_3' },
}
const pack = (id: string): Event => ({ type: 'packed', id, elements: {} })
const drop = (id: string): Event => ({ type: 'deleted', id })
/**
 * Carries no `attempt`, so it can also stand for news of a message this window never sent, as in
 * the story where another window has said it.
 */
const accept = (id: string): Event => ({
  type: 'answered',
  id,
  answer: { code: TimCode.ok, msg: recordOf(id) },
})
/**
 * Answers the first attempt only, so it suits stories in which the first try is the one that
 * fails.
 */
const miss = (id: string): Event => ({
  type: 'answered',
  id,
  attempt: 1,
  answer: { code: TimCode.noConnection },
})
const tick = (isOnline: boolean): Event => ({ type: 'tick', isOnline })
/**
 * Reading from an array may give undefined as far as the compiler knows, hence the `!` where these
 * are used.
 */
const [ready, lost]: Event[] = [{ type: 'ready' }, { type: 'lost' }]

// Each row holds the end of the test's name, the events and the expected texts. In the first, 'a'
// is given at second 1 and goes out, 'b' at second 2 has to wait, and the answer for 'a' at second
// 3 lets it go. With the five ticks, 'a' has to overtake the photo before 'pack' at second 8
// brings the photo's second order.
test.each<[string, Event[], string[]]>([
  ['one after another', [ready!, give('a'), give('b'), accept('a')], ['send a', 'send b']],
  [
    'in the order of writing, also when the one between them is deleted',
    [give('a'), give('b'), give('c'), drop('b'), ready!, accept('a')],
    ['send a', 'send c'],
  ],
  [
    'after a photo before it',
    [ready!, photo, give('a'), pack('photo'), accept('photo')],
    ['send photo', 'send photo', 'send a'],
  ],
  [
    'before a photo that takes too long',
    [ready!, photo, give('a'), ...Array<Event>(5).fill(tick(true)), pack('photo')],
    ['send photo', 'send a', 'send photo'],
  ],
  ['at once in another chat than the photo', [ready!, photo, greeting], ['send photo', 'send hi']],
  ['once more on a new line', [ready!, give('a'), lost!, ready!], ['send a', 'send a']],
  [
    'with its file as soon as the network is back',
    [ready!, give('a', false), miss('a'), tick(false), tick(true), pack('a')],
    ['send a', 'send a', 'send a'],
  ],
  ['not when it was deleted before it left', [give('a'), drop('a'), ready!], []],
  [
    'back, when it was deleted before it left and another window has said it',
    [give('a'), drop('a'), ready!, accept('a')],
    ['withdraw a'],
  ],
  [
    'back, when it was deleted on its way and has arrived',
    [ready!, give('a'), drop('a'), accept('a')],
    ['send a', 'withdraw a'],
  ],
  [
    'back, when nobody knows whether it has arrived',
    [ready!, give('a'), lost!, drop('a'), ready!],
    ['send a', 'withdraw a'],
  ],
  [
    'not back while its file is being uploaded, but as soon as it has arrived after all',
    [ready!, give('a'), { type: 'progress', id: 'a', progress: 40 }, drop('a'), lost!, ready!, accept('a')],
    ['send a', 'withdraw a'],
  ],
  [
    'back, when it was deleted while the phone uploaded its file',
    [photo, ready!, drop('photo'), { type: 'progress', id: 'photo', progress: 100 }],
    ['send photo', 'withdraw photo'],
  ],
  [
    'back, when its file had just been uploaded',
    [
      ready!,
      give('a'),
      { type: 'progress', id: 'a', progress: 40 },
      drop('a'),
      { type: 'progress', id: 'a', progress: 100 },
      lost!,
      ready!,
    ],
    ['send a', 'withdraw a'],
  ],
  [
    'back, when another window may have said it',
    [photo, give('a'), ready!, drop('a')],
    ['send photo', 'withdraw a'],
  ],
])('a message goes out %s', (_name, events, said) => expect(listen(events)).toEqual(said))

// The letters here are all packed and in one conversation, so a single queue is enough as the
// model.
test('in whatever order things happen, each message goes out in its turn, once at a time, and none that was deleted', () => {
  // Only four names, so that random steps often meet on the same message.
  const id = fc.constantFrom('a', 'b', 'c', 'd')
  const kind = fc.constantFrom('give', 'drop', 'accept', 'refuse', 'lose', 'ready', 'lost', 'tick')
  const check = (steps: [string, string][]) => {
    let state: State = { attempts: 0, errands: [] }
    const given = new Set<string>()
    // The names still to be sent, in the order of writing; only the first may go out.
    let waiting: string[] = []
    // The names with an order that has no answer yet, each with the number of its attempt.
    const underWay = new Map<string, number>()
    steps.forEach(([deed, name], second) => {
      // Undefined for deeds that are not answers, which the checks below rely on.
      const code = { accept: TimCode.ok, refuse: 20009, lose: TimCode.noConnection }[deed]
      const attempt = underWay.get(name)
      // Skips what can't happen: an answer to nothing under way, and giving the same message
      // twice.
      if ((code !== undefined && !attempt) || (deed === 'give' && given.has(name))) return
      const msg = deed === 'accept' ? recordOf(name) : undefined
      const events: Record<string, Event> = {
        give: give(name),
        drop: drop(name),
        ready: { type: 'ready' },
        lost: { type: 'lost' },
        tick: { type: 'tick', isOnline: true },
      }
      const event = events[deed] ?? { type: 'answered', id: name, attempt, answer: { code: code!, msg } }
      if (deed === 'give') waiting.push(name)
      if (deed === 'give') given.add(name)
      // A lost answer keeps the name in the queue, since the message has to be tried again. A
      // refusal ends it just as success does.
      if (['drop', 'accept', 'refuse'].includes(deed)) waiting = waiting.filter(other => other !== name)
      if (code !== undefined) underWay.delete(name)
      // A change of the line ends all attempts, so the same message may be ordered again without
      // counting as sent twice at once.
      if (deed === 'lost' || deed === 'ready') underWay.clear()
      // Steps are four seconds apart, so 30 of them reach 116 seconds and waiting times can run
      // out on the way.
      const [after, orders] = next(state, event, second * 4000)
      state = after
      for (const order of orders) {
        if (order.type !== 'go') continue
        const { id: gone, kind: errand, attempt: number } = order.errand
        // Holds for withdrawals too: nothing new is ordered for a message while an order for it is
        // open.
        expect(underWay.has(gone)).toBe(false)
        // Checks the turn and the deletions together, as a deleted name has already left
        // `waiting`. Withdrawals are exempt, because they concern just such names.
        if (errand === 'send') expect(waiting[0]).toBe(gone)
        underWay.set(gone, number!)
      }
    })
  }
  fc.assert(fc.property(fc.array(fc.tuple(kind, id), { maxLength: 30 }), check), storiesOf(2000))
})
