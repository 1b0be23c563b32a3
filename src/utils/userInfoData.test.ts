import { expect, it, vi } from 'vitest'
import { useUserInfo } from '@/store/modules/userInfo'
import { startSandbox } from '../../sandbox/testing'
import { setUserInfoCache } from './userInfoData'

/** The first answer is another one; then time passes. */
async function loadAfter(first: () => Promise<Response>) {
  vi.useFakeTimers()
  startSandbox('20005')
  useUserInfo().$patch({ userId: '20005', goodsCategoryArray: [] })
  const ask = vi.fn(globalThis.fetch).mockImplementationOnce(first)
  vi.stubGlobal('fetch', ask)
  await setUserInfoCache()
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  return { times: ask.mock.calls.length, categories: useUserInfo().goodsCategoryArray }
}

it('the followed categories come although the first answer was lost', async () => {
  const lost = () => Promise.reject(new TypeError('Failed to fetch'))
  expect(await loadAfter(lost)).toEqual({ times: 2, categories: ['1', '2'] })
})

it('a refusal is told once', async () => {
  expect(await loadAfter(async () => new Response('{}', { status: 403 }))).toEqual({
    times: 1,
    categories: [],
  })
})
