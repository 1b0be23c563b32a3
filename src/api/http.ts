import getConfig, { clientCredential } from '@/config'
import { Handled } from '@/shell/expected'
import { hideLoading, showToast } from '@/shell/feedback'
import { onSessionEnd } from '@/shell/sessionEnd'
import { getItem } from '@/shell/storage'
import { setTransport, type RequestHeaders } from './endpoint'
import type { ApiEnvelope } from './envelope'
import { renewTokens, type TokenRecord } from './uac/user'

/** A request that got no answer, or an HTTP error. The user has read why. */
export class RequestFailure extends Handled {
  constructor(
    /** 0 when no connection could be made. */
    readonly status: number,
    message: string,
    readonly answer?: Partial<ApiEnvelope>,
  ) {
    super(message)
  }
}

export interface RequestOptions {
  method?: 'GET' | 'POST'
  params?: object
  headers?: RequestHeaders
}

const TIMEOUT_MS = 600_000
const { API_ROOT } = getConfig()

/** What the client does with a session; start-up hands it in. */
interface SessionKeeper {
  keepTokens: (tokens: TokenRecord) => unknown
  loadUser: () => Promise<unknown>
  openLogin: () => unknown
}
let session: SessionKeeper | undefined
export const keepSessionWith = (keeper: SessionKeeper) => void (session = keeper)

/** The address of a path or of another service; nothing when it has no absolute root. */
function addressOf(path: string, params: object = {}) {
  const address = path.startsWith('/') ? API_ROOT + path : path
  if (!/^https?:\/\/[\w[]/.test(address)) throw new RequestFailure(0, `no service at ${path}`)
  const url = new URL(address)
  for (const [name, value] of Object.entries(params))
    if (value !== undefined && value !== null) url.searchParams.append(name, String(value))
  return url
}

async function send(url: URL, { method = 'GET', headers = {} }: RequestOptions, body?: object) {
  const all = new Headers(
    Object.entries(headers).map(([name, value]): [string, string] => [name, String(value)]),
  )
  if (body) all.set('Content-Type', 'application/json')
  const timeout = new AbortController()
  const timer = setTimeout(() => timeout.abort(), TIMEOUT_MS)
  const response = await fetch(url, {
    method,
    headers: all,
    body: body && JSON.stringify(body),
    signal: timeout.signal,
  }).catch(() => {
    clearTimeout(timer)
    throw new RequestFailure(0, timeout.signal.aborted ? '请求超时' : '网络连接不可用')
  })
  const answer = (await response.json().catch(() => undefined)) as ApiEnvelope | undefined
  clearTimeout(timer)
  if (!response.ok) throw new RequestFailure(response.status, `请求失败（${response.status}）`, answer)
  if (!answer) throw new RequestFailure(response.status, '服务器返回的数据无法读取')
  return answer
}

let endedSessions = 0
onSessionEnd(() => void endedSessions++)

async function request<T>(path: string, options: RequestOptions, body?: object) {
  const url = addressOf(path, options.params)
  const token = getItem<string>('access_token')
  const headers = { ...options.headers }
  if (token && !headers.noAuth && url.origin === new URL(API_ROOT).origin)
    headers.Authorization = `Bearer ${token}`
  const ended = endedSessions
  try {
    const answer = (await send(url, { ...options, headers }, body).finally(() => {
      // What the gateway tells one user is not for the next one.
      if (token && ended !== endedSessions) throw new Handled(`${url.pathname} outlived its session`)
    })) as ApiEnvelope<T>
    hideLoading()
    if (answer.code !== 200) console.warn('refused', url.pathname, answer.code, answer.message)
    return answer
  } catch (error) {
    hideLoading()
    if (!(error instanceof RequestFailure)) throw error
    console.warn('failed', url.pathname, error.status, error.answer?.code ?? '', error.message)
    if (error.status === 401) {
      showToast('登录失效,请重新登录')
      // With another token in storage by now, this one has been replaced already.
      if (!refreshing && getItem('access_token') === token) refreshToken().catch(() => undefined)
    } else showToast(error.answer?.message || error.message)
    throw error
  }
}

/** The screen tests `code`, and shows `message` when the gateway refuses. */
export const httpGet = <T = unknown>(path: string, params?: object, headers?: RequestHeaders) =>
  request<T>(path, { params, headers })

export const httpPost = <T = unknown>(path: string, body?: object, options?: RequestOptions) =>
  request<T>(path, { ...options, method: 'POST' }, body)

/** Shows the gateway's refusal itself, except for the code that the caller handles. */
export async function ajax<T = unknown>(path: string, body: object, options: RequestOptions = {}) {
  const { method = 'POST' } = options
  const answer = await request<T>(path, { ...options, method }, method === 'GET' ? undefined : body)
  if (answer.code !== 200 && answer.code !== 9999100) showToast(answer.message, 1500, false)
  return answer
}

setTransport(({ method, path, place, root, isLoud, record, query, headers }) => {
  const address = root ? getConfig()[root] + path : path
  const [params, body] = place === 'query' ? [record, {}] : [query, record]
  if (isLoud) return ajax(address, body ?? {}, { method, params, headers })
  return method === 'GET' ? httpGet(address, params, headers) : httpPost(address, body, { params, headers })
})

let refreshing: Promise<boolean> | undefined

/** Trades the stored tokens for new ones. One refresh serves everybody who asks meanwhile. */
export const refreshToken = () =>
  (refreshing ??= refresh().finally(() => {
    refreshing = undefined
  }))

async function refresh() {
  const refreshToken = getItem<string>('refresh_token')
  const answer = (await send(
    addressOf(renewTokens.declaration.path, { refreshToken, accessToken: getItem('access_token') }),
    { headers: { noAuth: 1, Authorization: `Basic ${clientCredential}` } },
  )) as ApiEnvelope<{ result: TokenRecord }>
  // Somebody logged out or signed in meanwhile: this answer belongs to nobody any more.
  if (getItem('refresh_token') !== refreshToken) return false
  if (answer.code !== 200) {
    showToast('登录过期,请重新登录')
    session?.openLogin()
    return false
  }
  session?.keepTokens(answer.result.result)
  await session?.loadUser()
  return true
}
