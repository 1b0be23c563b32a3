import { expect, test, vi } from 'vitest'
import { openPhone, read, say, startEachTestAfresh, unread, world } from '../testPhones'
import { makeFriends } from '../../../../sandbox/im/friends'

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
