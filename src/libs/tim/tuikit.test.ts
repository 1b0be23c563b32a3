import { beforeEach, expect, test, vi } from 'vitest'
import { refreshToken } from '@/api/http'
import { timKit, type TimSdkEvent } from '@/plugins/im'
import { feedback } from '@/shell/feedback'
import { openLogin } from '@/shell/navigation'
import { useUserInfo } from '@/store/modules/userInfo'
import { TUIKitLogin } from './tuikit'

const service = vi.hoisted(() => ({ steps: [] as string[], code: 0, tell: (_event: { type: string }) => {} }))
const step = vi.hoisted(() => (name: string, code?: () => number) => async () => {
  await Promise.resolve()
  service.steps.push(name)
  return { code: code?.() ?? 0 }
})

vi.mock('@/api/http', () => ({ refreshToken: vi.fn(async () => true), RequestFailure: Error }))
vi.mock('@/plugins/calling', () => ({ TrtCall: undefined }))
vi.mock('@/shell/navigation', () => ({ openLogin: vi.fn(), isOnTop: () => false }))
vi.mock('@/plugins/im', () => ({
  LoginStatus: { loggedOut: 3 },
  TimCode: { badSignature: 6206, noConnection: 9508 },
  timKit: {
    unInitSDK: step('stop'),
    initSDK: vi.fn(async (_settings: object, onEvent: typeof service.tell) => {
      service.tell = onEvent
      return step('start')()
    }),
    login: step('login', () => service.code),
    logout: step('logout'),
    getLoginStatus: () => ({ loginStatus: 1 }),
    listUnsent: async () => [],
    setOfflinePushConfig: step('push'),
  },
}))

const login = () => new Promise<void>(done => TUIKitLogin('20001', 'sig', done))

beforeEach(() => {
  service.steps.length = 0
  service.code = 0
  vi.mocked(openLogin).mockClear()
})

test('a login waits for the start of the service, which happens once', async () => {
  await login()
  expect(service.steps.slice(0, 3)).toEqual(['stop', 'start', 'login'])
  await login()
  expect(timKit.initSDK).toHaveBeenCalledOnce()
})

test.each([
  ['refused', 70402, '即时通讯登录超时,请重新登录'],
  ['without an answer', 9508, '即时通讯登录超时,正在重新连接'],
])('a login %s is told, and the app goes on', async (_, code, text) => {
  service.code = code
  await login()
  expect(feedback.notice?.title).toBe(text)
})

test('a sign-in on another phone ends the session here', async () => {
  await login()
  useUserInfo().access_token = 'token'
  service.tell({ type: 'onKickedOffline' } satisfies TimSdkEvent)
  await vi.waitFor(() => expect(openLogin).toHaveBeenCalledOnce())
  expect(useUserInfo().access_token).toBe('')
})

test('an expired signature is renewed with the tokens, also after no answer; a second refusal ends the session', async () => {
  await login()
  vi.useFakeTimers()
  vi.mocked(refreshToken).mockRejectedValueOnce(new Error('offline'))
  service.steps.length = 0
  service.tell({ type: 'onUserSigExpired' })
  await vi.advanceTimersByTimeAsync(20_000)
  vi.useRealTimers()
  expect(service.steps).toContain('login')
  expect(openLogin).not.toHaveBeenCalled()

  service.tell({ type: 'onUserSigExpired' })
  await vi.waitFor(() => expect(openLogin).toHaveBeenCalledOnce())
  expect(refreshToken).toHaveBeenCalledTimes(2)
})
