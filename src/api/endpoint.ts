/**
 * A gateway call, declared once: its path, its arguments and its result. Screens call it, and the sandbox serves it.
 *
 *   export const load = get<[id: Id], StorageRecord>('/erp/storage/queryStorageDetail/:id')
 *   export const save = post<[StorageRecord], null>('/erp/storage/saveOrEditStorage')
 *
 * The arguments are the path's values in order, then at most one record: the query of a GET, the body of a POST.
 * The sandbox loads the declarations in Node, so they import nothing of the browser: the client registers itself.
 */
import type { ApiEnvelope } from './envelope'
import { fillPath } from './paths'

export type RequestHeaders = Record<string, string | number>

export interface EndpointOptions {
  /** The setting that names the host, for a service beside the gateway. It never gets the bearer token. */
  root?: 'UPDATE_ROOT' | 'CRM_API_ROOT' | 'MAP_ROOT'
  /** The client itself shows the message of a refusal. */
  isLoud?: boolean
  /** The client shows nothing when no answer comes, or another service fails: the caller deals with that. */
  isQuiet?: boolean
  /** How long to wait for the answer; ten minutes when left out. */
  timeoutMs?: number
}

export interface Declaration<Place extends 'query' | 'body' = 'query' | 'body'> extends EndpointOptions {
  method: 'GET' | 'POST'
  /** With `:name` for each value. */
  path: string
  /** Where the record travels. */
  place: Place
}

export interface Endpoint<Args extends unknown[], Result, Place extends 'query' | 'body' = 'query' | 'body'> {
  (...args: Args): Promise<ApiEnvelope<Result>>
  readonly declaration: Declaration<Place>
  withHeaders(headers: RequestHeaders): (...args: Args) => Promise<ApiEnvelope<Result>>
  /** For a POST that carries a query beside its body. */
  withQuery(query: object, headers?: RequestHeaders): (...args: Args) => Promise<ApiEnvelope<Result>>
}

export interface GatewayRequest extends Declaration {
  /** The path without its values. */
  pattern: string
  record?: object
  query?: object
  headers?: RequestHeaders
}

type Transport = (request: GatewayRequest) => Promise<ApiEnvelope>
let transport: Transport = () => Promise.reject(new Error('api/http has not been loaded'))
export const setTransport = (send: Transport) => void (transport = send)

function declare<Args extends unknown[], Result, Place extends 'query' | 'body'>(
  declaration: Declaration<Place>,
): Endpoint<Args, Result, Place> {
  const withQuery =
    (query?: object, headers?: RequestHeaders) =>
    (...args: Args) => {
      const { path, rest } = fillPath(declaration.path, args)
      const record = typeof rest[0] === 'object' ? (rest[0] ?? undefined) : undefined
      const request = { ...declaration, path, pattern: declaration.path, record, query, headers }
      return transport(request) as Promise<ApiEnvelope<Result>>
    }
  const withHeaders = (headers: RequestHeaders) => withQuery(undefined, headers)
  return Object.assign(withQuery(), { declaration, withHeaders, withQuery })
}

/* @__NO_SIDE_EFFECTS__ */
export function get<Args extends unknown[], Result>(path: string, options?: EndpointOptions) {
  return declare<Args, Result, 'query'>({ method: 'GET', path, place: 'query', ...options })
}

/* @__NO_SIDE_EFFECTS__ */
export function post<Args extends unknown[], Result>(path: string, options?: EndpointOptions) {
  return declare<Args, Result, 'body'>({ method: 'POST', path, place: 'body', ...options })
}

/** A POST whose record travels in the query. */
/* @__NO_SIDE_EFFECTS__ */
export function postQuery<Args extends unknown[], Result>(path: string, options?: EndpointOptions) {
  return declare<Args, Result, 'query'>({ method: 'POST', path, place: 'query', ...options })
}
