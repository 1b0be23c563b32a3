/** Puts the sandbox behind one address, together with the app. */
import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { WebSocketServer } from 'ws'
import { people, SMS_CODE } from './people.ts'
import { createSandbox, sockets } from './sandbox.ts'

const GATEWAY = /^\/(uac|erp|info|social|oss|rest|pages\/privacy)\//

/** `web` answers everything that is not the gateway's: the app's own files. */
export async function serve(web: RequestListener, port: number) {
  const { gateway, state } = createSandbox()
  const answer = getRequestListener(gateway.fetch)
  const server = createServer((request, response) =>
    GATEWAY.test(request.url ?? '') ? void answer(request, response) : web(request, response),
  )
  const upgrades = new WebSocketServer({ noServer: true })
  server.on('upgrade', (request, socket, head) => {
    const connect = sockets[new URL(request.url ?? '/', 'http://sandbox').pathname]
    if (connect) upgrades.handleUpgrade(request, socket, head, opened => connect(opened, state))
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, resolve)
  })
  const url = `http://localhost:${(server.address() as AddressInfo).port}`
  return { url, state, close: () => (server.closeAllConnections(), server.close()) }
}

export function greet(port: number) {
  const rows = people
    .slice(0, 4)
    .concat(people.slice(-1))
    .map(
      ({ mobileNo, nickName, groupPosition }) =>
        `  ${mobileNo}  ${nickName || '（新用户）'} ${groupPosition}`,
    )
  console.log(`
柯素终端  http://localhost:${port}

Sign in with one of these numbers and the code ${SMS_CODE}:
${rows.join('\n')}
More of them are in sandbox/people.ts. Two windows, one of them private, are two people.
`)
}
