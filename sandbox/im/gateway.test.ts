// @vitest-environment node
import { expect, test } from 'vitest'
import { createSandbox } from '../sandbox.ts'
import { friends } from './friends.ts'
import { createGroup } from './groups.ts'

function open() {
  const { gateway, state } = createSandbox()
  const call = async (userId: string, path: string, body?: object) => {
    if (!state.uac.sessions.some(({ access_token }) => access_token === userId))
      state.uac.sessions.push({ userId, access_token: userId, refresh_token: '' })
    const headers = { Authorization: `Bearer ${userId}`, 'Content-Type': 'application/json' }
    const request = body ? { method: 'POST', headers, body: JSON.stringify(body) } : { headers }
    return (await gateway.request(path, request)).json()
  }
  return { call, im: state.im }
}

const names = (rows: { nickName: string }[]) => rows.map(({ nickName }) => nickName)

test('a request through the gateway waits in the contacts, and makes friends on both sides', async () => {
  const { call, im } = open()
  const friendId = '20009'
  const source = { sourceType: 2, sourceValue: '求购 牛霖' }
  const asked = await call('20011', '/uac/addFriend', {
    friendId,
    addSource: 'AddSource_Type_Android',
    ...source,
  })
  expect(asked.result.resultItem).toEqual([{ resultCode: 30539 }])
  const before = (await call(friendId, '/uac/getMyNewFriend?keyword=')).result
  expect(before.newFriendVOS).toMatchObject([
    {
      friendId: '20011',
      nickName: '吴倩',
      status: 1,
      source: 2,
      sourceValue: '求购 牛霖',
      faceUrl: expect.stringMatching(/^http/),
    },
  ])
  friends.acceptFriendApplication(im, im.accounts.get(friendId)!, { userId: '20011', type: 1 })
  const after = (await call(friendId, '/uac/getMyNewFriend?keyword=吴')).result
  expect([names(after.friendVOS), after.newFriendVOS[0].status]).toEqual([['吴倩'], 2])
  expect(names((await call('20011', '/uac/queryUserFriend?keywords=哈斯')).result)).toEqual(['哈斯巴根'])
  expect((await call('20011', '/uac/queryNotFriendUser?keywords=哈斯')).result).toEqual([])
})

test('only a member brings others into a group', async () => {
  const { call, im } = open()
  const group = createGroup(im, '20001', { groupId: 'G', groupName: '群聊' }, [
    { userId: '20002', role: 200 },
  ])
  const body = { groupId: 'G', memberList: [{ member_Account: '20012' }], silence: 0 }
  expect((await call('20011', '/uac/user/addGroupMember', body)).code).not.toBe(200)
  expect(group.members.has('20012')).toBe(false)
  expect((await call('20002', '/uac/user/addGroupMember', body)).code).toBe(200)
  expect(group.members.has('20012')).toBe(true)
})
