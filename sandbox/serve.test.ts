// @vitest-environment node
import { once } from 'node:events'
import { connect, createServer, Server, type AddressInfo } from 'node:net'
import { networkInterfaces } from 'node:os'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { chooseAddress } from './address.ts'
import { appFiles } from './appFiles.ts'
import { signUser } from './im/signature.ts'
import { serve } from './serve.ts'

// What the server throws here is an unhandled error, and fails the run.
const { url, state, close } = await serve(appFiles('public'), 0)
const port = Number(new URL(url).port)
afterAll(close)
beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())

async function openSocket(path: string) {
  const socket = new WebSocket(`ws://127.0.0.1:${port}${path}`)
  await once(socket, 'open')
  return socket
}

function ask(socket: WebSocket, op: string, args: object) {
  socket.send(JSON.stringify({ id: op, op, args }))
  return new Promise<{ code: number; errMsg?: string }>(resolve =>
    socket.on('message', function take(data) {
      const { id, answer } = JSON.parse(String(data))
      if (id !== op) return
      socket.off('message', take)
      resolve(answer)
    }),
  )
}

const logIn = (socket: WebSocket, seq: number) =>
  ask(socket, 'login', {
    userId: '20001',
    userSig: signUser(state.im, '20001'),
    device: 'd',
    epoch: state.im.epoch,
    seq,
  })

const addresses = Object.values(networkInterfaces()).flat()
test('other machines can’t reach it', async () => {
  const outside = addresses.find(found => found?.family === 'IPv4' && !found.internal)?.address ?? '127.0.0.2'
  await expect(once(connect(port, outside), 'connect')).rejects.toThrow()
})

const hasIpv6 = addresses.some(found => found?.address === '::1')
test.runIf(hasIpv6)('it takes no port on which browsers find another project', async () => {
  const project = createServer().listen(0, '::1')
  await once(project, 'listening')
  const taken = (project.address() as AddressInfo).port
  expect((await chooseAddress(taken)).port).toBeGreaterThan(taken)
  project.close()
})

test('it passes over a port that the system keeps for itself', async () => {
  const refusal = Object.assign(new Error(), { code: 'EACCES' })
  vi.spyOn(Server.prototype, 'listen').mockImplementationOnce(function (this: Server) {
    return (this.emit('error', refusal), this)
  })
  expect((await chooseAddress(port + 1)).port).toBeGreaterThan(port + 1)
})

const UPGRADE = 'Connection: Upgrade\r\nUpgrade: websocket'
test.each([
  ['/%', 'Connection: close'],
  ['//', 'Connection: close'],
  ['/%00', 'Connection: close'],
  ['/uac/noAuth/mobileRegisterCheck/%', 'Connection: close'],
  ['//', UPGRADE],
  ['/im', UPGRADE],
  ['/unknown', UPGRADE],
])('it outlives GET %s (%j)', async (path, headers) => {
  const socket = connect(port, '127.0.0.1').resume()
  socket.write(`GET ${path} HTTP/1.1\r\nHost: localhost\r\n${headers}\r\n\r\n`)
  await once(socket, 'close')
  expect((await fetch(`${url}/static/logo.svg`)).status).toBe(200)
})

test.each([
  ['null', 'null'],
  ['bytes that are no UTF-8', Buffer.from([0xff, 0xfe])],
  ['a deeply nested id', `{"op":"ping","id":${'['.repeat(100_000)}${']'.repeat(100_000)}}`],
  ['two megabytes', JSON.stringify({ op: 'x'.repeat(2_000_000) })],
])('a frame of %s closes its socket only', async (_, frame) => {
  for (const path of ['/im', '/calls']) {
    const socket = await openSocket(path)
    socket.on('error', () => undefined).send(frame, { binary: false })
    await new Promise(resolve => socket.on('close', resolve))
  }
})

test('messaging refuses a negative seq, a text or a card over 12 KB, and a name that makes every answer huge', async () => {
  const socket = await openSocket('/im')
  expect((await logIn(socket, -1e15)).code).not.toBe(0)
  expect((await logIn(socket, 0)).code).toBe(0)
  const send = (createMessageId: string, message: object) =>
    ask(socket, 'sendMessage', { createMessageId, target: { userId: '20002' }, message })
  const longest = '牛'.repeat(4096)
  expect((await send('a', { elemType: 1, textElem: { msg: longest } })).code).toBe(0)
  expect((await send('b', { elemType: 1, textElem: { msg: `${longest}!` } })).errMsg).toBe('消息内容过长')
  expect(
    (await send('c', { elemType: 2, customElem: { customMsg: 'news', extension: longest } })).errMsg,
  ).toBe('消息内容过长')
  expect((await ask(socket, 'setSelfProfile', { userName: longest.repeat(20) })).errMsg).toBe('请求无效')
  socket.close()
})

test('the call service closes a line whose order has the wrong shape, and nobody is rung', async () => {
  const socket = await openSocket('/calls')
  socket.send(
    JSON.stringify({ userId: '20001', userSig: signUser(state.im, '20001'), phoneId: 'p', seen: 0 }),
  )
  const body = { is: 'call', callId: { a: 1 }, userIdList: ['20002'], type: 1, groupId: '' }
  socket.send(JSON.stringify({ number: 1, seen: 0, body }))
  await once(socket, 'close')
  expect(state.calls.calls.size).toBe(0)
})
