import { beforeEach, expect, it, vi } from 'vitest'
import * as im from '@/plugins/im'
import { feedback } from '@/shell/feedback'
import * as choosers from './choosers'
import { forgetFriendList, forgetGroupMembers } from './listedPeople'
import { chooseFriendList, chooseGroupMemberList, type PickerQuestion } from './userPickers'

/** What the picker page is opened with. */
let opened: { url: string; offered: string[] } | undefined

beforeEach(() => {
  opened = undefined
  forgetFriendList()
  forgetGroupMembers()
  vi.spyOn(choosers, 'askPage').mockImplementation(async (url, question) => {
    const { list } = question as PickerQuestion
    opened = { url, offered: list.map(person => (person as { userId: string }).userId) }
  })
})

const friends = (...ids: string[]) =>
  vi.spyOn(im.timKit, 'getFriendList').mockResolvedValue({
    code: 0,
    friendList: ids.map(userId => ({ userId, friendRemark: '', userFullInfo: {} as im.TimUserProfile })),
  })

it('friends are offered without the accounts of the system', async () => {
  friends('10001', '10003', '20002', '10004')
  await chooseFriendList({ pageName: '选择转发人', selectType: 'radio' })
  expect(opened).toEqual({
    url: '/pages/common/selectUser?pageName=选择转发人&selectType=radio&showType=contact',
    offered: ['20002', '10004'],
  })
})

it('without any friend nothing opens, and the user reads why', async () => {
  friends()
  await expect(chooseFriendList()).rejects.toEqual([])
  expect(feedback.notice?.title).toBe('暂无好友')
  expect(opened).toBeUndefined()
})

it.each([
  ['manage', ['admin']],
  ['deleteManage', ['member']],
  [undefined, ['owner', 'admin', 'member']],
])('the role %s offers %j', async (role, offered) => {
  const members = Object.entries(im.GroupRole).map(([userId, level]) => ({ userId, role: level }))
  vi.spyOn(im.timKit, 'getGroupMemberList').mockResolvedValue({
    code: 0,
    members: members.toReversed() as im.TimGroupMember[],
  })
  await chooseGroupMemberList({ groupId: '7A', role })
  expect(opened).toMatchObject({ offered })
})

it('a group that the service refuses opens nothing', async () => {
  vi.spyOn(im.timKit, 'getGroupMemberList').mockResolvedValue({ code: 10010, members: [] })
  await expect(chooseGroupMemberList({ groupId: '7A' })).rejects.toEqual([])
  expect(opened).toBeUndefined()
})

it('two quick taps open one picker', async () => {
  friends('20002')
  await Promise.allSettled([chooseFriendList(), chooseFriendList()])
  expect(choosers.askPage).toHaveBeenCalledOnce()
})
