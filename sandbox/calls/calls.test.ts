import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { WebSocket } from 'ws'
import { createCalls } from '../../src/plugins/calling/webrtc/calls.ts'
import type { TrtCallEvent } from '../../src/plugins/calling/types.ts'
import type { CallSignalRecord } from '../../src/utils/messages/callRecord.ts'
import { createQuietIm } from '../im/create.ts'
import { countUnread, postMessage, viewOf } from '../im/chats.ts'
import { createGroup } from '../im/groups.ts'
import { connectInMemory } from '../im/memorySocket.ts'
import { signUser } from '../im/signature.ts'
import { createState, type State } from '../state.ts'
import { connectCalls } from './socket.ts'

type Phone = Awaited<ReturnType<typeof openPhone>>

let state: State

const [ann, bob, cid, dan] = ['20001', '20002', '20003', '20004'] as const
const GROUP = 'g1'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2024-05-20T10:00:00') })
  state = { ...createState(), im: createQuietIm(Date.now) }
  const accounts = [ann, bob, cid].map(id => state.im.accounts.get(id)!)
  for (const { friends } of accounts) for (const { profile } of accounts) friends.set(profile.userId, '')
  createGroup(
    state.im,
    ann,
    { groupId: GROUP, groupName: '采购群' },
    [bob, cid].map(userId => ({ userId, role: 200 })),
  )
})

afterEach(() => void vi.useRealTimers())

/** A phone with the app on it, without microphone and camera. */
async function openPhone(userId: string, userSig = signUser(state.im, userId)) {
  const heard: string[] = []
  let connection = connectInMemory()
  let isCutOff = false
  const media = {
    begin: vi.fn(),
    connect: vi.fn(),
    take: vi.fn(),
    disconnect: vi.fn(),
    end: vi.fn(),
  }
  const calls = createCalls({
    open() {
      connection = connectInMemory()
      let pong = () => undefined
      const service = {
        ...connection.service,
        on: (_name: 'pong', fn: typeof pong) => (pong = fn),
        ping: () => pong(),
      }
      if (isCutOff) connection.cut()
      else connectCalls(service as unknown as WebSocket, state)
      return connection.phone
    },
    report: (event: TrtCallEvent) => heard.push(`${event.type} ${event.userId}`),
    media,
  })
  const answer = await calls.login({ sdkAppId: 0, userId, userSig })
  return {
    ...calls,
    answer,
    media,
    /** What has happened since the last `hear`. */
    async hear() {
      await vi.advanceTimersByTimeAsync(1)
      return heard.splice(0)
    },
    async loseConnection(ms: number, meanwhile?: () => unknown) {
      isCutOff = true
      connection.cut()
      await meanwhile?.()
      await vi.advanceTimersByTimeAsync(ms)
      isCutOff = false
      await vi.advanceTimersByTimeAsync(16_000)
    },
  }
}

const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)

/** The records in the chat of the first two, or in the group's. */
function readRecords(groupId = '') {
  const chats = groupId ? [state.im.groups.get(groupId)!.chat] : [...state.im.chats.values()]
  return chats
    .flatMap(({ messages }) => messages)
    .map(({ sender, content }) => {
      const record = JSON.parse(content.customElem!.customMsg) as CallSignalRecord
      const { call_type, call_end } = JSON.parse(record.data) as { call_type: number; call_end?: number }
      return { sender, action: record.actionType, call_type, call_end, groupID: record.groupID }
    })
}

/** How many messages the first one's friend has not read. */
function countNews() {
  const account = state.im.accounts.get(bob)!
  return countUnread(account, viewOf(state.im, account, `c2c_${ann}`)!)
}

test('two people talk, and the chat tells how long', async () => {
  const [a, b] = [await openPhone(ann), await openPhone(bob)]
  expect(await a.call({ userId: bob, type: 2 })).toEqual({ code: 0 })
  expect(await b.hear()).toEqual([`onInvited ${ann}`])
  await seconds(10)
  expect(await b.accept()).toMatchObject({ code: 0 })
  expect(await a.hear()).toEqual([`onUserEnter ${bob}`])
  expect(await b.hear()).toEqual([`onUserEnter ${ann}`])
  // One of them makes the offer.
  expect([a.media.connect.mock.lastCall?.[1], b.media.connect.mock.lastCall?.[1]]).toEqual([true, false])
  await seconds(63)
  await b.hangup()
  expect(await a.hear()).toEqual([`onUserLeave ${bob}`])
  expect(await b.hear()).toEqual([])
  expect(a.media.end).toHaveBeenCalled()
  expect(readRecords()).toEqual([{ sender: ann, action: 1, call_type: 2, call_end: 63 }])
})

test.each<{
  how: string
  action: number
  end: (a: Phone, b: Phone) => unknown
  heard: [caller: string[], called: string[]]
}>([
  { how: 'refused', action: 4, end: (_a, b) => b.reject(), heard: [[`onReject ${bob}`], []] },
  { how: 'withdrawn', action: 2, end: a => a.hangup(), heard: [[], [`onCancel ${ann}`]] },
  {
    how: 'not answered',
    action: 5,
    end: () => seconds(31),
    heard: [[`onTimeOut ${bob}`], [`onTimeOut ${ann}`]],
  },
  {
    how: 'given up by the phone itself after half a minute',
    action: 5,
    end: async a => {
      await seconds(29.5)
      await a.hangup()
    },
    heard: [[], [`onCancel ${ann}`]],
  },
])('a call that is $how', async ({ how, action, end, heard }) => {
  const [a, b] = [await openPhone(ann), await openPhone(bob)]
  await a.call({ userId: bob, type: 1 })
  await b.hear()
  await end(a, b)
  expect([await a.hear(), await b.hear()]).toEqual(heard)
  expect(readRecords()).toEqual([{ sender: ann, action, call_type: 1 }])
  // Who refused a call knows of it.
  expect(countNews()).toBe(how === 'refused' ? 0 : 1)
  expect((await b.accept()).code).not.toBe(0)
  // Both are free again.
  expect(await b.call({ userId: ann, type: 1 })).toEqual({ code: 0 })
})

test('a call is not unread for the one who refused it, whoever has written last', async () => {
  const [a, b] = [await openPhone(ann), await openPhone(bob)]
  const write = (from: string, userId: string) =>
    postMessage(state.im, from, { userId }, { elemType: 1, textElem: { msg: '晚点打给你' } })
  for (const [unread, from, to] of [
    [0, bob, ann],
    [1, ann, bob],
  ] as const) {
    write(from, to)
    await a.call({ userId: bob, type: 1 })
    await b.hear()
    await b.reject()
    expect(countNews()).toBe(unread)
  }
})

test('in a group one may refuse and one may leave; the last one is not left alone', async () => {
  const [a, b, c] = [await openPhone(ann), await openPhone(bob), await openPhone(cid)]
  await a.groupCall({ userIdList: [bob, cid], type: 1, groupId: GROUP })
  await b.hear()
  await c.hear()
  await b.accept()
  expect(await a.hear()).toEqual([`onUserEnter ${bob}`])
  // Somebody who has not answered is in no call yet.
  expect(await c.hear()).toEqual([])
  await c.accept()
  expect(await c.hear()).toEqual([`onUserEnter ${ann}`, `onUserEnter ${bob}`])
  await a.hangup()
  expect(await b.hear()).toEqual([`onUserEnter ${ann}`, `onUserEnter ${cid}`, `onUserLeave ${ann}`])
  expect(b.media.end).not.toHaveBeenCalled()
  await c.hangup()
  await b.hear()
  expect(b.media.end).toHaveBeenCalled()
  expect(readRecords(GROUP)).toEqual([{ sender: ann, action: 1, call_type: 1, groupID: GROUP }])
})

test('nobody joins a call whose caller has gone', async () => {
  const [a, b, c] = [await openPhone(ann), await openPhone(bob), await openPhone(cid)]
  await a.groupCall({ userIdList: [bob, cid], type: 1, groupId: GROUP })
  await b.accept()
  await Promise.all([b.hear(), c.hear()])
  await a.hangup()
  expect(await c.hear()).toEqual([`onCancel ${ann}`])
  expect(await b.hear()).toEqual([`onUserLeave ${ann}`, `onCancel ${cid}`])
  expect((await c.accept()).code).not.toBe(0)
})

test('whoever is in a call is busy, and finds the missed call', async () => {
  const [a, b, c] = [await openPhone(ann), await openPhone(bob), await openPhone(cid)]
  await a.call({ userId: bob, type: 1 })
  expect(await c.call({ userId: bob, type: 1 })).toMatchObject({ errMsg: '对方忙线中' })
  expect(readRecords()).toEqual([{ sender: cid, action: 5, call_type: 1 }])
  expect(await b.hear()).toEqual([`onInvited ${ann}`])
  expect(await a.hear()).toEqual([])
})

test('two who call each other at once: one is busy, then his phone rings, unless the other gives up', async () => {
  const [a, b] = [await openPhone(ann), await openPhone(bob)]
  const callEachOther = () =>
    Promise.all([a.call({ userId: bob, type: 1 }), b.call({ userId: ann, type: 1 })])
  await callEachOther()
  await a.hangup()
  expect(await b.hear()).toEqual([])
  const [first, second] = await callEachOther()
  expect([first.code === 0, second.code === 0]).toEqual([true, false])
  expect(await b.hear()).toEqual([`onInvited ${ann}`])
  await b.accept()
  expect(await a.hear()).toEqual([`onUserEnter ${bob}`])
})

test('only friends and members of the group can be called, and only with a genuine signature', async () => {
  const a = await openPhone(ann)
  const d = await openPhone(dan)
  expect((await a.call({ userId: dan, type: 1 })).code).not.toBe(0)
  expect((await a.groupCall({ userIdList: [bob, dan], type: 1, groupId: GROUP })).code).not.toBe(0)
  expect((await d.groupCall({ userIdList: [bob], type: 1, groupId: GROUP })).code).not.toBe(0)
  expect(await d.hear()).toEqual([])
  expect((await openPhone(bob, signUser(state.im, cid))).answer.code).not.toBe(0)
})

test('a user with two windows answers in one; the other stops ringing', async () => {
  const [a, b, other] = [await openPhone(ann), await openPhone(bob), await openPhone(bob)]
  await a.call({ userId: bob, type: 1 })
  await Promise.all([b.hear(), other.hear()])
  await b.accept()
  expect(await other.hear()).toEqual([`onCancel ${ann}`])
  await other.hangup()
  expect(await a.hear()).toEqual([`onUserEnter ${bob}`])
})

test('a phone that opens the app while it is being called rings', async () => {
  const a = await openPhone(ann)
  await a.call({ userId: bob, type: 1 })
  await seconds(5)
  expect(await (await openPhone(bob)).hear()).toEqual([`onInvited ${ann}`])
})

test('a short loss of the connection loses nothing; a long one ends the call on both sides', async () => {
  const [a, b] = [await openPhone(ann), await openPhone(bob)]
  await a.call({ userId: bob, type: 1 })
  await b.accept()
  await Promise.all([a.hear(), b.hear()])
  await b.loseConnection(5000)
  expect([await a.hear(), await b.hear()]).toEqual([[], []])
  await b.loseConnection(5000, () => a.hangup())
  expect(await b.hear()).toEqual([`onUserLeave ${ann}`])

  await a.call({ userId: bob, type: 1 })
  await b.accept()
  await Promise.all([a.hear(), b.hear()])
  await b.loseConnection(5000, async () => {
    await seconds(16)
    expect([await a.hear(), await b.hear()]).toEqual([[`onUserLeave ${bob}`], [`onUserLeave ${ann}`]])
  })
  expect([await a.hear(), await b.hear()]).toEqual([[], []])
  expect(b.media.end).toHaveBeenCalled()
  expect(await b.call({ userId: ann, type: 1 })).toEqual({ code: 0 })
})
