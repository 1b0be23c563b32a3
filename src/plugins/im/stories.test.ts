/**
 * Random stories of two users and three phones on bad lines: whatever happens in whatever order, each message arrives once
 * and in its place, or not at all when that was the user's wish, and all phones end with the same picture.
 */
import { setImmediate } from 'node:timers'
import fc from 'fast-check'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { countUnread, messageFor, postMessage, readBack } from '../../../sandbox/im/chats'
import { createQuietIm } from '../../../sandbox/im/create'
import { makeFriends } from '../../../sandbox/im/friends'
import { createGroup, groups } from '../../../sandbox/im/groups'
import {
  addNewest,
  addOlder,
  joinNewest,
  placeSent,
  removeRows,
  revokeRow,
} from '@/pages/index/Chat/chat/rows'
import { keepTemporary } from '@/shell/files'
import { storiesOf } from '../../../testing/stories'
import { quoteOf } from './quotes'
import { Channel, createBrowser, DISK_MS, openIn } from '../../../testing/memoryBrowser'
import { KickedOut } from './tencent/sdk'
import {
  collectPhones,
  openPhone,
  serviceNames,
  textOf,
  world,
  type Phone,
} from '../../../testing/chatPhones'
import { GroupRole, MessageStatus, TimCode, type TimMessage, type TimTarget } from './types'

/** `STORIES=2000 STEPS=20 npx vitest run stories` looks further. */
const maxLength = Number(process.env.STEPS ?? 10)
const PAGE = 30
const [SHEN, LIN, GROUP] = ['20001', '20002', '3STORIES'] as const

const words = ['writeThree', 'file', 'file', 'forward', 'merge', 'hearALot', 'read', 'leave'] as const
const regrets = ['delete', 'delete', 'deleteThree', 'deleteChat', 'takeBack', 'sendAgain'] as const
const troubles = ['cut', 'silence', 'loseAnswer'] as const
/** Much is forgiven after these, so they are rare. The second time some undo what they have done. */
const turns = ['die', 'logOut', 'fill', 'setClock', 'block', 'expel', 'sleepAWeek', 'kickOut'] as const
type Deed =
  'write' | 'comeBack' | 'end' | (typeof words | typeof regrets | typeof troubles | typeof turns)[number]

type Where = 'person' | 'group'
/** Shen has two phones, and his first one two windows. */
type Who = 'shen' | 'window' | 'spare' | 'lin'
const asBefore = Array<undefined>(8).fill(undefined)
const steps = (deeds: Deed[], most = maxLength) =>
  fc.array(
    fc.record({
      who: fc.constantFrom<(Who | undefined)[]>('shen', 'shen', 'lin', 'spare', 'window', ...asBefore),
      where: fc.constantFrom<(Where | undefined)[]>('person', 'group', ...asBefore),
      deed: fc.constantFrom(...deeds),
      /** Which row of the screen, from the newest on. */
      place: fc.nat(3),
      pause: fc.constantFrom(0, 0, 0, 50, 1000, 4000, 9000, 25_000),
    }),
    { maxLength: most, size: 'max' },
  )
/** A story has few kinds of deeds: so those meet that only do harm together. */
const story = fc
  .record({
    word: fc.constantFrom(...words),
    regret: fc.uniqueArray(fc.constantFrom(...regrets), { minLength: 2, maxLength: 2 }),
    trouble: fc.constantFrom(...troubles),
    turn: fc.constantFrom(...turns),
  })
  .chain(({ word, regret, trouble, turn }) => {
    const usual = steps(['write', 'write', 'write', word, ...regret, trouble, 'comeBack', 'end'])
    const rare = steps([turn], 1)
    return fc.tuple(usual, rare, usual, rare, usual)
  })
  .map(parts => parts.flat())
/** Of the line, and of the phones. */
const pace = fc.record({
  latency: fc.constantFrom(0, 80, 700),
  uploadMs: fc.constantFrom(0, 2000, 12_000),
  isBusy: fc.boolean(),
  /** Shen begins without a line. */
  isCut: fc.boolean(),
})
type Generated<Source> = Source extends fc.Arbitrary<infer Value> ? Value : never
type Step = Generated<typeof story>[number] & { where: Where }

/** What the user wrote, and what he wants of it. */
interface Wish {
  id: string
  user: string
  where: Where
  window: number
  /** When he said so. */
  at: number
  kind?: 'file' | 'copy'
  isDeleted?: boolean
  /** He saw that it was sent, and wants to see it no longer. */
  isCleared?: boolean
  isRefused?: boolean
  isSentAgain?: boolean
  /** The phone died before it could keep that. */
  isForgotten?: boolean
}

/** A busy phone does not finish what it has begun before the clock goes on. */
let isBusy = false
/** How far the phones' clocks are ahead. */
let drift = 0
const trueTime = () => Date.now() - drift
async function settle() {
  for (let turn = 0; turn < (isBusy ? 1 : 4); turn++) await new Promise(resolve => setImmediate(resolve))
}
/** Lets time pass until there is an answer. */
async function inTime<T>(promise: Promise<T>) {
  const wait = { isOver: false }
  const finish = () => void (wait.isOver = true)
  promise.then(finish, finish)
  const deadline = Date.now() + 120_000
  for (await settle(); !wait.isOver; await settle()) {
    if (Date.now() > deadline) throw new Error('no answer within two minutes')
    vi.advanceTimersToNextTimer()
  }
  return promise
}
const pass = (ms: number) => inTime(new Promise(resolve => setTimeout(resolve, ms)))

/** Two minutes, less what a phone needs to come back. */
const REVOCABLE_S = 90
const WEEK_MS = 8 * 24 * 3600 * 1000

/** A text waits for a file before it, but not for long. */
const FILE_TURN_S = 4

vi.mock('./vault', () => import('../../../testing/memoryBrowser'))
vi.mock('./tencent/tabs', () => import('../../../testing/memoryBrowser'))

let allWishes: Wish[] = []
let sleptAt = 0

/** A phone of one user. Its browser can have several windows. */
const createDevice = () => ({
  browser: createBrowser(trueTime),
  isAway: false,
  phones: new Set<Phone>(),
  /** Ends what runs in its windows. */
  ends: [] as (() => Promise<void>)[],
  wishes: [] as Wish[],
  /** What the app was told in each of them. */
  told: [] as Phone['events'][],
  /** Since when each of them has a line that nothing disturbs. */
  calmAt: [] as number[],
})
type Device = ReturnType<typeof createDevice>

const isSaid = ({ status }: TimMessage) => status === MessageStatus.sent || status === MessageStatus.revoked
const describe = (message: TimMessage) =>
  message.status === MessageStatus.revoked
    ? 'taken back'
    : (textOf(message) ?? `a message of type ${message.elemType}`)
/** Newest first. The vendor's service tells times in seconds and no other order. */
const inOrder = (messages: TimMessage[]) =>
  (world.service === 'socket'
    ? messages
    : messages.toSorted((a, b) => b.time - a.time || describe(b).localeCompare(describe(a)))
  ).map(describe)

const chatOf = (where: Where) =>
  where === 'group' ? world.im.groups.get(GROUP)!.chat : world.im.chats.get([SHEN, LIN].join('-'))
/** The stand-in tells the sendings of one message apart. */
const storedIn = (where: Where) =>
  (chatOf(where)?.messages ?? []).flatMap(({ createMessageId, isRevoked, sender, time, deletedBy }) =>
    createMessageId
      ? { id: createMessageId.split('#')[0]!, isRevoked, time, isHidden: !!deletedBy?.has(sender) }
      : [],
  )

function createRoom(where: Where, partner: string) {
  const target: TimTarget = where === 'group' ? { groupId: GROUP } : { userId: partner }
  return {
    where,
    target,
    conversationId: where === 'group' ? `group_${GROUP}` : `c2c_${partner}`,
    rows: [] as TimMessage[],
    refreshing: Promise.resolve(),
    isReading: false,
    /** The app has said that it could not, and does not know it. */
    isUnsure: false,
    has: ({ groupId, userId }: TimMessage) =>
      where === 'group' ? groupId === GROUP : !groupId && userId === partner,
    readPage: ({ kit }: Phone, msgId?: string) =>
      'groupId' in target
        ? kit.getGroupHistoryMessageList({ ...target, count: PAGE, msgId })
        : kit.getC2CHistoryMessageList({ ...target, count: PAGE, msgId }),
    markRead: ({ kit }: Phone) =>
      void ('groupId' in target ? kit.markGroupMessageAsRead(target) : kit.markC2CMessageAsRead(target)),
  }
}
type Room = ReturnType<typeof createRoom>

type Seat = ReturnType<typeof createSeat>
function createSeat(user: string, partner: string, own = createDevice()) {
  const { wishes } = own
  const account = world.im.accounts.get(user)!
  let phone: Phone | undefined
  let tab: typeof own.browser.newestTab
  let rooms: Record<Where, Room>

  const refresh = (room: Room) => (room.refreshing = room.refreshing.then(() => readNewest(room)))

  async function readNewest(room: Room) {
    // The app was closed before its turn came.
    if (!phone) return
    const asked = room.rows
    const { msgs } = await room.readPage(phone)
    if (msgs) room.rows = joinNewest(room.rows, msgs, asked, msgs.length < PAGE) ?? addOlder([], msgs)
  }

  /** The user takes the phone, and starts the app or signs in again where that is needed. */
  async function take() {
    const isOut = phone?.events.some(type => type === 'onKickedOffline' || type === 'onUserSigExpired')
    if (phone && !isOut) {
      tab?.visit()
      return phone
    }
    await phone?.kit.unInitSDK()
    openIn(own.browser)
    const opened = (phone = await inTime(openPhone(user, own.isAway)))
    own.phones.add(opened)
    own.told.push(opened.events)
    tab = own.browser.newestTab
    rooms = { person: createRoom('person', partner), group: createRoom('group', partner) }
    const all = Object.values(rooms)
    opened.kit.onMessage(event => {
      for (const room of all)
        if (event.type === 'onRecvMessageRevoked') room.rows = revokeRow(room.rows, event.msgId)
        else if (event.type === 'onMessageDeleted') room.rows = removeRows(room.rows, [event.msgId])
        else if (event.type === 'onMessageSent')
          room.rows = placeSent(room.rows, event.createMessageId, event.msg)
        else if (room.has(event.msg)) room.rows = addNewest(room.rows, event.msg)
    })
    opened.kit.onConversation(event => {
      if (opened !== phone) return
      if (event.type === 'onSyncServerFinish') return void all.forEach(refresh)
      for (const { conversationId, unreadCount } of event.conversationList)
        for (const room of all)
          if (room.isReading && unreadCount && room.conversationId === conversationId) room.markRead(opened)
    })
    await inTime(Promise.all(all.map(refresh)))
    return opened
  }

  const follow = (wish: Wish, sent: Promise<{ code: number }>) =>
    void sent.then(({ code }) => {
      wish.isRefused = code !== TimCode.ok
    })

  async function end() {
    const ended = phone
    phone = undefined
    if (ended) own.phones.delete(ended)
    await ended?.kit.unInitSDK()
  }
  const window = own.ends.push(end)

  function comeBack() {
    own.isAway = false
    for (const other of own.phones) other.comeBack()
  }

  async function act({ deed, where, place }: Step, say: () => string) {
    const phone = await take()
    const { kit } = phone
    const room = rooms[where]
    const { target, rows } = room
    const row = rows.at(-1 - place)
    const isSent = row?.status === MessageStatus.sent
    const known = world.im.accounts.get(partner)!
    const wishOf = (id?: string) => wishes.find(wish => wish.id === id)

    function send({ createMessageId: id }: { createMessageId: string }, kind?: Wish['kind']) {
      const wish: Wish = { id, user, where, window, kind, at: trueTime() }
      wishes.push(wish)
      allWishes.push(wish)
      follow(wish, kit.sendMessage({ createMessageId: id, ...target }))
    }
    function write() {
      const draft = kit.createTextMessage({ textMsg: say() })
      const isAnswer = isSent && place === 1
      if (isAnswer) kit.appendElem({ createMessageId: draft.createMessageId, data: { quote: row } })
      send(draft)
    }
    /** Whether the phone knows that it has happened. */
    async function finish(asked: Promise<{ code: number }>) {
      const { code } = await inTime(asked)
      room.isUnsure ||= code === TimCode.noConnection
      return code === TimCode.ok
    }
    async function remove(chosen: TimMessage[]) {
      // The vendor's service does not name what another phone has deleted: the writer's would send it again.
      const known = chosen.filter(one => !one.isSelf || wishOf(one.createMessageId))
      for (const { isSelf, msgId, createMessageId } of known)
        if (wishOf(msgId)) Object.assign(wishOf(msgId)!, { isDeleted: true, at: trueTime() })
        else if (isSelf) wishOf(createMessageId)!.isCleared = true
      const msgIdList = known.map(({ msgId }) => msgId)
      if (known.length && (await finish(kit.deleteMessages({ msgIdList }))))
        room.rows = removeRows(room.rows, msgIdList)
    }

    const happen: Record<Deed, () => unknown> = {
      write,
      writeThree: () => [write(), write(), write()],
      file() {
        const [sound, video, picture] = ['mp3', 'mp4', 'jpg'].map(type =>
          keepTemporary(new File(['x'], `x.${type}`)),
        ) as [string, string, string]
        const ofVideo = { path: video, duration: 2, type: 'mp4', snapshotPath: picture }
        if (place === 0) send(kit.createSoundMessage({ path: sound, duration: 2000 }), 'file')
        else if (place === 1) send(kit.createVideoMessage(ofVideo), 'file')
        else send(kit.createImageMessage({ path: picture }), 'file')
      },
      forward: () => isSent && send(kit.createForwardMessage({ msgId: row.msgId }), 'copy'),
      merge() {
        const msgIdList = rows.filter(({ status }) => status === MessageStatus.sent).map(({ msgId }) => msgId)
        const texts = { title: '', abstractList: [], compatibleText: '' }
        if (msgIdList.length)
          send(kit.createMergerMessage({ msgIdList: msgIdList.slice(-2), ...texts }), 'copy')
      },
      hearALot() {
        for (let count = 0; count < 40; count++) {
          vi.setSystemTime(Date.now() + 1000)
          postMessage(world.im, partner, 'groupId' in target ? target : { userId: user }, {
            elemType: 1,
            textElem: { msg: say() },
          })
        }
      },
      delete: () => row && remove([row]),
      deleteThree: () => remove(rows.slice(-3)),
      async deleteChat() {
        const here = allWishes.filter(wish => wish.user === user && wish.where === where)
        // As above.
        if (world.service === 'tencent' && here.some(wish => !wishes.includes(wish))) return
        for (const wish of here)
          if (rows.some(({ msgId }) => msgId === wish.id))
            Object.assign(wish, { isDeleted: true, at: trueTime() })
          else wish.isCleared = true
        if (await finish(kit.deleteConversation({ conversationId: room.conversationId }))) room.rows = []
        // The chat is closed then.
        room.isUnsure = true
      },
      async takeBack() {
        if (isSent && row.isSelf && (await finish(kit.revokeMessage({ msgId: row.msgId }))))
          room.rows = revokeRow(room.rows, row.msgId)
      },
      sendAgain() {
        const wish = wishOf(rows.findLast(({ status }) => status === MessageStatus.failed)?.createMessageId)
        if (!wish) return
        Object.assign(wish, { isSentAgain: true, isRefused: false, at: trueTime() })
        follow(wish, kit.sendMessage({ createMessageId: wish.id, ...target }))
      },
      read() {
        room.isReading = true
        room.markRead(phone)
      },
      leave: () => (room.isReading = false),
      cut() {
        own.isAway = true
        for (const { cut } of own.phones) cut(true)
      },
      silence: phone.silence,
      kickOut: () => phone.kickOut(Object.values(KickedOut)[place]!),
      loseAnswer: phone.loseAnswer,
      comeBack,
      end,
      async die() {
        for (const end of own.ends) await end()
        own.browser.die()
        for (const wish of wishes) wish.isForgotten ||= wish.at > trueTime() - DISK_MS
      },
      /** He is asked first, and told what will be forgotten. */
      async logOut() {
        const told = await kit.listUnsent()
        const shown = Object.values(rooms).flatMap(other => other.rows)
        for (const wish of wishes) {
          const { conversationId } = rooms[wish.where]
          const isRefused = shown.some(
            ({ msgId, status }) => msgId === wish.id && status === MessageStatus.failed,
          )
          const isTold = told.some(
            other => other.conversationId === conversationId && other.isDeleted === !!wish.isDeleted,
          )
          wish.isForgotten ||= isRefused || isTold
        }
        for (const end of own.ends) await end()
        own.browser.forget()
      },
      /** Or makes room again. */
      fill: () => void (own.browser.isFull = !own.browser.isFull),
      setClock() {
        const jump = [-24, -1, 2, 27][place]! * 3_600_000
        vi.setSystemTime(Date.now() + jump)
        drift += jump
      },
      /** The vendor's service then has nothing older, and no signature is valid. */
      sleepAWeek() {
        vi.setSystemTime(Date.now() + WEEK_MS)
        // Who was on his way until then may have arrived, and nobody remembers.
        for (const wish of allWishes) wish.isForgotten = true
        sleptAt = trueTime()
      },
      block: () => known.blackList.delete(user) || known.blackList.add(user),
      expel() {
        const owner = world.im.accounts.get(SHEN)!
        void groups.kickGroupMember(world.im, owner, { groupId: GROUP, userIdList: [LIN], reason: '' })
      },
    }
    await happen[deed]()
  }

  async function readAll(room: Room) {
    const all: TimMessage[] = []
    for (let cursor: string | undefined; ; cursor = all.at(-1)!.msgId) {
      const { msgs = [] } = await inTime(room.readPage(phone!, cursor))
      all.push(...msgs)
      if (msgs.length < PAGE) return all
    }
  }

  async function checkRoom(room: Room) {
    const view = account.views.get(room.conversationId)
    // What the vendor's service has dropped, some phones still have.
    const isLasting = (message: TimMessage) =>
      world.service === 'socket' || !isSaid(message) || message.time >= Math.floor(sleptAt / 1000)
    const stored = view
      ? readBack(account, view, Infinity, Infinity)
          .map(message => messageFor(world.im, account, message))
          .filter(isLasting)
      : []
    const kept = (await readAll(room)).filter(isLasting)
    expect(
      kept.filter(({ status }) => status === MessageStatus.sending || status === MessageStatus.waiting),
      'nothing waits',
    ).toEqual([])
    const ids = storedIn(room.where).map(({ id }) => id)
    const refused = wishes.filter(
      ({ id, where, isDeleted, isForgotten }) =>
        where === room.where && !isDeleted && !isForgotten && !ids.includes(id),
    )
    const failed = kept.filter(
      ({ status, msgId }) =>
        status === MessageStatus.failed && !wishes.some(({ id, isForgotten }) => id === msgId && isForgotten),
    )
    expect(failed.map(({ msgId }) => msgId).toSorted(), 'what was refused').toEqual(
      refused.map(({ id }) => id).toSorted(),
    )
    expect(inOrder(kept.filter(isSaid)), 'the phone’s copy').toEqual(inOrder(stored))
    const takenBack = kept.filter(({ status }) => status === MessageStatus.revoked).map(({ msgId }) => msgId)
    const quoted = [...kept, ...room.rows].flatMap(message => quoteOf(message) ?? [])
    expect(
      quoted
        .filter(quote => takenBack.includes(quote.msgId))
        .map(textOf)
        .filter(Boolean),
      'what was taken back can’t be read in a quote',
    ).toEqual([])

    const shown = room.rows.filter(isSaid).filter(isLasting)
    const start = shown.length < stored.length ? shown[0]!.time : -1
    const since = (messages: TimMessage[]) => inOrder(messages.filter(({ time }) => time > start))
    if (!room.isUnsure) expect(since(shown.toReversed()), 'the open chat').toEqual(since(stored))

    if (world.service === 'tencent' && sleptAt) return
    const { conversation: listed } = await inTime(
      phone!.kit.getConversation({ conversationId: room.conversationId }),
    )
    const unread = view && countUnread(account, view)
    expect(listed?.unreadCount ?? 0, 'unread').toBe(unread ?? 0)
    if (room.isReading) expect(unread ?? 0, 'unread in the open chat').toBe(0)
    // In the same second each of them is right.
    const last = kept.filter(({ time }) => time === Math.max(...kept.map(message => message.time)))
    // Once the clocks have jumped, no time says which came last.
    if (listed?.lastMessage && !drift)
      expect(last.map(describe), 'the last word').toContain(describe(listed.lastMessage))
  }

  return {
    own,
    take,
    act,
    end,
    async wake() {
      own.calmAt[window] ??= trueTime()
      await take()
      comeBack()
    },
    async check() {
      await take()
      for (const room of Object.values(rooms)) await checkRoom(room)
    },
  }
}

/** A calm minute. */
async function rest(seats: Seat[]) {
  // A phone can learn only now that another one has signed in since, and then that its signature has expired.
  for (let time = 0; time < 3; time++) {
    for (const seat of seats) await seat.wake()
    await pass(30_000)
  }
}

/** What the service has is what the users wanted. */
function checkService({ wishes, calmAt, told }: Device, mayBeRefused: (where: Where) => boolean) {
  for (const where of ['person', 'group'] as const) {
    const stored = storedIn(where)
    const here = wishes.filter(wish => wish.where === where)
    for (const { id, window, kind, isDeleted, isCleared, isRefused, isSentAgain, isForgotten } of here) {
      const found = stored.filter(message => message.id === id)
      // After a week nobody knows whether it has arrived, and its writer was asked.
      if (!sleptAt || !isSentAgain) expect(found.length, 'never twice').toBeLessThanOrEqual(1)
      if (isForgotten) continue
      for (const { isRevoked, isHidden, time } of found) {
        if (isRevoked) continue
        expect(!isHidden || isCleared, 'what others read, its writer sees').toBe(true)
        if (!isDeleted) continue
        expect(calmAt[window]! / 1000 - time, 'taken back, unless too late').toBeGreaterThan(REVOCABLE_S)
        expect(told.flat(), 'his writer knows').toContain('onDeletionRefused')
      }
      if (isDeleted) continue
      if (isRefused) expect(found, 'refused').toEqual([])
      // What it copies may have been deleted before it left.
      else if (kind !== 'copy' && !mayBeRefused(where)) expect(found.length, 'arrives').toBe(1)
    }
    // One that was deleted on its way may come late, and is taken back.
    const ordered = here.filter(wish => !wish.isSentAgain && !wish.isForgotten && !wish.isDeleted)
    const arrived = stored.flatMap(({ id, time }) => {
      const place = ordered.findIndex(wish => wish.id === id)
      return place < 0 ? [] : [{ ...ordered[place]!, place, waited: time - ordered[place]!.at / 1000 }]
    })
    for (const [index, late] of arrived.entries()) {
      const mayBeOvertaken = (waited: number) => late.kind === 'file' && (drift || waited > FILE_TURN_S)
      const overtakers = arrived
        .slice(0, index)
        .filter(({ window, place }) => window === late.window && place > late.place)
      expect(
        overtakers.filter(({ waited }) => !mayBeOvertaken(waited)),
        'in the order of writing',
      ).toEqual([])
    }
  }
}

async function play(
  steps: Generated<typeof story>,
  { latency, uploadMs, isCut, ...phones }: Generated<typeof pace>,
) {
  let seed = 1
  vi.spyOn(Math, 'random').mockImplementation(() => (seed = (seed * 16807) % 2147483647) / 2147483647)
  vi.setSystemTime(1_750_000_000_000)
  allWishes = []
  sleptAt = 0
  drift = 0
  Object.assign(world, { latency, uploadMs, im: createQuietIm(trueTime) })
  makeFriends(world.im, SHEN, LIN)
  createGroup(world.im, SHEN, { groupId: GROUP, groupName: '拼柜' }, [
    { userId: LIN, role: GroupRole.member },
  ])
  const shen = createSeat(SHEN, LIN)
  const window = createSeat(SHEN, LIN, shen.own)
  const seats = { shen, window, spare: createSeat(SHEN, LIN), lin: createSeat(LIN, SHEN) }
  const all = Object.values(seats)
  let count = 0
  try {
    await seats.shen.take()
    await seats.lin.take()
    let who: Who = 'shen'
    let where: Where = 'person'
    if (isCut) await seats.shen.act({ who, where, deed: 'cut', place: 0, pause: 0 }, () => '')
    for (const step of steps) {
      who = step.who ?? who
      where = step.where ?? where
      await seats[who].act({ ...step, where }, () => `«${++count}»`)
      isBusy = phones.isBusy
      await pass(step.pause)
      isBusy = false
    }
    // Of the windows of one browser, the vendor's service hears one.
    const sittings = [[shen, seats.lin], [seats.spare], [window]]
    for (const sitting of sittings) await rest(sitting)
    const mayBeRefused = (where: Where) =>
      steps.some(({ deed }) => deed === (where === 'person' ? 'block' : 'expel'))
    for (const own of new Set(all.map(seat => seat.own))) checkService(own, mayBeRefused)
    for (const sitting of sittings) {
      // What one window could not send, another one knows after its next start.
      for (const { own } of sitting) for (const end of own.ends) await end()
      await rest(sitting)
      for (const seat of sitting) await seat.check()
    }
  } finally {
    isBusy = false
    for (const seat of all) await seat.end()
    collectPhones()
    vi.clearAllTimers()
  }
}

beforeEach(() => {
  vi.stubGlobal('BroadcastChannel', Channel)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
})
afterEach(() => void vi.useRealTimers())

test.each(serviceNames)(
  '%s keeps its promises in whatever order things happen',
  { timeout: 3_600_000 },
  async service => {
    world.service = service
    await fc.assert(fc.asyncProperty(story, pace, play), storiesOf(120))
  },
)
