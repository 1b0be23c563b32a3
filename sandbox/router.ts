/** Serves the declarations of `src/api`: the compiler holds a handler to the arguments and the result of its call. */
import type { Declaration, Endpoint } from '../src/api/endpoint.ts'
import { ok, refuse, type Call, type Gateway } from './http.ts'
import { parseRecord } from './json.ts'
import type { Person } from './people.ts'
import { readValue, WrongShape } from './requests/read.ts'
import { requestShapes } from './requests/shapes.ts'
import type { State } from './state.ts'

/** Ends a request with words for the user. Throw it before anything has been changed. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}

/** The code of a request that does not have the shape of its declaration. */
export const WRONG_SHAPE = 400

/** What every handler knows. */
export interface OpenContext {
  state: State
  now: number
  /** Of the declaration that is served, with `:name` for each value. */
  path: string
  header: (name: string) => string
  /** For a POST that carries a query beside its body. */
  query: (name: string) => string
}

/** What a handler knows of a user who is signed in. */
export interface UserContext extends OpenContext {
  userId: string
  person: Person
}

/** An argument as it arrives: values of the path and of the query are texts, and a record may lack any field. */
type Received<Arg, Place> = Arg extends unknown[]
  ? Arg
  : Arg extends object
    ? Place extends 'query'
      ? { [Field in keyof Arg]?: string }
      : Partial<Arg>
    : string

type ReceivedArgs<Args extends unknown[], Place> = { [At in keyof Args]-?: Received<Args[At] & {}, Place> }

export interface Router<Context> {
  serve: <Args extends unknown[], Result, Place extends 'query' | 'body'>(
    endpoint: Endpoint<Args, Result, Place>,
    handle: NoInfer<(context: Context, ...args: ReceivedArgs<Args, Place>) => Result | Promise<Result>>,
  ) => void
  /** A router whose handlers know more; `extend` may refuse for all of them. */
  within: <Wider>(extend: (context: Context) => Wider) => Router<Wider>
}

/** The record of a request, in the shape that its declaration names. A query is only checked: its values stay texts. */
async function recordOf(call: Call, { path, place, translation }: Declaration) {
  const shape = requestShapes.calls[path]
  if (!shape) return {}
  const sent =
    place === 'query' ? call.req.query() : parseRecord((await call.req.text().catch(() => '')) || '{}')
  const read = readValue(translation?.fromGateway(sent) ?? sent, shape)
  return place === 'query' ? sent : read
}

function createRouter<Context>(
  gateway: Gateway,
  contextOf: (call: Call, path: string) => Context,
): Router<Context> {
  return {
    serve({ declaration }, handle) {
      const { method, path, translation } = declaration
      const names = [...path.matchAll(/\/:(\w+)/g)].map(([, name]) => name!)
      gateway.on(method, path, async call => {
        try {
          const args = [...names.map(name => call.req.param(name)), await recordOf(call, declaration)]
          const result = (await handle(contextOf(call, path), ...(args as never))) ?? null
          return ok(call, translation?.toGateway(result) ?? result)
        } catch (error) {
          if (error instanceof Refusal) return refuse(call, error.message, error.code)
          if (error instanceof WrongShape)
            return refuse(call, `请求参数不正确 ${error.message}`.trim(), WRONG_SHAPE)
          throw error
        }
      })
    },
    within: extend => createRouter(gateway, (call, path) => extend(contextOf(call, path))),
  }
}

/** `open` serves anybody, `user` those who are signed in. */
export function createRouters(gateway: Gateway, state: State) {
  const openContext = (call: Call, path: string): OpenContext => ({
    state,
    now: state.now(),
    path,
    header: name => call.req.header(name) ?? '',
    query: name => call.req.query(name) ?? '',
  })
  const userContext = (call: Call, path: string): UserContext => {
    const { userId } = call.var
    const person = state.uac.people.find(person => person.userId === userId)
    if (!person) throw new Refusal('登录失效', 401)
    return { ...openContext(call, path), userId, person }
  }
  return { open: createRouter(gateway, openContext), user: createRouter(gateway, userContext) }
}
