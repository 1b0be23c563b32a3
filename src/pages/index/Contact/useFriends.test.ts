import { beforeEach, expect, it } from 'vitest'
import { setTransport } from '@/api/endpoint'
import { heldGateway, onPage } from '../../../../testing/page'
import { endSession } from '@/shell/sessionEnd'
import { useFriends } from './useFriends'

beforeEach(endSession)

it('friends who were seen stand at once; after a refusal none are remembered, and that is no empty list', async () => {
  const { asked, request } = heldGateway()
  setTransport(request)
  const [[first, second, third]] = onPage(() => [useFriends(), useFriends(), useFriends()] as const)

  void first.load()
  await asked[0]!.accept({ friendVOS: [{ friendId: '20002' }], newFriendVOS: [] })
  void second.load()
  expect(second.state.value).toBe('seen')
  expect(second.friends.value).toMatchObject([{ friendId: '20002' }])

  await asked[1]!.refuse()
  expect([second.state.value, second.friends.value]).toEqual(['failed', []])
  void third.load()
  expect(third.state.value).toBe('loading')
})
