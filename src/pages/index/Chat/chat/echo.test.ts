import { expect, it, vi } from 'vitest'
import { ElemType, MessageStatus, type CreatedMessage } from '@/plugins/im/types'
import { quoteOf, textOf } from '@/utils/messages/text'
import { createEcho, renewEcho, settleEcho, markOverdue } from './echo'

const created: CreatedMessage = {
  msgId: '',
  createMessageId: 'c1',
  elemType: ElemType.text,
  textElem: { msg: '有货' },
  status: MessageStatus.sending,
  time: 100,
  sender: '1',
  userName: '',
  friendRemark: '',
  userAvatar: '',
  isSelf: true,
}

it('an echo is known by its own id, and belongs to the chat', () => {
  expect(createEcho(created, { userId: '2' }, '沈国梁')).toEqual({
    ...created,
    msgId: 'c1',
    userId: '2',
    userName: '沈国梁',
  })
})

it('a quote carries neither its own quote nor what the user calls its author', () => {
  const first = createEcho(created, { groupId: 'g' }, '', { ...created, textElem: { msg: '多少钱' } })
  const second = createEcho({ ...created, textElem: { msg: '好' } }, { groupId: 'g' }, '', {
    ...first,
    friendRemark: '老赖',
    isMerge: true,
  })
  expect(textOf(second)).toBe('好')
  const quote = quoteOf(second)!
  expect(textOf(quote)).toBe('有货')
  expect(quoteOf(quote)).toBeUndefined()
  expect(quote).toMatchObject({ friendRemark: '' })
  expect(quote).not.toHaveProperty('isMerge')
})

it('a sent picture goes on showing the file on this phone', () => {
  const echo = { ...created, imageElem: { path: 'blob:1', imageList: [] } }
  const record = {
    ...created,
    msgId: 'm1',
    status: 2,
    imageElem: { path: '', imageList: [{ url: 'http://a' }] },
  }
  expect(settleEcho(echo, record)).toEqual({
    ...record,
    imageElem: { path: 'blob:1', imageList: [{ url: 'http://a' }] },
  })
})

it('a message that is sent again is a new one by time', () => {
  expect(renewEcho({ ...created, status: MessageStatus.failed }, 5_000_900)).toEqual({
    ...created,
    time: 5000,
  })
})

it.each([
  [true, 101, MessageStatus.sending],
  [true, 109, MessageStatus.failed],
  [false, 101, MessageStatus.failed],
])('with a connection: %s, a message of second 100 looks at %i like %i', (isOnline, now, status) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline)
  expect(markOverdue(created, now * 1000).status).toBe(status)
  expect(markOverdue({ ...created, status: MessageStatus.sent }, now * 1000).status).toBe(MessageStatus.sent)
})

it('a quote of a picture that was just sent carries no path of this phone', () => {
  const imageList = [{ url: 'https://files/1.jpg' }]
  const picture = { ...created, elemType: ElemType.image, imageElem: { path: 'blob:own', imageList } }
  const echo = createEcho(created, { userId: '2' }, '', picture)
  expect(JSON.stringify(echo)).not.toContain('blob:')
  expect(quoteOf(echo)!.imageElem!.imageList).toEqual(imageList)
})
