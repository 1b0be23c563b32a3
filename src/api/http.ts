import getConfig from '@/config'
import { hideLoading, showToast } from '@/shell/feedback'
import { setTransport, type RequestHeaders } from './endpoint'
import { FOR_CALLER, isAccepted, type ApiEnvelope } from './envelope'
import { readToken, sendAsUser } from './renewal'
import { addressOf, RequestFailure, send, type RequestOptions } from './send'

export { keepSessionWith, refreshToken } from './renewal'
export { RequestFailure } from './send'

async function request<T>(path: string, options: RequestOptions, body?: object) {
  const url = addressOf(path, options.params)
  const { pattern = url.pathname, headers } = options
  // A full address belongs to another service, which never gets the token, even on the gateway's own host.
  const isGateway = path.startsWith('/')
  const isSigned = isGateway && !headers?.noAuth && readToken()
  try {
    const answer = (await (isSigned ? sendAsUser : send)(
      url,
      { ...options, pattern },
      body,
    )) as ApiEnvelope<T>
    hideLoading()
    if (!isAccepted(answer)) console.warn('refused', pattern, answer.code)
    return answer
  } catch (error) {
    hideLoading()
    if (!(error instanceof RequestFailure)) throw error
    console.warn('failed', pattern, error.status, error.answer?.code ?? '', error.message)
    if (error.status === 401 && isGateway) showToast('登录失效,请重新登录')
    else if (!options.isQuiet || (isGateway && error.isRefusal))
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
