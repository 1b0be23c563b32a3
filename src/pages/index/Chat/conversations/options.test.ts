import { expect, test } from 'vitest'
import type { TimConversation } from '@/plugins/im/types'
import { countUnread } from '../../sections'
import { optionsOf } from './options'

const conversation = (fields: object) => ({ unreadCount: 0, isPinned: false, ...fields }) as TimConversation

test.each([
  [{ userId: '20002' }, '置顶 删除'],
  [{ userId: '20002', isPinned: true, unreadCount: 2 }, '取消置顶 删除 标记为已读'],
  [{ userId: '10002', unreadCount: 1 }, '置顶 标记为已读'],
  [{ userId: '10001' }, '置顶'],
  [{ userId: '10004' }, '置顶 删除'],
  [{ groupId: '10003' }, '置顶 删除'],
])('%j offers %s', (fields, options) =>
  expect(
    optionsOf(conversation(fields), 10001)
      .map(({ text }) => text)
      .join(' '),
  ).toBe(options),
)

test('the side bar counts what may disturb', () => {
  const unread = [2, 5, 4].map((unreadCount, index) =>
    conversation({ unreadCount, recvOpt: index === 1 ? 2 : 0 }),
  )
  expect([countUnread(unread), countUnread([]), countUnread()]).toEqual([6, 0, 0])
})
