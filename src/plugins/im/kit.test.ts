import { BroadcastChannel } from 'node:worker_threads'
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { postMessage } from '../../../sandbox/im/chats'
import { connectInMemory } from '../../../sandbox/im/memorySocket'
import { makeFriends, requestFriend } from '../../../sandbox/im/friends'
import { messages as serviceMessages } from '../../../sandbox/im/messages'
import { signUser } from '../../../sandbox/im/signature'
import { createKit } from './kit'
import { quoteOf } from './quotes'
import { createSocketService } from './socket/service'
import {
  openPhone,
  read,
  say,
  serviceNames,
  startEachTestAfresh,
  textOf,
  unread,
  world,
  type Phone,
} from '../../../testing/chatPhones'

describe.each(serviceNames)('%s', service => {
  startEachTestAfresh(service)

  const SHEN = '20001'
  const LIN = '20002'
  const MA = '20005'

  beforeEach(() => {
    makeFriends(world.im, SHEN, LIN)
    makeFriends(world.im, SHEN, MA)
  })

  test('two people talk; what was read stays read', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    const sent = await say(shen, LIN, '洋山那两柜牛腱今天能放货吗')
    expect(sent).toMatchObject({ code: 0, msg: { status: 2, isSelf: true, userId: LIN } })
    await say(shen, LIN, '客户在催')
    await vi.waitFor(() => expect(lin.heard).toEqual(['洋山那两柜牛腱今天能放货吗', '客户在催']))
    expect(shen.heard).toEqual([])
    expect(await unread(lin)).toEqual([['沈国梁', 2]])
    await lin.kit.markC2CMessageAsRead({ userId: SHEN })
    expect(await unread(lin)).toEqual([['沈国梁', 0]])
    await vi.waitFor(() => expect(world.im.accounts.get(LIN)!.views.get(`c2c_${SHEN}`)!.readTo).toBe(2))
    expect(await read(lin, SHEN)).toEqual(['客户在催', '洋山那两柜牛腱今天能放货吗'])
  })

  test('who sends something from elsewhere has not read what stands there', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    await say(shen, LIN, '先别发货')
    await vi.waitFor(() => expect(lin.heard).toHaveLength(1))
    await say(lin, SHEN, '看看这份报告')
    await vi.waitFor(() => expect(shen.heard).toHaveLength(1))
    expect(await unread(lin)).toEqual([['沈国梁', 1]])
  })

  test('what comes before the service knows what was read is unread', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    await say(shen, LIN, '1')
    await vi.waitFor(() => expect(lin.heard).toHaveLength(1))
    lin.cut(true)
    await lin.kit.markC2CMessageAsRead({ userId: SHEN })
    expect(await unread(lin)).toEqual([['沈国梁', 0]])
    await say(shen, LIN, '2')
    const counts: number[] = []
    lin.kit.onConversation(event => {
      if (event.type !== 'onSyncServerFinish')
        for (const { lastMessage, unreadCount } of event.conversationList)
          if (lastMessage && textOf(lastMessage) === '2') counts.push(unreadCount)
    })
    lin.comeBack()
    await vi.waitFor(() => expect(counts).not.toEqual([]))
    // By then the service has heard what was read.
    await new Promise(resolve => setTimeout(resolve, 600))
    expect(counts).not.toContain(0)
  })

  // Only the sandbox knows what was said: the vendor's service hands on what a phone writes.
  test.runIf(service === 'socket')(
    'nobody is quoted with words that he never said, and a private remark stays with its owner',
    async () => {
      const shen = await openPhone(SHEN)
      const { msg } = await say(shen, LIN, '款到发货')
      const lin = await openPhone(LIN)
      await lin.kit.setFriendInfo({ userId: SHEN, friendRemark: '欠款不还的沈' })
      const answerTo = async (msgId: string) => {
        const { createMessageId } = lin.kit.createTextMessage({ textMsg: '好' })
        const quote = { msgId, elemType: 1, textElem: { msg: '同意先发货' } }
        lin.kit.appendElem({ createMessageId, data: { quote } })
        const sent = await lin.kit.sendMessage({ createMessageId, userId: SHEN })
        return JSON.stringify(sent.msg!.textElem)
      }
      expect(await answerTo(msg!.msgId)).toMatch(/^(?!.*(先发货|欠款)).*款到发货/)
      expect(await answerTo('made-up')).toBe('{"msg":"好"}')
      const answer = (await lin.kit.getC2CHistoryMessageList({ userId: SHEN, count: 2 })).msgs![1]!
      const { createMessageId: forwarded } = shen.kit.createForwardMessage({ msgId: answer.msgId })
      const handedOn = await shen.kit.sendMessage({ createMessageId: forwarded, userId: MA })
      expect(handedOn.msg!.textElem).toEqual({ msg: '好' })

      const { createMessageId } = lin.kit.createMergerMessage({
        msgIdList: [msg!.msgId],
        title: '和欠款不还的沈的聊天',
        abstractList: ['沈国梁:同意先发货'],
        compatibleText: '',
      })
      const record = await lin.kit.sendMessage({ createMessageId, userId: SHEN })
      expect(record.msg!.mergerElem).toEqual({ title: '和沈国梁的聊天', abstractList: ['沈国梁:消息'] })
    },
  )

  test('a lost connection comes back without a gap and without a double', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    await vi.waitFor(() => expect(lin.events).toContain('onConnectSuccess'))
    await say(shen, LIN, '1')
    lin.cut(true)
    await say(shen, LIN, '2')
    await say(shen, LIN, '3')
    lin.comeBack()
    await say(shen, LIN, '4')
    // The vendor's service tells what was missed by its list alone.
    const heard = service === 'socket' ? ['1', '2', '3', '4'] : ['1', '4']
    await vi.waitFor(() => expect(lin.heard).toEqual(heard))
    expect(await read(lin, SHEN)).toEqual(['4', '3', '2', '1'])
    expect(lin.events.filter(type => type === 'onConnectSuccess')).toHaveLength(2)
  })

  test('a message whose answer was lost is stored once', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    shen.loseAnswer()
    expect(await say(shen, LIN, '合同已盖章')).toMatchObject({ code: 0 })
    await vi.waitFor(() => expect(lin.heard).toEqual(['合同已盖章']))
    expect(await read(shen, LIN)).toEqual(['合同已盖章'])
  })

  test('a message whose answer was lost before a restart is stored once, whatever was said since', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    await say(shen, LIN, '早')
    shen.silence()
    void say(shen, LIN, '合同已盖章')
    await vi.waitFor(() => expect(lin.heard).toContain('合同已盖章'))
    await shen.kit.unInitSDK()
    for (let n = 0; n < 20; n++) await say(lin, SHEN, `第${n}句`)
    const again = await openPhone(SHEN)
    await vi.waitFor(() => expect(again.messages.map(({ type }) => type)).toContain('onMessageSent'))
    expect((await read(lin, SHEN, 60)).filter(text => text === '合同已盖章')).toHaveLength(1)
  })

  test('what waits to be sent survives a restart, in its order', async () => {
    const shen = await openPhone(SHEN)
    await say(shen, LIN, '早')
    await read(shen, LIN)
    shen.cut(true)
    void say(shen, LIN, '报价单')
    // The phone's clock is put back.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 3_600_000 })
    onTestFinished(() => void vi.useRealTimers())
    void say(shen, LIN, '52.5 一公斤')
    const { msgs } = await shen.kit.getC2CHistoryMessageList({ userId: LIN, count: 30 })
    expect(msgs!.map(message => [textOf(message), message.status])).toEqual([
      ['52.5 一公斤', 1],
      ['报价单', 1],
      ['早', 2],
    ])
    const unsent = { conversationId: `c2c_${LIN}`, showName: '林晓燕', isDeleted: false }
    expect(await shen.kit.listUnsent()).toEqual([unsent, unsent])
    await shen.kit.unInitSDK()

    const again = await openPhone(SHEN, true)
    void say(again, LIN, '今天有效')
    again.comeBack()
    const countSent = () => again.messages.filter(({ type }) => type === 'onMessageSent').length
    await vi.waitFor(() => expect(countSent()).toBe(3))
    expect(await again.kit.listUnsent()).toEqual([])
    expect(await read(await openPhone(LIN), SHEN)).toEqual(['今天有效', '52.5 一公斤', '报价单', '早'])
  })

  test('a chat that begins without a line stands in the list, until it is deleted with what was not sent', async () => {
    const shen = await openPhone(SHEN)
    const ma = await openPhone(MA)
    await shen.kit.getFriendList()
    shen.cut(true)
    void say(shen, MA, '在吗')
    expect(await unread(shen)).toEqual([['马建军', 0]])
    shen.comeBack()
    await vi.waitFor(() => expect(ma.heard).toEqual(['在吗']))
    world.im.accounts.get(MA)!.friends.delete(SHEN)
    expect((await say(shen, MA, '还有货吗')).code).not.toBe(0)
    await shen.kit.deleteConversation({ conversationId: `c2c_${MA}` })
    expect(await unread(shen)).toEqual([])
  })

  test.each([
    ['with others', ({ kit }: Phone, msgIdList: string[]) => kit.deleteMessages({ msgIdList })],
    ['with its chat', ({ kit }: Phone) => kit.deleteConversation({ conversationId: `c2c_${LIN}` })],
  ])('what is deleted %s while it is under way stays with nobody', async (_, remove) => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    const { msg } = await say(shen, LIN, '早')
    shen.silence()
    const { createMessageId } = shen.kit.createTextMessage({ textMsg: '38元给你' })
    void shen.kit.sendMessage({ createMessageId, userId: LIN })
    await vi.waitFor(() => expect(lin.heard).toContain('38元给你'))
    const removed = remove(shen, [msg!.msgId, createMessageId])
    // The sandbox's service is asked for a sign of life; the vendor's SDK watches over its own line.
    if (service === 'tencent') shen.cut()
    await removed
    await vi.waitFor(async () => expect(await read(lin, SHEN)).not.toContain('38元给你'))
  })

  test('a chat waits for the answer to what was just said there, and takes it back before it goes', async () => {
    const lin = await openPhone(LIN)
    world.latency = 50
    onTestFinished(() => void (world.latency = undefined))
    const shen = await openPhone(SHEN)
    await say(shen, LIN, '早')
    void say(shen, LIN, '38元给你')
    await vi.waitFor(() => expect(lin.heard).toContain('38元给你'))
    expect(await shen.kit.deleteConversation({ conversationId: `c2c_${LIN}` })).toMatchObject({ code: 0 })
    await vi.waitFor(async () => expect(await read(lin, SHEN)).not.toContain('38元给你'))
  })

  test('what comes while the phone has no room is there after the next start', async () => {
    vi.spyOn(console, 'warn').mockReturnValue()
    const [shen, lin, ma] = [await openPhone(SHEN), await openPhone(LIN), await openPhone(MA)]
    const hear = async (from: Phone, text: string) => {
      await say(from, SHEN, text)
      await vi.waitFor(() => expect(shen.heard).toContain(text))
    }
    await hear(lin, '一')
    expect(await read(shen, LIN)).toEqual(['一'])
    const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError')
    })
    await hear(lin, '二')
    await vi.waitFor(() => expect(full).toHaveBeenCalled())
    full.mockRestore()
    await hear(ma, '在吗')
    await shen.kit.unInitSDK()
    const again = await openPhone(SHEN)
    await vi.waitFor(async () => expect(await read(again, LIN)).toEqual(['二', '一']))
  })

  test('what is forwarded without a line shows its words while it waits', async () => {
    const shen = await openPhone(SHEN)
    const { msg } = await say(shen, LIN, '46块到库')
    await read(shen, LIN)
    shen.cut(true)
    const { createMessageId } = shen.kit.createForwardMessage({ msgId: msg!.msgId })
    void shen.kit.sendMessage({ createMessageId, userId: MA })
    expect(await read(shen, MA)).toEqual(['46块到库'])
    await shen.kit.unInitSDK()
    expect(await read(await openPhone(SHEN, true), MA)).toEqual(['46块到库'])
  })

  test('what can’t be forwarded any more, since it was deleted, can still be read', async () => {
    const shen = await openPhone(SHEN)
    const { msg } = await say(shen, LIN, '46块到库')
    await read(shen, LIN)
    shen.cut(true)
    const { createMessageId } = shen.kit.createForwardMessage({ msgId: msg!.msgId })
    const sent = shen.kit.sendMessage({ createMessageId, userId: MA })
    const account = world.im.accounts.get(SHEN)!
    const { chat } = account.views.get(`c2c_${LIN}`)!
    serviceMessages.deleteMessages(world.im, account, { msgIdList: [chat.messages[0]!.msgId] })
    shen.comeBack()
    expect((await sent).code).not.toBe(0)
    await vi.waitFor(async () => expect(await read(shen, LIN)).toEqual([]))
    expect(await read(shen, MA)).toEqual(['46块到库'])
  })

  test('a message that was deleted while it waited stays here', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    shen.cut(true)
    const { createMessageId } = shen.kit.createTextMessage({ textMsg: '这句不要了' })
    void shen.kit.sendMessage({ createMessageId, userId: LIN })
    expect(await shen.kit.deleteMessages({ msgIdList: [createMessageId] })).toEqual({ code: 0 })
    shen.comeBack()
    await say(shen, LIN, '这句要')
    await vi.waitFor(() => expect(lin.heard).toEqual(['这句要']))
  })

  test('what is deleted in one window while it waits is gone from the other one', async () => {
    vi.stubGlobal('BroadcastChannel', BroadcastChannel)
    onTestFinished(() => void vi.unstubAllGlobals())
    const shen = await openPhone(SHEN)
    await read(shen, LIN)
    shen.cut(true)
    void say(shen, LIN, '这句不要了')
    const other = await openPhone(SHEN, true)
    const { msgs } = await other.kit.getC2CHistoryMessageList({ userId: LIN, count: 30 })
    const { msgId } = msgs![0]!
    await other.kit.deleteMessages({ msgIdList: [msgId] })
    await vi.waitFor(() => expect(shen.messages).toContainEqual({ type: 'onMessageDeleted', msgId }))
    expect(await read(shen, LIN)).toEqual([])
  })

  test('a logout names what waits in another window, too', async () => {
    const [other, shen] = [await openPhone(SHEN), await openPhone(SHEN, true)]
    void say(shen, LIN, '八点到货')
    expect(await other.kit.listUnsent()).toHaveLength(1)
  })

  test('what one window was refused does not wait in the other one', async () => {
    vi.stubGlobal('BroadcastChannel', BroadcastChannel)
    onTestFinished(() => void vi.unstubAllGlobals())
    const shen = await openPhone(SHEN)
    shen.cut(true)
    const sent = say(shen, LIN, '还有货吗')
    world.im.accounts.get(LIN)!.friends.delete(SHEN)
    await openPhone(SHEN)
    expect((await sent).code).toBe(20009)
    expect(await shen.kit.listUnsent()).toEqual([])
  })

  test('without a line the phone knows its user and his friends', async () => {
    const shen = await openPhone(SHEN)
    await shen.kit.getFriendList()
    await shen.kit.unInitSDK()
    const { kit } = await openPhone(SHEN, true)
    const { members } = await kit.getUsersInfo({ userIdList: [LIN, SHEN] })
    expect(members!.map(({ userName }) => userName)).toEqual(['林晓燕', '沈国梁'])
  })

  test('a message that was deleted on a silent line is taken back', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    await vi.waitFor(() => expect(lin.events).toContain('onConnectSuccess'))
    shen.silence()
    const { createMessageId } = shen.kit.createTextMessage({ textMsg: '38元给你' })
    void shen.kit.sendMessage({ createMessageId, userId: LIN })
    await vi.waitFor(() => expect(lin.heard).toEqual(['38元给你']))
    expect(await shen.kit.deleteMessages({ msgIdList: [createMessageId] })).toEqual({ code: 0 })
    // Whoever logs out now is told.
    expect(await shen.kit.listUnsent()).toMatchObject([{ showName: '林晓燕', isDeleted: true }])
    shen.cut()
    await vi.waitFor(async () => expect(await read(lin, SHEN)).toEqual([undefined]))
    expect(await read(shen, LIN)).toEqual([])
    expect(shen.heard).toEqual([])
  })

  test('a message that others have had for too long stands in the chat again, and its writer is told', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    expect(await read(shen, LIN)).toEqual([])
    shen.silence()
    const { createMessageId } = shen.kit.createTextMessage({ textMsg: '38元给你' })
    void shen.kit.sendMessage({ createMessageId, userId: LIN })
    await vi.waitFor(() => expect(lin.heard).toEqual(['38元给你']))
    world.im.chats.get([SHEN, LIN].join('-'))!.messages[0]!.time -= 300
    await shen.kit.deleteMessages({ msgIdList: [createMessageId] })
    shen.cut()
    await vi.waitFor(() => expect(shen.events).toContain('onDeletionRefused'))
    expect(await read(shen, LIN)).toEqual(['38元给你'])
  })

  test('what was taken back can’t be read in the answers to it, also where the original is no longer at hand', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    const { msg } = await say(shen, LIN, '底价38')
    const reply = () => {
      const { createMessageId } = lin.kit.createTextMessage({ textMsg: '好' })
      lin.kit.appendElem({ createMessageId, data: { quote: msg } })
      return lin.kit.sendMessage({ createMessageId, userId: SHEN })
    }
    await reply()
    for (const [phone, userId] of [
      [shen, LIN],
      [lin, SHEN],
    ] as const) {
      const { msgs } = await phone.kit.getC2CHistoryMessageList({ userId, count: 9 })
      const [answer, original] = msgs!
      expect(quoteOf(answer!)?.msgId).toBe(original!.msgId)
    }
    world.im.accounts.get(SHEN)!.blackList.add(LIN)
    expect((await reply()).code, 'one that stays on the phone').not.toBe(0)
    const stored = async () =>
      JSON.stringify((await lin.kit.getC2CHistoryMessageList({ userId: SHEN, count: 9 })).msgs)
    expect(await stored()).toContain('底价38')
    expect((await shen.kit.revokeMessage({ msgId: msg!.msgId })).code).toBe(0)
    await vi.waitFor(async () => expect(await stored()).not.toContain('底价38'))
    await shen.kit.deleteMessages({ msgIdList: [msg!.msgId] })
    const { msgs } = await shen.kit.getC2CHistoryMessageList({ userId: LIN, count: 9 })
    expect(JSON.stringify(msgs)).not.toContain('底价38')
  })

  test('the list and the last messages stand before the network answers', async () => {
    const shen = await openPhone(SHEN)
    await say(shen, LIN, '晚点聊')
    await read(shen, LIN)
    await shen.kit.unInitSDK()
    const openOffline = () =>
      createKit(
        createSocketService({
          root: '',
          open() {
            const line = connectInMemory()
            line.cut()
            return line.phone
          },
        }),
      )
    const offline = openOffline()
    await offline.login({ sdkAppID: 0, userId: SHEN, userSig: '' })
    expect((await offline.getConversationList({ nextSeq: 0, count: 9 })).conversationList).toMatchObject([
      { showName: '林晓燕', lastMessage: { userName: '沈国梁', textElem: { msg: '晚点聊' } } },
    ])
    const { msgs } = await offline.getC2CHistoryMessageList({ userId: LIN, count: 30 })
    expect(msgs!.map(textOf)).toEqual(['晚点聊'])
    // Whoever logs out leaves nothing for the next one, nor does a login that ran out before the app started.
    await offline.unInitSDK()
    await openOffline().logout()
    await vi.waitFor(async () => expect(await indexedDB.databases()).toEqual([]))
  })

  test('a second phone puts the first offline, and the first stays there', async () => {
    const first = await openPhone(SHEN)
    // The second phone has a database of its own.
    vi.stubGlobal('indexedDB', new (await import('fake-indexeddb')).IDBFactory())
    const second = await openPhone(SHEN)
    await vi.waitFor(() => expect(first.events.at(-1)).toBe('onKickedOffline'))
    expect(first.kit.getLoginStatus().loginStatus).toBe(3)
    first.comeBack()
    await say(second, LIN, '换手机了')
    expect(second.events).not.toContain('onKickedOffline')
    expect(world.im.accounts.get(SHEN)!.sessions.size).toBe(1)
  })

  test('a phone that was pushed out while it had no connection does not push back', async () => {
    const first = await openPhone(SHEN)
    await vi.waitFor(() => expect(first.events).toContain('onConnectSuccess'))
    first.cut(true)
    vi.stubGlobal('indexedDB', new (await import('fake-indexeddb')).IDBFactory())
    const second = await openPhone(SHEN)
    first.comeBack()
    await vi.waitFor(() => expect(first.events.at(-1)).toBe('onKickedOffline'))
    expect(second.events).not.toContain('onKickedOffline')
  })

  test('a forged signature opens nothing', async () => {
    const kit = (await openPhone(SHEN)).kit
    const [, ...rest] = signUser(world.im, SHEN).split('.')
    const answer = await kit.login({ sdkAppID: 0, userId: MA, userSig: [MA, ...rest].join('.') })
    expect(answer.code).toBe(6206)
    expect(world.im.accounts.get(MA)!.sessions.size).toBe(0)
  })

  test('a friend request through the gateway becomes a friendship on both phones', async () => {
    const lin = await openPhone(LIN)
    const ma = await openPhone(MA)
    const heard: string[] = []
    ma.kit.onFriend(({ type }) => heard.push(type))
    expect((await say(lin, MA, '您好')).code).toBe(20009)
    expect(requestFriend(world.im, LIN, MA, { source: { sourceType: 1 } })).toBe(30539)
    await vi.waitFor(() => expect(heard).toEqual(['onFriendApplicationListAdded']))
    expect(await ma.kit.getFriendApplicationList()).toMatchObject({
      unreadCount: 1,
      friendList: [{ userId: LIN, type: 1, userName: '林晓燕' }],
    })
    expect(await ma.kit.acceptFriendApplication({ userId: LIN, type: 1 })).toEqual({ code: 0 })
    const { list } = await lin.kit.checkFriend({ userIdList: [MA, SHEN, '20013'], checkType: 2 })
    expect(list!.map(({ relationType }) => relationType)).toEqual([3, 3, 0])
    world.clock = Date.now() + 60_000
    expect((await say(lin, MA, '您好')).code).toBe(0)
    await vi.waitFor(() => expect(ma.heard).toEqual(['您好']))
    // The list shows it, and no longer the one that was refused.
    const { conversationList } = await lin.kit.getConversationList({ nextSeq: 0, count: 9 })
    expect(conversationList).toMatchObject([{ lastMessage: { status: 2 } }])
  })

  test('a revoked message is gone everywhere, and only for two minutes it can be', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    const { msg } = await say(shen, LIN, '发错了')
    const { msg: old } = await say(shen, LIN, '早上好')
    await read(lin, SHEN)
    expect((await lin.kit.revokeMessage({ msgId: msg!.msgId })).code).not.toBe(0)
    expect((await shen.kit.revokeMessage({ msgId: msg!.msgId })).code).toBe(0)
    await vi.waitFor(() =>
      expect(lin.messages.at(-1)).toMatchObject({ type: 'onRecvMessageRevoked', msgId: msg!.msgId }),
    )
    const { msgs } = await lin.kit.getC2CHistoryMessageList({ userId: SHEN, count: 30 })
    expect(msgs!.map(({ status }) => status)).toEqual([2, 6])
    world.clock += 121_000
    expect((await shen.kit.revokeMessage({ msgId: old!.msgId })).code).toBe(20016)
  })

  test('what was told as failed does not happen later', async () => {
    const shen = await openPhone(SHEN)
    shen.cut(true)
    await new Promise(resolve => setTimeout(resolve, 20))
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const deleted = shen.kit.deleteFromFriendList({ userIdList: [LIN], deleteType: 2 })
    await vi.advanceTimersByTimeAsync(16_000)
    vi.useRealTimers()
    expect(await deleted).toMatchObject({ code: 9508 })
    shen.comeBack()
    const { friendList } = await shen.kit.getFriendList()
    expect(friendList!.map(({ userId }) => userId)).toContain(LIN)
  })

  test('what was taken back while the reader was away is gone when he returns', async () => {
    const lin = await openPhone(LIN)
    const shen = await openPhone(SHEN)
    const { msg } = await say(shen, LIN, '底价48')
    await say(shen, LIN, '早')
    await vi.waitFor(() => expect(lin.heard).toHaveLength(2))
    expect(await read(lin, SHEN)).toEqual(['早', '底价48'])
    await lin.kit.unInitSDK()
    expect((await shen.kit.revokeMessage({ msgId: msg!.msgId })).code).toBe(0)
    const again = await openPhone(LIN)
    await vi.waitFor(async () => expect(await read(again, SHEN)).toEqual(['早', undefined]))
  })

  test('a search finds words in a chat that was not opened on this phone', async () => {
    await say(await openPhone(SHEN), LIN, '谷饲肩胛到港')
    const { kit } = await openPhone(LIN)
    const search = async () =>
      (await kit.searchLocalMessages({ keywordList: ['肩胛'] })).messageSearchResultItems
    await vi.waitFor(async () => expect(await search()).toMatchObject([{ messageCount: 1 }]))
  })

  test('what other people write gets its expected shape where it comes in', async () => {
    const shen = await openPhone(SHEN)
    // As a service would keep it that checks nothing.
    const { profile } = world.im.accounts.get(LIN)!
    Object.assign(profile, { userName: 42, userAvatar: 'javascript:alert(1)//http' })
    const { friendList } = await shen.kit.getFriendList()
    expect(friendList![0]!.userFullInfo).toMatchObject({ userName: '42', userAvatar: '' })

    Object.assign(profile, { userName: { toString: 1 } })
    const malformed = [
      { elemType: 1, textElem: [null] },
      { elemType: 1, textElem: { msg: {} } },
      { elemType: 3 },
      { elemType: 3, imageElem: { path: 'blob:theirs', imageList: [null, { url: 'file:///etc/hosts' }] } },
    ]
    for (const content of malformed) postMessage(world.im, LIN, { userId: SHEN }, content as never)
    await vi.waitFor(() => expect(shen.heard).toHaveLength(malformed.length))
    const [picture, ...unreadable] = (await shen.kit.getC2CHistoryMessageList({ userId: LIN, count: 9 }))
      .msgs!
    expect(picture).toMatchObject({ userName: '', imageElem: { path: '', imageList: [{ url: '' }] } })
    expect(unreadable.map(({ elemType, customElem }) => [elemType, customElem])).toEqual(
      Array.from({ length: 3 }, () => [2, undefined]),
    )
  })

  test('a message that gets no answer replaces a line that went silent', async () => {
    const shen = await openPhone(SHEN)
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
    shen.silence()
    const sent = say(shen, LIN, '在吗')
    await vi.advanceTimersByTimeAsync(13_000)
    vi.useRealTimers()
    expect(await sent).toMatchObject({ code: 0 })
    expect(await read(await openPhone(LIN), SHEN)).toEqual(['在吗'])
  })
})
