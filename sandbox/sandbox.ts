import type { Context } from 'hono'
import { cors } from 'hono/cors'
import { connectCalls } from './calls/socket.ts'
import { serveDictionaries } from './dictionaries.ts'
import { erp } from './erp/routes.ts'
import { files } from './files/routes.ts'
import { createGateway, originOf, type Gateway } from './http.ts'
import { messaging } from './im/gateway.ts'
import { connectIm } from './im/socket.ts'
import { info, morningReminders } from './info/routes.ts'
import { addHost } from '../src/plugins/im/socket/files.ts'
import { createRouters } from './router.ts'
import { map } from './map/routes.ts'
import { social } from './social/routes.ts'
import { createState, type State } from './state.ts'
import type { WebSocket } from 'ws'
import { uac } from './uac/routes.ts'
import { updates } from './web/update.ts'

/** An area adds its routes: declared calls on the two routers, and what is no JSON on the gateway itself. */
export type Area = (sandbox: ReturnType<typeof createRouters> & { gateway: Gateway; state: State }) => void

const areas: Area[] = [
  // One line an area.
  morningReminders,
  serveDictionaries,
  uac,
  erp,
  info,
  files,
  messaging,
  social,
  map,
  updates,
]

/** The WebSocket handlers, by path. */
export const sockets: Record<string, (socket: WebSocket, state: State) => void> = {
  '/calls': connectCalls,
  '/im': (socket, { im }) => connectIm(socket, im),
}

const UPLOAD_HOST = /"https?:\/\/[^/"]+(?=\/oss\/files\/)/g

/** The host of an address; `localhost` for every name of this machine. */
const hostOf = (url: string) => new URL(url).hostname.replace(/^(127\.0\.0\.1|\[::1\])$/, 'localhost')

/** The gateway without a port: tests call `gateway.request(path)`. */
export function createSandbox(state = createState()) {
  const gateway = createGateway()
  // The app may be served from another port than its gateway. Everybody knows the sign-in code, so no other page gets in.
  const isOwn = (origin: string, { req }: Context) =>
    URL.canParse(origin) && hostOf(origin) === hostOf(req.url)
  gateway.use(cors({ maxAge: 600, origin: (origin, c) => (isOwn(origin, c) ? origin : null) }))
  gateway.use(async (c, next) => {
    const token = c.req.header('Authorization')?.replace('Bearer ', '')
    const session = state.uac.sessions.find(({ access_token }) => access_token === token)
    c.set('state', state)
    c.set('userId', session?.userId ?? '')
    const isOpen = /\/noAuth\/|^\/uac\/(oauth|auth)\//.test(c.req.path)
    if (!session && !isOpen && /^\/(uac|erp|info|social)\//.test(c.req.path))
      return c.json({ code: 401, message: '登录失效' }, 401)
    await next()
    // Each phone reaches the sandbox's files at its own address, whatever address uploaded them.
    if (c.res.headers.get('Content-Type')?.includes('json'))
      c.res = new Response(addHost((await c.res.text()).replace(UPLOAD_HOST, '"'), originOf(c)), c.res)
  })
  for (const area of areas) area({ gateway, state, ...createRouters(gateway, state) })
  return { gateway, state }
}
