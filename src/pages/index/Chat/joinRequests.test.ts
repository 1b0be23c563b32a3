import { expect, test } from 'vitest'
import type { TimKit } from '@/plugins/im/types'
import { acceptApplicants } from './joinRequests'

/** A service whose handles are places in its list of pending requests. */
function createService(pending: [groupId: string, fromUser: string][], refused = '') {
  const accepted: string[] = []
  const kit = {
    getGroupApplicationList: async () => ({
      code: 0,
      groupApplicationList: pending.map(([groupId, fromUser], index) => ({
        index,
        groupId,
        fromUser,
        handleStatus: 0,
      })),
    }),
    async acceptGroupApplication({ index }: { index: number }) {
      if (pending[index]![1] === refused) return { code: 10007, errMsg: '没有权限' }
      accepted.push(pending.splice(index, 1)[0]!.join(':'))
      return { code: 0 }
    },
  }
  return { kit: kit as unknown as TimKit, accepted }
}

const named = (...ids: string[]) => ids.map(fromUser => ({ groupId: 'beef', fromUser, index: 0 }))

test('only those who were named get in, into their own group, though the handles shift', async () => {
  const { kit, accepted } = createService([
    ['lamb', 'wu'],
    ['beef', 'wu'],
    ['beef', 'stranger'],
    ['beef', 'zheng'],
  ])
  expect(await acceptApplicants(kit, named('wu', 'invented', 'zheng'))).toEqual({ code: 0 })
  expect(accepted).toEqual(['beef:wu', 'beef:zheng'])
})

test('a refusal is the answer', async () => {
  const { kit } = createService([['beef', 'wu']], 'wu')
  expect(await acceptApplicants(kit, named('wu'))).toMatchObject({ errMsg: '没有权限' })
})
