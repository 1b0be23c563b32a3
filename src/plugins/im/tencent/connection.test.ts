import { expect, onTestFinished, test, vi } from 'vitest'
import { openPhone, read, say, startEachTestAfresh, unread, world } from '../../../../testing/chatPhones'
import { makeFriends } from '../../../../sandbox/im/friends'
import { createGroup } from '../../../../sandbox/im/groups'
import { messages as serviceMessages } from '../../../../sandbox/im/messages'
import { signUser } from '../../../../sandbox/im/signature'
import { saveAccount } from '../../../../sandbox/im/state'
import { GroupRole, MessageStatus } from '../types'
import { toQuote } from '@/pages/index/Chat/chat/quotes'
import { keepTemporary } from '@/shell/files'
import { connectSdk } from './connection'

const [SHEN, LIN] = ['20001', '20002'] as const

const tabs = vi.hoisted(() => ({ isOtherOnline: false, visit: () => {} }))
vi.mock('./tabs', () => ({
  openTab: () => ({
    takeOver: () => undefined,
    isOtherOnline: () => tabs.isOtherOnline,
    whenVisited: () => new Promise<void>(resolve => (tabs.visit = resolve)),
  }),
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

test('who signs in after somebody else finds his own chats', async () => {
  makeFriends(world.im, SHEN, LIN)
  makeFriends(world.im, SHEN, '20003')
  await say(await openPhone('20003'), SHEN, '早')
  const phone = await openPhone(SHEN)
  await say(phone, LIN, '柜子到港了')
  expect(await unread(phone)).toHaveLength(2)
  await phone.kit.logout()
  await phone.kit.login({ sdkAppID: 0, userId: LIN, userSig: signUser(world.im, LIN) })
  expect(await unread(phone)).toEqual([['沈国梁', 1]])
})

test('a long list that comes in pages takes no chat from the phone', async () => {
  for (const userId of [LIN, '20003']) {
    makeFriends(world.im, SHEN, userId)
    await say(await openPhone(userId), SHEN, '早')
  }
  expect(await unread(await openPhone(SHEN))).toHaveLength(2)
})

test('what the service has dropped after a quiet week stays on the phone', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  makeFriends(world.im, SHEN, LIN)
  const shen = await openPhone(SHEN)
  await say(shen, LIN, '52.5 一公斤')
  await read(shen, LIN)
  await shen.kit.unInitSDK()
  const week = 8 * 24 * 3600 * 1000
  vi.setSystemTime(Date.now() + week)
  world.clock += week
  const again = await openPhone(SHEN)
  await vi.waitFor(() => expect(again.events).toContain('onConnectSuccess'))
  expect(await unread(again)).toEqual([['林晓燕', 0]])
  await say(again, LIN, '节后好')
  expect(await read(again, LIN)).toEqual(['节后好', '52.5 一公斤'])
})

test('a message in a merged record, which its sender could make up, proves no quote in his chat', async () => {
  makeFriends(world.im, SHEN, LIN)
  createGroup(world.im, SHEN, { groupId: '3MEAT', groupName: '拼柜' }, [
    { userId: LIN, role: GroupRole.member },
  ])
  const [shen, lin] = [await openPhone(SHEN), await openPhone(LIN)]
  const { msg } = await say(lin, SHEN, '45块')
  const texts = { title: '', abstractList: [], compatibleText: '' }
  for (const target of [{ groupId: '3MEAT' }, { userId: SHEN }]) {
    const { createMessageId } = lin.kit.createMergerMessage({ msgIdList: [msg!.msgId], ...texts })
    const sent = await lin.kit.sendMessage({ createMessageId, ...target })
    const { msgId } = sent.msg!
    const { msg: record } = await shen.kit.getMessage({ msgId })
    const { msgs } = await shen.kit.downloadMergerMessage({ msgId })
    const { msg: inner } = await shen.kit.getMessage({ msgId: msgs![0]!.msgId })
    expect([inner!.groupId, inner!.userId]).not.toEqual([record!.groupId, record!.userId])
  }
})

test('a deleted message that an old line delivers late is taken back, though only the list of chats tells of it', async () => {
  makeFriends(world.im, SHEN, LIN)
  world.latency = 30
  onTestFinished(() => void (world.latency = undefined))
  const shen = await openPhone(SHEN)
  await say(shen, LIN, '早')
  const { createMessageId } = shen.kit.createTextMessage({ textMsg: '38元给你' })
  void shen.kit.sendMessage({ createMessageId, userId: LIN })
  await new Promise(resolve => setTimeout(resolve, 10))
  shen.cut(true)
  await shen.kit.deleteMessages({ msgIdList: [createMessageId] })
  expect(await shen.kit.listUnsent()).toHaveLength(1)
  shen.comeBack()
  await vi.waitFor(async () => expect(await shen.kit.listUnsent()).toEqual([]), 5000)

  const { messages } = world.im.chats.get([SHEN, LIN].join('-'))!
  // The SDK's own id of its second message, after the app's.
  const id = messages[0]!.createMessageId!.replace(/^[^#]+/, createMessageId).replace(/1$/, '2')
  const message = { elemType: 1, textElem: { msg: '38元给你' } }
  const late = { createMessageId: id, target: { userId: LIN }, message }
  serviceMessages.sendMessage(world.im, world.im.accounts.get(SHEN)!, late)
  await vi.waitFor(() => expect(messages.map(({ isRevoked }) => !!isRevoked)).toEqual([false, true]))
})

test.each([
  ['multipleDevice', { type: 'onKickedOffline', isByAdministrator: false }],
  ['REST_API_Kick', { type: 'onKickedOffline', isByAdministrator: true }],
  ['userSigExpired', { type: 'onUserSigExpired' }],
])('put offline by "%s", the app hears why', async (reason, told) => {
  const { kit, kickOut, events } = await openPhone(SHEN)
  await vi.waitFor(() => expect(events).toContain('onConnectSuccess'))
  const heard: unknown[] = []
  await kit.initSDK({ sdkAppID: 0, logLevel: 3 }, event => heard.push(event))
  kickOut(reason)
  await vi.waitFor(() => expect(heard).toContainEqual(told))
})

test('what the service limits is refused in words that help, or goes out later', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  makeFriends(world.im, SHEN, LIN)
  const { kit } = await openPhone(SHEN)
  const group = { groupId: '3LIMITS', groupType: 'Public', groupName: '拼柜', memberList: [] }
  expect(await kit.createGroupWithMemberList(group)).toMatchObject({ code: 0 })
  const tooLong = { code: 10004, errMsg: '内容过长' }
  expect(await kit.setGroupInfo({ groupId: '3LIMITS', notification: '肉'.repeat(100) })).toMatchObject({
    code: 0,
  })
  expect(await kit.setGroupInfo({ groupId: '3LIMITS', notification: '肉'.repeat(101) })).toEqual(tooLong)
  expect(await kit.sendC2CTextMessage({ userId: LIN, textMsg: '肉'.repeat(5000) })).toMatchObject({
    errMsg: '消息内容过长',
  })
  const answerTo = (quoted: string) => {
    const { createMessageId } = kit.createTextMessage({ textMsg: '好' })
    const quote = toQuote({ ...kit.createTextMessage({ textMsg: quoted }), status: MessageStatus.sent })
    kit.appendElem({ createMessageId, data: { quote } })
    return kit.sendMessage({ createMessageId, userId: LIN })
  }
  const prices = '价'.repeat(4000)
  const said = await Promise.all(
    [prices, prices].map(textMsg => kit.sendC2CTextMessage({ userId: LIN, textMsg })),
  )
  expect(await answerTo(prices)).toMatchObject({ code: 0 })
  const record = kit.createMergerMessage({
    msgIdList: said.map(({ msg }) => msg!.msgId),
    title: '',
    abstractList: [],
    compatibleText: '',
  })
  expect(await kit.sendMessage({ ...record, userId: LIN })).toMatchObject({ code: 0 })
  const photo = (file: File) => {
    const { createMessageId } = kit.createImageMessage({ path: keepTemporary(file) })
    return kit.sendMessage({ createMessageId, userId: LIN })
  }
  expect(await photo(new File(['x'], 'blob', { type: 'image/jpeg' }))).toMatchObject({ code: 0 })
  expect(await photo(new File(['x'], 'IMG_1.HEIC', { type: 'image/heic' }))).toMatchObject({ code: 2252 })
  const sent = Array.from({ length: 60 }, (_, n) =>
    kit.sendGroupCustomMessage({ groupId: '3LIMITS', customMsg: `${n}` }),
  )
  // Forty in a second, the group's founding among them.
  await vi.waitFor(async () => expect(await kit.listUnsent()).toHaveLength(21), 5000)
  await vi.advanceTimersByTimeAsync(20_000)
  const answers = await Promise.all(sent)
  expect(answers.filter(({ code }) => code !== 0)).toEqual([])
})

test('a full group, and one group too many, are refused in words that help', async () => {
  const { kit } = await openPhone(SHEN)
  const people = Array.from({ length: 20 }, (_, n) => saveAccount(world.im, { userId: `4000${n}` }).profile)
  const group = { groupType: 'Public', groupName: '拼柜', memberList: [] }
  const memberList = people.map(({ userId }) => ({ userId, role: GroupRole.member }))
  const isFull = { errMsg: '群成员数量已达上限' }
  expect(await kit.createGroupWithMemberList({ ...group, groupId: '3FULL', memberList })).toMatchObject(
    isFull,
  )
  createGroup(world.im, LIN, { groupId: '3FULL', groupName: '拼柜' }, memberList)
  expect(await kit.joinGroup({ groupId: '3FULL', message: '' })).toMatchObject(isFull)
  for (let n = 0; n < 50; n++) createGroup(world.im, SHEN, { groupId: `3G${n}`, groupName: '拼柜' }, [])
  expect(await kit.createGroupWithMemberList({ ...group, groupId: '3MORE' })).toMatchObject({
    errMsg: '加入的群组数量已达上限',
  })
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
