import { beforeEach, describe, expect, test, vi } from 'vitest'
import { feedback, showLoading, showToast } from '@/shell/feedback'
import { endSession } from '@/shell/sessionEnd'
import { clearStorage, setItem } from '@/shell/storage'
import { get } from './endpoint'
import { taxes } from './erp/rates'
import { copy, list, load, save } from './erp/salesOrder'
import { ajax, httpGet, httpPost, keepSessionWith, refreshToken, RequestFailure } from './http'

const ok = { code: 200, message: '', result: 1 }
const refreshed = (name: string) => ({
  ...ok,
  result: { result: { access_token: name, refresh_token: `${name}-r`, userId: '1', userSig: 's' } },
})

type Answer = (authorization: string | null) => [status: number, body: unknown]

/** The other side: what it answers by path, and what it was asked. */
function serve(answers: Record<string, Answer>) {
  const asked: { path: string; headers: Headers; body?: string }[] = []
  vi.stubGlobal('fetch', async (url: URL, { headers, body }: { headers: Headers; body?: string }) => {
    asked.push({ path: url.pathname, headers, body })
    const answer = answers[url.pathname]
    if (!answer) throw new TypeError('Failed to fetch')
    const [status, result] = answer(headers.get('Authorization'))
    return new Response(JSON.stringify(result), { status })
  })
  return asked
}

const RENEWAL = '/uac/auth/user/refreshToken'
/** Takes the token `new` only. */
const onlyNew: Answer = authorization => (authorization === 'Bearer new' ? [200, ok] : [401, {}])

const keeper = {
  ownsLogin: vi.fn(() => true),
  keepTokens: vi.fn((tokens: { access_token: string; refresh_token: string }) => {
    setItem('access_token', tokens.access_token)
    setItem('refresh_token', tokens.refresh_token)
  }),
  loadUser: vi.fn(async () => undefined as unknown),
  expire: vi.fn(endSession),
}

beforeEach(() => {
  clearStorage()
  showToast('')
  vi.clearAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  keepSessionWith(keeper)
  setItem('access_token', 'old')
  setItem('refresh_token', 'old-r')
})

test('no answer stays on the disk', async () => {
  const ask = vi.fn(async () => new Response(JSON.stringify(ok)))
  vi.stubGlobal('fetch', ask)
  await httpGet('/erp/figures')
  expect(ask).toHaveBeenCalledWith(expect.anything(), expect.objectContaining({ cache: 'no-store' }))
})

test('what only reads gives up after half a minute, and what changes something is waited for', async () => {
  vi.useFakeTimers()
  const hang = (_: URL, { signal }: { signal: AbortSignal }) =>
    new Promise((_, reject) => signal.addEventListener('abort', reject))
  vi.stubGlobal('fetch', hang)
  const given: string[] = []
  const calls = { load: load('1'), list: list({} as never), copy: copy('1'), save: save({} as never) }
  for (const [name, call] of Object.entries(calls)) call.catch(() => given.push(name))
  await vi.advanceTimersByTimeAsync(30_000)
  vi.useRealTimers()
  expect(given).toEqual(['load', 'list'])
})

describe('the bearer token', () => {
  test('goes to the gateway, and nowhere else', async () => {
    const asked = serve({ '/uac/a': () => [200, ok], '/rest/queryNewVersion': () => [200, ok] })
    await httpGet('/uac/a')
    await httpPost('https://updates.example/rest/queryNewVersion', {})
    await ajax('/uac/a', {}, { headers: { noAuth: 1, Authorization: 'Basic x' } })
    expect(asked.map(({ headers }) => headers.get('Authorization'))).toEqual(['Bearer old', null, 'Basic x'])
  })

  test('a service on the gateway’s own host gets none, and its 401 says nothing of the login', async () => {
    const asked = serve({ [taxes.declaration.path]: () => [401, {}] })
    showLoading('加载中')
    await expect(taxes({ hscode: '0202300090', country: '巴西' })).rejects.toMatchObject({ status: 401 })
    expect(asked.map(({ headers }) => headers.get('Authorization'))).toEqual([null])
    expect(feedback.notice?.title).toBeUndefined()
  })

  test('a service without an absolute root gets no request', async () => {
    const asked = serve({})
    await expect(httpPost('null/rest/queryNewVersion', {})).rejects.toBeInstanceOf(RequestFailure)
    expect(asked).toEqual([])
  })
})

test.each([
  ['a refusal', 200, { code: 500, message: '库存不足' }, undefined],
  ['an error with a message', 500, { code: 500, message: '服务繁忙' }, '服务繁忙'],
])('%s hides the overlay and says what there is to say', async (_, status, body, said) => {
  serve({ '/erp/a': () => [status, body] })
  showLoading('加载中')
  await httpGet('/erp/a').catch(() => undefined)
  expect(feedback.notice?.title).toBe(said)
})

test('without a connection the user reads that, and the caller gets no envelope', async () => {
  serve({})
  await expect(httpGet('/erp/a')).rejects.toMatchObject({ status: 0 })
  expect(feedback.notice?.title).toBe('网络连接不可用')
})

test('the log names a path without its values', async () => {
  serve({ '/uac/check/13800000001': () => [200, { code: 500, message: '13800000001 已注册' }] })
  const check = get<[mobile: string], null>('/uac/check/:mobile')
  await check('13800000001')
  await check('13800000002').catch(() => undefined)
  const logged = vi.mocked(console.warn).mock.calls.map(line => line.join(' '))
  expect(logged.filter(line => line.includes('/uac/check/:mobile'))).toHaveLength(2)
  expect(logged.join()).not.toContain('1380000')
})

describe('an expired login', () => {
  test('is renewed on the way: one renewal for all, then each request goes out again, a write too', async () => {
    const asked = serve({ '/uac/a': onlyNew, '/erp/save': onlyNew, [RENEWAL]: () => [200, refreshed('new')] })
    const answers = await Promise.all([
      httpGet('/uac/a'),
      httpGet('/uac/a'),
      httpPost('/erp/save', { id: 7 }),
    ])
    expect(answers).toEqual([ok, ok, ok])
    expect(asked.filter(({ path }) => path === RENEWAL)).toHaveLength(1)
    expect(asked.filter(({ path }) => path === '/erp/save').map(({ body }) => body)).toEqual([
      '{"id":7}',
      '{"id":7}',
    ])
    expect(keeper.loadUser).toHaveBeenCalledOnce()
    expect(feedback.notice?.title).toBeUndefined()
  })

  test.each<[string, Answer | undefined, status: number | undefined, said: string]>([
    ['refused', () => [200, { code: 500, message: '' }], undefined, '登录过期,请重新登录'],
    ['refused by a status', () => [401, {}], undefined, '登录过期,请重新登录'],
    ['not answered', undefined, 0, '网络连接不可用'],
  ])('whose renewal is %s fails the request', async (_, renewal, status, said) => {
    serve({ '/uac/a': onlyNew, ...(renewal && { [RENEWAL]: renewal }) })
    showLoading('加载中')
    const error = await httpGet('/uac/a').catch(error => error)
    expect(error.status).toBe(status)
    expect(feedback.notice?.title).toBe(said)
    expect(keeper.expire).toHaveBeenCalledTimes(Number(status === undefined))
  })

  test('whose renewal stumbles is renewed all the same, and keeps its user when the answer names none', async () => {
    vi.useFakeTimers()
    setItem('userId', '1')
    const { userId: _, ...tokens } = refreshed('new').result.result
    const answers = [
      [500, {}],
      [200, null],
      [200, { ...ok, result: { result: tokens } }],
    ] as const
    let tries = 0
    serve({ '/uac/a': onlyNew, [RENEWAL]: () => [...answers[tries++]!] })
    const answer = httpGet('/uac/a')
    await vi.advanceTimersByTimeAsync(10_000)
    vi.useRealTimers()
    expect(await answer).toEqual(ok)
    expect(keeper.keepTokens).toHaveBeenCalledWith(expect.objectContaining({ userId: '1', userSig: 's' }))
  })

  test('whose renewal names the user by a number keeps him under the same id', async () => {
    const { result } = refreshed('new').result
    serve({
      '/uac/a': onlyNew,
      [RENEWAL]: () => [200, { ...ok, result: { result: { ...result, userId: 1 } } }],
    })
    await httpGet('/uac/a')
    expect(keeper.keepTokens).toHaveBeenCalledWith(expect.objectContaining({ userId: '1' }))
  })

  test('a call that refuses each renewed token starts no endless renewal', async () => {
    let renewals = 0
    serve({ '/uac/a': () => [401, {}], [RENEWAL]: () => [200, refreshed(`renewed ${++renewals}`)] })
    for (let load = 0; load < 9; load++)
      keeper.loadUser.mockImplementationOnce(() => httpGet('/uac/a').catch(() => undefined))
    await Promise.allSettled([httpGet('/uac/a'), httpGet('/uac/a')])
    await httpGet('/uac/a').catch(() => undefined)
    keeper.loadUser.mockReset()
    expect(renewals).toBe(2)
    expect(feedback.notice?.title).toBe('登录失效,请重新登录')
  })

  test('another tab may have renewed it, and its tokens serve this one, too', async () => {
    const renewElsewhere = () => keeper.keepTokens(refreshed('new').result.result)
    const asked = serve({
      '/uac/a': authorization => (renewElsewhere(), onlyNew(authorization)),
      [RENEWAL]: () => (renewElsewhere(), [200, { code: 500, message: '已使用' }]),
    })
    expect(await httpGet('/uac/a')).toEqual(ok)
    expect(asked).toHaveLength(2)
    setItem('refresh_token', 'old-r')
    expect(await refreshToken()).toBe(true)
    expect(keeper.expire).not.toHaveBeenCalled()
  })

  test('without the browser’s locks a refusal waits for what another tab is getting', async () => {
    vi.useFakeTimers()
    vi.stubGlobal('navigator', {})
    serve({ [RENEWAL]: () => [200, { code: 500, message: '已使用' }] })
    const renewing = refreshToken()
    await vi.advanceTimersByTimeAsync(1000)
    keeper.keepTokens(refreshed('new').result.result)
    await vi.advanceTimersByTimeAsync(2000)
    vi.useRealTimers()
    expect(await renewing).toBe(true)
    expect(keeper.expire).not.toHaveBeenCalled()
  })

  test('the login of another browser tab is neither sent nor renewed', async () => {
    const asked = serve({ '/uac/a': () => [401, {}] })
    keeper.ownsLogin.mockReturnValue(false)
    await httpGet('/uac/a').catch(() => undefined)
    keeper.ownsLogin.mockReturnValue(true)
    expect(asked.map(({ headers }) => headers.get('Authorization'))).toEqual([null])
  })

  test('an answer that comes after a logout belongs to nobody', async () => {
    serve({ [RENEWAL]: () => (clearStorage(), [200, refreshed('new')]) })
    expect(await refreshToken()).toBe(false)
    expect(keeper.keepTokens).not.toHaveBeenCalled()
    expect(keeper.expire).not.toHaveBeenCalled()
  })

  test('what was asked before a logout tells the next user nothing, and is not asked again for him', async () => {
    const asked = serve({
      '/uac/a': () => (void endSession(), [200, ok]),
      '/uac/b': () => (void endSession(), setItem('access_token', 'new'), [401, {}]),
    })
    await expect(httpGet('/uac/a')).rejects.toThrow('outlived')
    Object.assign(feedback, { notice: undefined })
    await expect(httpGet('/uac/b')).rejects.toThrow('outlived')
    expect(feedback.notice).toBeUndefined()
    expect(asked).toHaveLength(2)
  })
})
