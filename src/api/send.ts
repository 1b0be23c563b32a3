/** One request over the network, without a login. */
import getConfig from '@/config'
import { Handled } from '@/shell/expected'
import { countTransfer } from '@/shell/network'
import type { EndpointOptions, RequestHeaders } from './endpoint'
import type { ApiEnvelope } from './envelope'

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

  /** The gateway has decided, and would do so again. Any other failure may pass. */
  get isRefusal() {
    return [400, 401, 403].includes(this.status)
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
const { API_ROOT } = getConfig()

/** The full address of a gateway path or of another service. Throws when the deployment has no host for it. */
export function addressOf(path: string, params: object = {}) {
  const address = path.startsWith('/') ? API_ROOT + path : path
  if (!/^https?:\/\/[\w[]/.test(address)) throw new RequestFailure(0, 'no address for this service')
  const url = new URL(address)
  for (const [name, value] of Object.entries(params))
    if (value !== undefined && value !== null) url.searchParams.append(name, String(value))
  return url
}

export const send = (url: URL, options: RequestOptions, body?: object) =>
  countTransfer(exchange(url, options, body))

async function exchange(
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
    // Else figures and tokens stay on the disk, also after a logout.
    cache: 'no-store',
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
