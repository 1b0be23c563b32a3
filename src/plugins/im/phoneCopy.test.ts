import { expect, test } from 'vitest'
import { openPhoneCopy } from './phoneCopy'
import type { TimelineEvent } from './protocol'
import { ElemType, MessageStatus } from './types'
import type { Change } from './vault'

const news = (index: number): TimelineEvent => [
  'message',
  {
    type: 'onRecvNewMessage',
    msg: {
      msgId: `m${index}`,
      elemType: ElemType.text,
      textElem: { msg: '牛腱还有吗' },
      status: MessageStatus.sent,
      time: index,
      sender: '2',
      userId: index % 2 ? '2' : '3',
      userName: '',
      friendRemark: '',
      userAvatar: '',
      isSelf: false,
    },
  },
]

const emptyVault = { get: async () => undefined, all: async () => [], write: async () => true }

const hear = (copy: Awaited<ReturnType<typeof openPhoneCopy>>, events: TimelineEvent[]) =>
  copy.apply({ seq: 200, events, conversations: [], removed: [], isCaughtUp: true }, ['meta', 'progress'])

test('a phone that wakes up to many messages writes each chat once', async () => {
  const written: Change[] = []
  const write = async (changes: Change[]) => written.push(...changes) > 0
  const copy = await openPhoneCopy({ ...emptyVault, write })
  const events = Array.from({ length: 200 }, (_, index) => news(index))
  await hear(copy, events)
  expect(written.map(([table, key]) => [table, key])).toEqual([
    ['histories', 'c2c_3'],
    ['histories', 'c2c_2'],
    ['meta', 'progress'],
  ])
  expect((await copy.readPage('c2c_2', 60))?.[0]?.msgId).toBe('m199')
})

test('what comes while a page is on its way stays in its chat', async () => {
  const copy = await openPhoneCopy(emptyVault)
  await hear(copy, [news(1)])
  const page = await copy.readRest('c2c_2')
  await hear(copy, [news(3)])
  await copy.keepPage({ conversationId: 'c2c_2', count: 1 }, page, page)
  expect((await copy.readRest('c2c_2')).map(({ msgId }) => msgId)).toEqual(['m3', 'm1'])
})

test('what is deleted or taken back while a page is on its way does not come back with it', async () => {
  const copy = await openPhoneCopy(emptyVault)
  await hear(copy, [news(1), news(3), news(5)])
  const page = await copy.readRest('c2c_2')
  const conversationId = 'c2c_2'
  await hear(copy, [
    ['message', { type: 'onMessageDeleted', msgId: 'm1', conversationId }],
    ['message', { type: 'onRecvMessageRevoked', msgId: 'm3', conversationId }],
  ])
  await copy.keepPage({ conversationId, count: 60 }, page, page)
  const { sent, revoked } = MessageStatus
  expect((await copy.readRest('c2c_2')).map(({ status }) => status)).toEqual([sent, revoked])
})
