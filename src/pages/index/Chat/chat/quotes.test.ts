import { expect, it, vi } from 'vitest'
import { nextTick, ref, shallowRef } from 'vue'
import { timKit } from '@/plugins/im'
import { ElemType, MessageStatus, type TimMessage } from '@/plugins/im/types'
import { quoteOf } from '@/plugins/im/quotes'
import { textOf } from '@/utils/messages/text'
import type { Conversation } from '../conversation'
import { toQuote } from './quotes'
import { revokeRow } from './rows'
import type { Messages } from './useMessages'
import { useSending } from './useSending'

const message: TimMessage = {
  msgId: 'm1',
  elemType: ElemType.text,
  status: MessageStatus.sent,
  time: 100,
  sender: '1',
  userName: '沈国梁',
  friendRemark: '老赖',
  userAvatar: '',
  isSelf: false,
}
const chat = { target: { userId: '2' } } as Conversation
const emptyDraft = () => ({ title: '', text: '', atUserList: [] })

it('a quote carries neither its own quote nor what the user calls its author', () => {
  const data = JSON.stringify({ quote: { ...message, textElem: { msg: '多少钱' } } })
  const quote = toQuote({ ...message, isMerge: true, textElem: [{ msg: '有货' }, { data }] })
  expect(textOf(quote)).toBe('有货')
  expect(quoteOf(quote)).toBeUndefined()
  expect(quote).toMatchObject({ userName: '沈国梁', friendRemark: '' })
  expect(quote).not.toHaveProperty('isMerge')
})

it('a quote of a picture that was just sent carries no path of this phone', () => {
  const imageList = [{ url: 'https://files/1.jpg' }]
  const quote = toQuote({
    ...message,
    elemType: ElemType.image,
    imageElem: { path: 'blob:own', imageList },
  })
  expect(quote.imageElem).toEqual({ path: '', imageList })
})

it('what its sender takes back is quoted no longer', async () => {
  const rows = shallowRef([message])
  const { quote } = useSending(chat, { rows } as Messages, emptyDraft())
  quote.value = message
  rows.value = revokeRow(rows.value, 'm1')
  await nextTick()
  expect(quote.value).toBeUndefined()
})

it('a video that is ready while the answer is written leaves the quote to the answer', () => {
  const { quote, send } = useSending(chat, { rows: ref([]) } as never, emptyDraft())
  quote.value = message
  const video = { path: '', duration: 1, type: 'mp4', snapshotPath: '' }
  void send(timKit.createVideoMessage(video))
  expect(quote.value).toBe(message)
  const append = vi.spyOn(timKit, 'appendElem')
  void send(timKit.createTextMessage({ textMsg: '行，就这个价' }))
  expect(append.mock.lastCall?.[0].data).toMatchObject({ quote: { msgId: 'm1' } })
  expect(quote.value).toBeUndefined()
})
