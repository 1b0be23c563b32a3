import { beforeEach, describe, expect, test, vi } from 'vitest'
import { feedback, showLoading } from '@/shell/feedback'
import { endSession } from '@/shell/sessionEnd'
import { clearStorage } from '@/shell/storage'
import { getItem, setItem } from '@/utils/storage'
import { get } from './endpoint'
import { taxes } from './erp/rates'
import { ajax, httpGet, httpPost, keepSessionWith, refreshToken, RequestFailure } from './http'

const ok = { code: 200, message: '', result: 1 }
const refreshed = (name: string) => ({
  ...ok,
  result: { result: { access_token: name, refresh_token: `${name}-r`, userId: '1', userSig: 's' } },
})

/** The other side: what it answers by path, and what it was asked. */
function serve(answers: Record<string, () => [status: number, body: unknown]>) {
  const asked: { path: string; headers: Headers }[] = []
  vi.stubGlobal('fetch', async (url: URL, { headers }: { headers: Headers }) => {
    asked.push({ path: url.pathname, headers })
    const answer = answers[url.pathname]
    if (!answer) throw new TypeError('Failed to fetch')
    const [status, body] = answer()
    return new Response(JSON.stringify(body), { status })
  })
  return asked
}

const keeper = {
  ownsLogin: vi.fn(() => true),
  keepTokens: vi.fn((tokens: { access_token: string; refresh_token: string }) => {
    setItem('access_token', tokens.access_token)
    setItem('refresh_token', tokens.refresh_token)
  }),
  loadUser: vi.fn(async () => undefined as unknown),
  logOut: vi.fn(),
}

beforeEach(() => {
  clearStorage()
  vi.clearAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  keepSessionWith(keeper)
  setItem('access_token', 'old')
  setItem('refresh_token', 'old-r')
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
  ['an expired login', 401, {}, '登录失效,请重新登录'],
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
  test('a call that refuses the refreshed token too starts no second refresh', async () => {
    const asked = serve({
      '/uac/profile': () => [401, {}],
      '/uac/auth/user/refreshToken': () => [200, refreshed('renewed')],
    })
    await refreshToken()
    await httpGet('/uac/profile').catch(() => undefined)
    expect(asked.map(({ path }) => path)).toEqual(['/uac/auth/user/refreshToken', '/uac/profile'])
  })

  test('the login of another browser tab is neither sent nor refreshed', async () => {
    const asked = serve({ '/uac/a': () => [401, {}] })
    keeper.ownsLogin.mockReturnValueOnce(false)
    await httpGet('/uac/a').catch(() => undefined)
    expect(asked.map(({ headers }) => headers.get('Authorization'))).toEqual([null])
  })

  test('one refresh serves every request that met it, and a 401 of the load that follows starts none', async () => {
    let refreshes = 0
    serve({
      '/uac/a': () => [401, {}],
      '/uac/auth/user/refreshToken': () => [200, (refreshes++, refreshed('new'))],
    })
    keeper.loadUser.mockImplementation(() => httpPost('/uac/a').catch(() => undefined))
    await Promise.allSettled([httpGet('/uac/a'), httpGet('/uac/a'), httpGet('/uac/a')])
    await refreshToken()
    expect(refreshes).toBe(1)
    expect(getItem('access_token')).toBe('new')
  })

  test('an answer that comes after a logout belongs to nobody', async () => {
    serve({ '/uac/auth/user/refreshToken': () => (clearStorage(), [200, refreshed('new')]) })
    expect(await refreshToken()).toBe(false)
    expect(keeper.keepTokens).not.toHaveBeenCalled()
    expect(keeper.logOut).not.toHaveBeenCalled()
  })

  test('what was asked before a logout tells the next user nothing', async () => {
    serve({ '/uac/a': () => (void endSession(), [200, ok]), '/uac/b': () => (void endSession(), [401, {}]) })
    await expect(httpGet('/uac/a')).rejects.toThrow('outlived')
    Object.assign(feedback, { notice: undefined })
    await expect(httpGet('/uac/b')).rejects.toThrow('outlived')
    expect(feedback.notice).toBeUndefined()
  })

  test('a refused refresh logs out', async () => {
    serve({ '/uac/auth/user/refreshToken': () => [200, { code: 500, message: '' }] })
    expect(await refreshToken()).toBe(false)
    expect(feedback.notice?.title).toBe('登录过期,请重新登录')
    expect(keeper.logOut).toHaveBeenCalledOnce()
  })
})
