import { expect, it, vi } from 'vitest'
import { openApp } from '@/pages/testing'
import { timKit } from '@/plugins/im'
import { ConversationType } from '@/plugins/im/types'
import { emit } from '@/shell/events'
import { useChat } from '@/store/modules/chat'
import { postMessage } from '../../../../../sandbox/im/chats'
import type { ImState } from '../../../../../sandbox/im/state'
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
