import { beforeEach, expect, test, vi } from 'vitest'
import { requestFriend } from '@/api/uac/friend'
import { timKit } from '@/plugins/im'
import { on } from '@/shell/events'
import { feedback } from '@/shell/feedback'
import { addFriend, createGroup, createGroupId } from './common'

vi.mock('@/api/uac/friend', () => ({ requestFriend: vi.fn() }))
vi.mock('@/plugins/im', async original => ({
  ...(await original<typeof import('@/plugins/im')>()),
  timKit: {
    getLoginUser: () => '20001',
    getGroupsInfo: vi.fn(async () => ({ code: 0, groupInfoList: [{ code: 10015 }] })),
    createGroupWithMemberList: vi.fn(async () => ({ code: 0 })),
    createTextMessage: () => ({ createMessageId: 'm1' }),
    sendMessage: vi.fn(async () => ({ code: 0 })),
  },
}))

const toast = () => feedback.notice?.title

beforeEach(() => vi.clearAllMocks())

test('a group needs two friends; its creator comes last, and lands in its chat', async () => {
  await createGroup([{ userId: '20002' }])
  expect(toast()).toBe('群组成员不少于三人')
  expect(timKit.getGroupsInfo).not.toHaveBeenCalled()

  const chats: unknown[] = []
  on('goChat', target => void chats.push(target))
  await createGroup([{ userId: '20002' }, { userId: '20003' }])
  const [{ groupId, memberList }] = vi.mocked(timKit.createGroupWithMemberList).mock.calls[0]!
  expect(memberList).toEqual([
    { userId: '20002', role: 400 },
    { userId: '20003', role: 400 },
    { userId: '20001', role: 200 },
  ])
  expect(chats).toMatchObject([{ id: groupId, type: 2 }])
})

test('an id that is taken makes no group', async () => {
  vi.mocked(timKit.getGroupsInfo).mockResolvedValueOnce({ code: 0, groupInfoList: [{ code: 0 }] })
  await createGroup([{ userId: '20002' }, { userId: '20003' }])
  expect(timKit.createGroupWithMemberList).not.toHaveBeenCalled()
})

test('a refused group is told', async () => {
  vi.mocked(timKit.createGroupWithMemberList).mockResolvedValueOnce({
    code: 10037,
    errMsg: '群组数量已达上限',
  })
  await createGroup([{ userId: '20002' }, { userId: '20003' }])
  expect(toast()).toBe('群组数量已达上限')
  expect(timKit.sendMessage).not.toHaveBeenCalled()
})

test('group ids are a digit from 1 to 9 and eight capital letters', () => {
  for (let i = 0; i < 200; i++) expect(createGroupId()).toMatch(/^[1-9][A-Z]{8}$/)
})

test.each([
  [30539, '等待对方验证'],
  [99, '添加好友异常'],
])('the outcome %i of a friend request is told in words', async (resultCode, words) => {
  vi.mocked(requestFriend).mockResolvedValue({
    code: 200,
    message: '',
    result: { resultItem: [{ resultCode }] },
  })
  const done = vi.fn()
  await addFriend('20005', undefined, done)
  expect(toast()).toBe(words)
  expect(done).toHaveBeenCalledOnce()
})

test.each([
  [{ code: 500, message: '系统繁忙', result: null }, '系统繁忙'],
  [{ code: 200, message: '', result: { resultItem: [{ resultCode: null }] } }, '添加好友异常'],
])('a friend request answered with %j does not count as done', async (answer, words) => {
  vi.mocked(requestFriend).mockResolvedValue(answer)
  const done = vi.fn()
  await expect(addFriend('20005', undefined, done)).rejects.toThrow()
  expect(done).not.toHaveBeenCalled()
  expect(toast()).toBe(words)
})
