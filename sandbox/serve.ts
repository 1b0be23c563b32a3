/** Puts the sandbox behind one address, together with the app. */
import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { WebSocketServer } from 'ws'
import { listLanAddresses, LOCAL_HOST } from './address.ts'
import { people, SMS_CODE } from './people.ts'
import { createSandbox, sockets } from './sandbox.ts'
import { createState, type State } from './state.ts'

const GATEWAY = /^\/(uac|erp|info|social|oss|rest|voduzid|pages\/privacy)\//
const MAX_FRAME_BYTES = 1024 * 1024

interface ServeOptions {
  host?: string
  /** By default the samples. */
  state?: State
  /** After each request and frame: any of them may have changed the state. */
  onActivity?: () => void
}

/** `web` answers everything that is not the gateway's: the app's own files. */
export async function serve(web: RequestListener, port: number, options: ServeOptions = {}) {
  const { host = LOCAL_HOST, state = createState(), onActivity } = options
  const { gateway } = createSandbox(state)
  const answer = getRequestListener(gateway.fetch)
  const server = createServer((request, response) => {
    try {
      if (GATEWAY.test(request.url ?? '')) void answer(request, response).then(onActivity)
      else web(request, response)
    } catch {
      // An address that can't be decoded, such as `/%`.
      response.writeHead(400).end()
    }
  })
  const upgrades = new WebSocketServer({ noServer: true, maxPayload: MAX_FRAME_BYTES })
  server.on('upgrade', (request, socket, head) => {
    const [path = ''] = (request.url ?? '').split('?')
    if (!Object.hasOwn(sockets, path)) return void socket.destroy()
    upgrades.handleUpgrade(request, socket, head, opened => {
      // A malformed frame closes its socket; without a listener it would end the process.
      opened.on('error', error => console.warn('socket closed:', error.message))
      opened.on('message', () => onActivity?.())
      sockets[path]!(opened, state)
    })
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, host, resolve)
  })
  const url = `http://localhost:${(server.address() as AddressInfo).port}`
  return { url, state, close: () => (server.closeAllConnections(), server.close()) }
}

export function greet(port: number, host: string) {
  const forPhones =
    host === LOCAL_HOST
      ? 'For a phone in the same network, add: -- --lan'
      : `On a phone in the same network: ${listLanAddresses(port).join(' or ') || 'this machine has no network'}`
  const rows = people
    .slice(0, 4)
    .concat(people.filter(({ isFinishBootstrap }) => !isFinishBootstrap))
    .map(
      ({ mobileNo, nickName, groupPosition }) =>
        `  ${mobileNo}  ${nickName || '（新用户）'} ${groupPosition}`,
    )
  console.log(`
柯素终端  http://localhost:${port}

Sign in with one of these numbers and the code ${SMS_CODE}:
${rows.join('\n')}
More of them are in sandbox/people.ts. Two windows, one of them private, are two people.
${forPhones}
`)
}
