import { afterEach, expect, test, vi } from 'vitest'
import { timKit } from '@/plugins/im'
import { endSession } from '@/shell/sessionEnd'
import createUserInfo from './imUserInfo'

const service = vi.hoisted(() => ({ own: '20001', code: 0 }))
vi.mock('@/plugins/im', () => ({
  timKit: {
    getLoginUser: () => service.own,
    getUsersInfo: vi.fn(async ({ userIdList }: { userIdList: string[] }) => ({
      code: service.code,
      errMsg: '超时',
      members: userIdList.map(userId => ({ userId })),
    })),
  },
}))

const { getUserInfo, updateUserInfo } = createUserInfo()

afterEach(async () => {
  Object.assign(service, { own: '20001', code: 0 })
  vi.clearAllMocks()
  await endSession()
})

test('the own profile is asked for once, and goes with its user', async () => {
  expect((await getUserInfo())?.userId).toBe('20001')
  expect((await createUserInfo().getUserInfo())?.userId).toBe('20001')
  expect(timKit.getUsersInfo).toHaveBeenCalledOnce()
  await endSession()
  service.own = '20002'
  expect((await getUserInfo())?.userId).toBe('20002')
})

test('without an answer the last profile stands; without a user there is none', async () => {
  await getUserInfo()
  service.code = 9508
  await expect(updateUserInfo()).rejects.toBe('超时')
  expect((await getUserInfo())?.userId).toBe('20001')
  await endSession()
  service.own = ''
  await expect(updateUserInfo()).rejects.toBe('userId不存在')
  expect(await getUserInfo()).toBeUndefined()
})

test('an answer that outlives its user is not the next one’s', async () => {
  const reading = updateUserInfo()
  service.own = '20002'
  await reading
  expect((await getUserInfo())?.userId).toBe('20002')
})
