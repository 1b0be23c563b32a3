import getConfig, { clientCredential } from '@/config'
import { Handled } from '@/shell/expected'
import { hideLoading, showToast } from '@/shell/feedback'
import { onSessionEnd } from '@/shell/sessionEnd'
import { getItem } from '@/shell/storage'
import { setTransport, type EndpointOptions, type RequestHeaders } from './endpoint'
import { FOR_CALLER, isAccepted, type ApiEnvelope } from './envelope'
import { renewTokens, type TokenRecord } from './uac/user'

/** A request that got no answer, or an HTTP error. A toast has said why, unless the call is quiet. */
export class RequestFailure extends Handled {
  constructor(
    /** 0 when no connection could be made. */
    readonly status: number,
    message: string,
    readonly answer?: Partial<ApiEnvelope>,
  ) {
    super(message)
  }

  /** Nobody refused: the connection failed, or a proxy could not reach the gateway. */
  get isUnanswered() {
    return [0, 502, 503, 504].includes(this.status)
  }
}

export interface RequestOptions extends Pick<EndpointOptions, 'isQuiet' | 'timeoutMs'> {
  /** The path without its values, for the log: a value may be a phone number. */
  pattern?: string
  method?: 'GET' | 'POST'
  params?: object
  headers?: RequestHeaders
}

const TIMEOUT_MS = 600_000
/** A token that is refused so soon after its refresh is not refreshed again. */
const REFRESH_PAUSE_MS = 60_000
const { API_ROOT } = getConfig()

/** What the client does with a session; start-up hands it in. */
interface SessionKeeper {
  /** False while the stored login is that of another browser tab. */
  ownsLogin: () => boolean
  keepTokens: (tokens: TokenRecord) => unknown
  loadUser: () => Promise<unknown>
  logOut: () => unknown
}
let session: SessionKeeper | undefined
export const keepSessionWith = (keeper: SessionKeeper) => void (session = keeper)

const readToken = () => (session?.ownsLogin() === false ? '' : getItem<string>('access_token'))

/** The address of a path or of another service; nothing when it has no absolute root. */
function addressOf(path: string, params: object = {}) {
  const address = path.startsWith('/') ? API_ROOT + path : path
  if (!/^https?:\/\/[\w[]/.test(address)) throw new RequestFailure(0, 'no address for this service')
  const url = new URL(address)
  for (const [name, value] of Object.entries(params))
    if (value !== undefined && value !== null) url.searchParams.append(name, String(value))
  return url
}

async function send(
  url: URL,
  { method = 'GET', headers = {}, timeoutMs = TIMEOUT_MS }: RequestOptions,
  body?: object,
) {
  const all = new Headers(
    Object.entries(headers).map(([name, value]): [string, string] => [name, String(value)]),
  )
  if (body) all.set('Content-Type', 'application/json')
  const timeout = new AbortController()
  const timer = setTimeout(() => timeout.abort(), timeoutMs)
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
  if (!answer && timeout.signal.aborted) throw new RequestFailure(0, '请求超时')
  if (!answer) throw new RequestFailure(response.status, '服务器返回的数据无法读取')
  // The token service names its reason `error`.
  return { ...answer, message: String(answer.message || (answer as { error?: string }).error || '') }
}

let endedSessions = 0
onSessionEnd(() => void endedSessions++)

async function request<T>(path: string, options: RequestOptions, body?: object) {
  const url = addressOf(path, options.params)
  const { pattern = url.pathname } = options
  // Another service comes with its root, and knows nothing of the login: also on the gateway's own host.
  const isGateway = path.startsWith('/')
  const token = isGateway ? readToken() : ''
  const headers = { ...options.headers }
  if (token && !headers.noAuth) headers.Authorization = `Bearer ${token}`
  const ended = endedSessions
  try {
    const answer = (await send(url, { ...options, headers }, body).finally(() => {
      // The session ended meanwhile: the next user must not get this answer.
      if (token && ended !== endedSessions) throw new Handled(`${pattern} outlived its session`)
    })) as ApiEnvelope<T>
    hideLoading()
    if (!isAccepted(answer)) console.warn('refused', pattern, answer.code)
    return answer
  } catch (error) {
    hideLoading()
    if (!(error instanceof RequestFailure)) throw error
    console.warn('failed', pattern, error.status, error.answer?.code ?? '', error.message)
    if (error.status === 401 && isGateway) {
      showToast('登录失效,请重新登录')
      if (needsRefresh(token)) refreshToken().catch(() => undefined)
    } else if (!options.isQuiet || (isGateway && !error.isUnanswered))
      showToast(error.answer?.message || error.message)
    throw error
  }
}

/** For an address that no declaration names. */
export const httpGet = <T = unknown>(path: string, params?: object, headers?: RequestHeaders) =>
  request<T>(path, { params, headers })

export const httpPost = <T = unknown>(path: string, body?: object, options?: RequestOptions) =>
  request<T>(path, { ...options, method: 'POST' }, body)

/** Shows the gateway's refusal itself, except for the code that the caller handles. */
export async function ajax<T = unknown>(path: string, body: object, options: RequestOptions = {}) {
  const { method = 'POST' } = options
  const answer = await request<T>(path, { ...options, method }, method === 'GET' ? undefined : body)
  if (!isAccepted(answer) && answer.code !== FOR_CALLER) showToast(answer.message, 1500, false)
  return answer
}

setTransport(({ path, place, root, record, query, ...rest }) => {
  const address = root ? getConfig()[root] + path : path
  const [params, body] = place === 'query' ? [record, {}] : [query, record]
  const options = { ...rest, params }
  return request(address, options, options.method === 'GET' ? undefined : body)
})

let refreshing: Promise<boolean> | undefined
let refreshed = { token: '', at: 0 }

/** After a 401. With another token in storage by now, the refused one has been replaced already. */
const needsRefresh = (token: string) =>
  token &&
  token === readToken() &&
  (token !== refreshed.token || Date.now() - refreshed.at > REFRESH_PAUSE_MS)

/** Trades the stored tokens for new ones. One refresh serves everybody who asks meanwhile. */
export const refreshToken = () =>
  (refreshing ??= refresh().finally(() => {
    refreshing = undefined
  }))

async function refresh() {
  if (!readToken()) return false
  const refreshToken = getItem<string>('refresh_token')
  const answer = (await send(
    addressOf(renewTokens.declaration.path, { refreshToken, accessToken: getItem('access_token') }),
    { headers: { noAuth: 1, Authorization: `Basic ${clientCredential}` }, timeoutMs: 30_000 },
  )) as ApiEnvelope<{ result?: TokenRecord } | null>
  // Somebody logged out or signed in meanwhile: this answer belongs to nobody any more.
  if (getItem('refresh_token') !== refreshToken) return false
  const tokens = isAccepted(answer) && answer.result?.result
  if (!tokens) {
    showToast('登录过期,请重新登录')
    session?.logOut()
    return false
  }
  refreshed = { token: tokens.access_token, at: Date.now() }
  session?.keepTokens(tokens)
  await session?.loadUser()
  return true
}
