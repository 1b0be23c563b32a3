import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { TrtCall, TrtCallEvent } from '@/plugins/calling'
import type { CallType } from '@/plugins/calling/types'
import { emit, on, type AppEvents } from '@/shell/events'
import { showModal } from '@/shell/feedback'
import { readRoute } from '@/shell/routes'
import { useUserInfo } from '@/store/modules/userInfo'
import { startCallRouter } from './callRouter'

const OWN = '20001'
const opened = vi.hoisted(() => ({ urls: [] as string[], stack: [] as object[] }))

vi.mock('@/plugins/calling', () => ({}))
vi.mock('@/shell/navigation', () => ({
  windows: opened,
  openLogin: vi.fn(),
  async navigateTo(url: string) {
    opened.urls.push(url)
    const page = {}
    opened.stack.push(page)
    return page
  },
}))

let report: (event: TrtCallEvent) => void
const hangup = vi.fn()
const service = {
  addDelegate: (handler: typeof report) => (report = handler),
  hangup,
  requestOverlay: vi.fn(),
  screenOn: vi.fn(),
  screenOff: vi.fn(),
} as unknown as TrtCall

const heard: unknown[] = []
const names = [
  'playCallInAudio',
  'playCallAudio',
  'stopCallAudio',
  'onUserEnter',
  'onUserLeave',
  'cancelled',
] as const
for (const name of names)
  on(name, (payload: AppEvents[typeof name]) => void heard.push(payload ? [name, payload] : name))

const call = (calltype: CallType) => emit('call', { type: 1, user: '20002', calltype, chatType: 'C2C' })
const invite = (userIds: string[], groupId = '') =>
  report({ type: 'onInvited', calltype: 1, userId: '20003', userIds, groupId })
const pages = () => opened.urls.map(url => readRoute(url).query)

beforeEach(async () => {
  vi.useFakeTimers()
  useUserInfo().userId = OWN
  startCallRouter(service, Promise.resolve())
  startCallRouter(service, Promise.resolve())
  await vi.advanceTimersByTimeAsync(0)
})

afterEach(() => {
  vi.useRealTimers()
  for (const list of [heard, opened.urls, opened.stack]) list.length = 0
  hangup.mockClear()
})

test('an unanswered call hangs up after 30 seconds', async () => {
  call(1)
  call(1)
  await vi.advanceTimersByTimeAsync(29_999)
  expect(pages()).toEqual([
    expect.objectContaining({ type: '1', user: '["20002"]', calltype: '1', chatType: 'C2C' }),
  ])
  expect(heard).toEqual(['playCallAudio'])
  await vi.advanceTimersByTimeAsync(1)
  expect(hangup).toHaveBeenCalledOnce()
  expect(heard.slice(1)).toEqual(['stopCallAudio', ['cancelled', { calltype: 2, isMine: true }]])
})

test('a call that was hung up takes its 30 seconds with it', async () => {
  call(1)
  await vi.advanceTimersByTimeAsync(5000)
  opened.stack.pop()
  await vi.advanceTimersByTimeAsync(20_000)
  invite([OWN])
  await vi.advanceTimersByTimeAsync(60_000)
  expect(hangup).not.toHaveBeenCalled()
})

test('whoever joins stops the ring and the wait', async () => {
  call(2)
  await vi.advanceTimersByTimeAsync(29_000)
  report({ type: 'onUserEnter', userId: '20002' })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(hangup).not.toHaveBeenCalled()
  expect(heard).toEqual(['playCallAudio', 'stopCallAudio', ['onUserEnter', { user: '20002', calltype: 2 }]])
  report({ type: 'onUserLeave', userId: '20002' })
  expect(heard.slice(3)).toEqual([
    ['onUserLeave', { calltype: 2, userId: '20002' }],
    ['cancelled', { calltype: 2 }],
  ])
})

test.each([
  [[OWN], '', ['20003']],
  [['20004', OWN, '20005'], 'G1', ['20004', '20005', '20003']],
])('an invitation of %j opens one page with the others on it', async (userIds, group, others) => {
  invite(userIds, group)
  await vi.advanceTimersByTimeAsync(0)
  expect(pages()).toEqual([
    expect.objectContaining({ type: '0', user: JSON.stringify(others), group, listenType: 'onInvited' }),
  ])
  expect(heard).toEqual(['playCallInAudio'])
})

test('an invitation closes the dialog that would cover it', async () => {
  const answer = showModal('网络连接不可用')
  invite([OWN])
  expect(await answer).toEqual({ confirm: false, cancel: true })
})

test('a caller who gives up while the page loads closes it', async () => {
  invite([OWN])
  report({ type: 'onCancel', userId: '20003' })
  expect(heard).toEqual(['playCallInAudio'])
  await vi.advanceTimersByTimeAsync(0)
  expect(heard.slice(1)).toEqual([
    ['onUserLeave', { calltype: 1, userId: '20003' }],
    ['cancelled', { calltype: 1 }],
  ])
})

test('somebody who signs in while he is being called hears it once the first page stands', async () => {
  let stand = () => {}
  startCallRouter(service, new Promise<void>(resolve => (stand = resolve)))
  invite([OWN])
  await vi.advanceTimersByTimeAsync(1000)
  expect(pages()).toEqual([])
  stand()
  await vi.advanceTimersByTimeAsync(0)
  expect(pages()).toHaveLength(1)
})

test('an invitation that crosses a call of the own waits until its page stands', async () => {
  call(1)
  invite([OWN])
  expect(heard).toEqual(['playCallAudio'])
  await vi.advanceTimersByTimeAsync(0)
  expect(pages().map(({ type }) => type)).toEqual(['1', '0'])
})
