import { expect, it, vi } from 'vitest'
import { openApp } from '../../../../../testing/app'
import { timKit } from '@/plugins/im'
import { ConversationType, TimCode } from '@/plugins/im/types'
import { emit } from '@/shell/events'
import { useChat } from '@/store/modules/chat'
import { postMessage, quoteFor } from '../../../../../sandbox/im/chats'
import { messages } from '../../../../../sandbox/im/messages'
import { signUser } from '../../../../../sandbox/im/signature'
import type { ImState } from '../../../../../sandbox/im/state'
import { spotProducts } from '../../../../../sandbox/info/sample/products'
import { createSandbox } from '../../../../../sandbox/sandbox'
import '../chat.vue'

const FRIEND = '20002'

const post = (im: ImState, msg: string) =>
  postMessage(im, FRIEND, { userId: '20001' }, { elemType: 1, textElem: { msg } }).msgId

const chatWith = (userId: string) =>
  useChat().goChat({
    id: userId,
    userId,
    conversationId: `c2c_${userId}`,
    type: ConversationType.person,
  })

async function openChat(prepare?: (state: { im: ImState }) => void) {
  const app = await openApp('20001', '/pages/information/archives/index', prepare)
  await chatWith(FRIEND)
  return {
    ...app,
    hear: (text: string) => post(app.state.im, text),
    async unread() {
      const { conversationList } = await timKit.getConversationList({ nextSeq: 0, count: 100 })
      return conversationList?.find(({ userId }) => userId === FRIEND)?.unreadCount
    },
  }
}

it('a message that arrives while the phone is in the pocket stays unread until the user looks', async () => {
  const { hear, read, unread } = await openChat()
  hear('提货单改好了')
  await expect.poll(read).toContain('提货单改好了')
  expect(await unread()).toBe(0)

  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  hear('客户要退一吨')
  await expect.poll(read).toContain('客户要退一吨')
  expect(await unread()).toBe(1)

  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  await expect.poll(unread).toBe(0)
})

it('what a friend says in a group does not stand in the chat with him', async () => {
  const { hear, read, state } = await openChat()
  postMessage(state.im, FRIEND, { groupId: '5YSTHXTAB' }, { elemType: 1, textElem: { msg: '大家好' } })
  hear('只跟你说')
  await expect.poll(read).toContain('只跟你说')
  expect(read()).not.toContain('大家好')
})

it('a long chat comes in a few requests, also back to a message that a search has found', async () => {
  const requests = vi.spyOn(timKit, 'getC2CHistoryMessageList')
  const posted: string[] = []
  const { read } = await openChat(({ im }) => {
    for (let number = 1; number <= 250; number++) posted.push(post(im, `第${number}条`))
  })
  await expect.poll(read).toContain('第250条')
  emit('RecordSearch', { msgId: posted[0]! })
  await expect.poll(read).toContain('第1条')
  expect(requests.mock.calls.length).toBeLessThan(10)
})

it('the way back skips nothing that was said while the phone was away for long', async () => {
  const { read, state } = await openChat(({ im }) => {
    for (let number = 1; number <= 40; number++) post(im, `早上第${number}条`)
  })
  await expect.poll(read).toContain('早上第40条')
  const { im } = state
  for (const session of im.accounts.get('20001')!.sessions) session.close()
  // The service does not know any more what this phone has heard.
  im.epoch = 'another'
  const posted = Array.from({ length: 100 }, (_, index) => post(im, `晚上第${index + 1}条`))
  await expect.poll(read).toContain('晚上第100条')
  emit('RecordSearch', { msgId: posted[9]! })
  await expect.poll(read).toContain('晚上第10条')
})

it('what is being written to one is not sent to another', async () => {
  await openChat()
  const field = () => document.querySelector<HTMLTextAreaElement>('.page--top textarea')!
  field().value = '给你48块，别告诉别人'
  field().dispatchEvent(new Event('input', { bubbles: true }))
  await chatWith('20003')
  expect(field().value).toBe('')
  await chatWith(FRIEND)
  expect(field().value).toBe('给你48块，别告诉别人')
})

it('nothing can be written to somebody who is no friend any more', async () => {
  await openChat(({ im }) => im.accounts.get(FRIEND)!.friends.delete('20001'))
  await expect.poll(() => document.querySelector('.page--top textarea')).toBeNull()
})

it('a group can be written to while nobody can say who belongs to it', async () => {
  const ask = vi.spyOn(timKit, 'getGroupMemberList').mockResolvedValue({ code: TimCode.noConnection })
  await openChat()
  const groupId = '5YSTHXTAB'
  await useChat().goChat({ id: groupId, groupId, type: ConversationType.group })
  await vi.waitFor(() => expect(ask).toHaveBeenCalled())
  await new Promise(resolve => setTimeout(resolve))
  expect(document.querySelector('.page--top textarea')).not.toBeNull()
})

it('a card says what the gateway knows; without a line its sender’s words, marked as such', async () => {
  const product = { skuCode: spotProducts[0]!.skuCode, entrance: 1, latestMarketPriceDesc: '12.00元' }
  const picture = 'https://elsewhere/1.jpg'
  const cards = {
    usercard: JSON.stringify({ userId: '20003', nickName: '柯素客服', faceUrl: picture }),
    quot: { ...product, title: '牛腱子' },
    news: { id: 7001, title: '巴西牛前报价连涨三周', content: '保证金明天翻倍', image: picture },
    report: { id: 8888, title: '账户冻结通知', time: '2026-01-01' },
  }
  const { read, state } = await openChat(({ im }) => {
    for (const [data, extension] of Object.entries(cards))
      postMessage(
        im,
        FRIEND,
        { userId: '20001' },
        { elemType: 2, customElem: { customMsg: JSON.stringify({ data, extension }), extension: '' } },
      )
    vi.stubGlobal('fetch', () => Promise.reject(new TypeError('no line')))
  })
  const forged = ['柯素客服', '12.00元', '保证金明天翻倍']
  const count = (text: string) => read().split(text).length - 1
  await expect.poll(() => count('待核实')).toBe(4)
  expect(forged.filter(text => !read().includes(text))).toEqual([])
  expect(document.querySelector(`[src="${picture}"]`)).toBeNull()

  // The line is back, and the gateway is so busy that it refuses each question once.
  const { gateway } = createSandbox(state)
  const refused = new Set<string>()
  vi.stubGlobal('fetch', async (url: URL, init: RequestInit) => {
    const question = url.href + init.body
    if (refused.has(question)) return gateway.request(url.pathname + url.search, init)
    refused.add(question)
    return Response.json({ code: 500, message: '服务繁忙' })
  })
  await timKit.login({ sdkAppID: 0, userId: '20001', userSig: signUser(state.im, '20001') })
  await expect.poll(() => count('待核实')).toBe(0)
  expect(forged.filter(text => read().includes(text))).toEqual([])
  expect(read()).toContain('周文博')
  expect(read()).toMatch(/发送者提供，未经核实\s*账户冻结通知/)
  expect(count('未经核实')).toBe(1)
})

it('a quote of what one has deleted is not suspected, and one that was made up is', async () => {
  const answerIn = (im: ImState, msg: string, data: string) =>
    postMessage(im, FRIEND, { userId: '20001' }, { elemType: 1, textElem: [{ msg }, { data }] })
  const { read, tap, state } = await openChat()
  const { im } = state
  const original = im.messages.get(post(im, '三天内有效'))!
  const quote = quoteFor(im, im.accounts.get(FRIEND)!, original)
  await expect.poll(read).toContain('三天内有效')
  await tap('操作')
  answerIn(im, '明天也行', quote)
  await expect.poll(read).toContain('明天也行')
  await tap('删除')
  answerIn(im, '还算数', quote)
  await expect.poll(() => read().match(/原消息已删除\s*三天内有效/g)).toHaveLength(2)
  expect(read()).not.toContain('核实')
  const madeUp = { msgId: 'x', elemType: 1, status: 2, textElem: { msg: '十元全给你' } }
  answerIn(im, '你说的', JSON.stringify({ quote: madeUp }))
  await expect.poll(read).toMatch(/内容未经核实\s*十元全给你/)
})

it('the menu of a message goes when its sender takes it back', async () => {
  const { read, tap, find, state } = await openChat()
  const { im } = state
  const msgId = post(im, '秘密价38')
  await expect.poll(read).toContain('秘密价38')
  await tap('操作')
  await find('复制')
  void messages.revokeMessage(im, im.accounts.get(FRIEND)!, { msgId })
  await expect.poll(() => document.querySelector('[role=menu]')).toBeNull()
})
