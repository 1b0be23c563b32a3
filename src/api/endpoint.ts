/**
 * A gateway call, declared once: its path, its arguments and its result. Screens call it, and the sandbox serves it.
 *
 *   export const load = get<[id: Id], StorageRecord>('/erp/storage/queryStorageDetail/:id')
 *   export const list = postRead<[StorageQuery], PageResult<StorageRow>>('/erp/storage/queryStorageListWithPage')
 *   export const save = post<[StorageRecord], null>('/erp/storage/saveOrEditStorage')
 *
 * `postRead` is a POST that changes nothing. Reads give up after half a minute, which costs no more than a "重试"; what
 * changes something is awaited for ten.
 * The arguments are the path's values in order, then at most one record: the query of a GET, the body of a POST.
 * The result's type is a promise that the client keeps, whatever the gateway sends: see `shape.ts`.
 * The sandbox loads the declarations in Node, so they import nothing of the browser: the client registers itself.
 */
import { isAccepted, noResult, type ApiEnvelope } from './envelope'
import { fillPath } from './paths'
import { isMissing, toShape, type Shape } from './shape'

export type RequestHeaders = Record<string, string | number>

export type Translation = Record<'toGateway' | 'fromGateway', (record: unknown) => unknown>

export interface EndpointOptions {
  /** The setting that names the host, for a service beside the gateway. It never gets the bearer token. */
  root?: 'UPDATE_ROOT' | 'CRM_API_ROOT' | 'MAP_ROOT'
  /** For a resource whose fields the gateway names otherwise than its types do. */
  translation?: Translation
  /** A toast only when the gateway refuses (400, 401, 403), not when something else fails. See also `isSilent`. */
  isQuiet?: boolean
  timeoutMs?: number
  /** Of a GET that changes something. */
  isWrite?: boolean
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
  /** For what the user has not asked for: the client shows nothing when no answer comes. */
  quietly(...args: Args): Promise<ApiEnvelope<Result>>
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

let calls: string[] | undefined

/** Tells `namedCalls` of a call. */
export const nameCall = (name: string, ...args: unknown[]) => void calls?.push(name + JSON.stringify(args))

/** What `run` returns, and a name for the gateway calls that it makes at once: the same calls have the same name. */
export function namedCalls<T>(run: () => T): [returned: T, name: string] {
  const outer = calls
  const own: string[] = (calls = [])
  try {
    return [run(), own.join(' ')]
  } finally {
    calls = outer
  }
}

function shapeAnswer(answer: ApiEnvelope, shape: Shape, translation?: Translation): ApiEnvelope {
  const result = translation ? translation.fromGateway(answer.result) : answer.result
  if (!isAccepted(answer)) return { ...answer, result: toShape(result, ['nullable', shape]) }
  if (isMissing(result, shape)) return noResult
  return { ...answer, result: toShape(result, shape) ?? null }
}

const READ_TIMEOUT_MS = 30_000

function declare<Args extends unknown[], Result, Place extends 'query' | 'body'>(
  declaration: Declaration<Place>,
  shape: Shape = 'any',
): Endpoint<Args, Result, Place> {
  const { translation } = declaration
  const callWith =
    (own: Pick<GatewayRequest, 'query' | 'headers' | 'isQuiet'> = {}) =>
    async (...args: Args) => {
      const { path, rest } = fillPath(declaration.path, args)
      const given = typeof rest[0] === 'object' ? (rest[0] ?? undefined) : undefined
      const record = translation ? (translation.toGateway(given) as object | undefined) : given
      nameCall(path, record, own.query)
      const request = { ...declaration, path, pattern: declaration.path, record, ...own }
      return shapeAnswer(await transport(request), shape, translation) as ApiEnvelope<Result>
    }
  return Object.assign(callWith(), {
    declaration,
    withHeaders: (headers: RequestHeaders) => callWith({ headers }),
    withQuery: (query: object, headers?: RequestHeaders) => callWith({ query, headers }),
    quietly: callWith({ isQuiet: true }),
  })
}

/** The build fills in `shape`, here and below. */
/* @__NO_SIDE_EFFECTS__ */
export function get<Args extends unknown[], Result>(path: string, options?: EndpointOptions, shape?: Shape) {
  const timeoutMs = options?.isWrite ? undefined : READ_TIMEOUT_MS
  return declare<Args, Result, 'query'>({ method: 'GET', path, place: 'query', timeoutMs, ...options }, shape)
}

/* @__NO_SIDE_EFFECTS__ */
export function postRead<Args extends unknown[], Result>(
  path: string,
  options?: EndpointOptions,
  shape?: Shape,
) {
  const timeoutMs = READ_TIMEOUT_MS
  return declare<Args, Result, 'body'>({ method: 'POST', path, place: 'body', timeoutMs, ...options }, shape)
}

/* @__NO_SIDE_EFFECTS__ */
export function post<Args extends unknown[], Result>(path: string, options?: EndpointOptions, shape?: Shape) {
  return declare<Args, Result, 'body'>({ method: 'POST', path, place: 'body', ...options }, shape)
}

/** A POST whose record travels in the query. */
/* @__NO_SIDE_EFFECTS__ */
export function postQuery<Args extends unknown[], Result>(
  path: string,
  options?: EndpointOptions,
  shape?: Shape,
) {
  return declare<Args, Result, 'query'>({ method: 'POST', path, place: 'query', ...options }, shape)
}
