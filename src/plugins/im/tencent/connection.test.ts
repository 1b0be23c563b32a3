import { expect, onTestFinished, test, vi } from 'vitest'
import { openPhone, read, say, startEachTestAfresh, unread, world } from '../testPhones'
import { makeFriends } from '../../../../sandbox/im/friends'
import { connectSdk } from './connection'

const [SHEN, LIN] = ['20001', '20002'] as const

const tabs = vi.hoisted(() => ({ isOtherOnline: false, visit: () => {} }))
vi.mock('./tabs', () => ({
  takeOver: () => undefined,
  isOtherTabOnline: () => tabs.isOtherOnline,
  whenVisited: () => new Promise<void>(resolve => (tabs.visit = resolve)),
}))

startEachTestAfresh('tencent')

test('a newer tab of the same browser puts this one to rest, and a visit wakes it', async () => {
  makeFriends(world.im, SHEN, LIN)
  const first = await openPhone(SHEN)
  await vi.waitFor(() => expect(first.events).toContain('onConnectSuccess'))
  tabs.isOtherOnline = true
  const second = await openPhone(SHEN)
  const lin = await openPhone(LIN)
  await say(lin, SHEN, '柜子到港了')
  await vi.waitFor(() => expect(second.heard).toEqual(['柜子到港了']))
  expect(first.events).not.toContain('onKickedOffline')

  tabs.visit()
  await vi.waitFor(async () => expect(await read(first, LIN)).toEqual(['柜子到港了']))
  await say(lin, SHEN, '明天提货')
  await vi.waitFor(() => expect(first.heard.at(-1)).toBe('明天提货'))
})

test('a long list that comes in pages takes no chat from the phone', async () => {
  for (const userId of [LIN, '20003']) {
    makeFriends(world.im, SHEN, userId)
    await say(await openPhone(userId), SHEN, '早')
  }
  expect(await unread(await openPhone(SHEN))).toHaveLength(2)
})

test.each([
  ['busy for a moment', 70500, { logins: 2, answers: 0 }],
  ['not meant for this application', 70020, { logins: 1, answers: 1 }],
])('a service that is %s', async (_, code, expected) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const login = vi.fn().mockRejectedValueOnce({ code }).mockResolvedValue(undefined)
  const sdk = { login, logout: async () => undefined, on: vi.fn(), off: vi.fn() }
  const onAnswer = vi.fn()
  const hooks = { signIn: () => ({ userId: SHEN, userSig: '' }), onAnswer, onLost: () => undefined }
  const connection = connectSdk(1, async () => ({ create: () => sdk }) as never)(hooks as never)
  connection.start()
  await vi.advanceTimersByTimeAsync(3000)
  expect({ logins: login.mock.calls.length, answers: onAnswer.mock.calls.length }).toEqual(expected)
  connection.stop()
})
