/** The vendor's package itself, as far as it goes without its service. */
import TencentCloudChat, { type ChatSDK } from '@tencentcloud/chat'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { readMessage } from '../records'
import { ElemType } from '../types'
import { fromMessage, readId, writeOwnId, type SdkMessage } from './convert'
import * as words from './sdk'
import { createSdkService } from './service'

// A network without a single host, from before the package is loaded until the last test.
const network = vi.hoisted(() => {
  class DeadSocket extends EventTarget {
    onclose?: (event: object) => void
    constructor() {
      super()
      setTimeout(() => this.onclose?.({ code: 1006 }))
    }
    send() {}
    close() {}
  }
  class DeadRequest {
    onerror?: (event: object) => void
    open() {}
    setRequestHeader() {}
    abort() {}
    send() {
      setTimeout(() => this.onerror?.({}))
    }
  }
  const { WebSocket, XMLHttpRequest, fetch } = globalThis
  const { log } = console
  Object.assign(globalThis, {
    WebSocket: DeadSocket,
    XMLHttpRequest: DeadRequest,
    fetch: () => Promise.reject(new TypeError('offline')),
  })
  console.log = () => undefined
  return { log, WebSocket, XMLHttpRequest, fetch }
})

let sdk: ChatSDK
beforeAll(() => {
  // It makes messages only for somebody who has signed in, which nobody can here.
  // oxlint-disable-next-line no-extend-native -- its own flag is out of reach
  Object.defineProperty(Object.prototype, '_isReady', { get: () => true, set() {}, configurable: true })
  sdk = TencentCloudChat.create({ SDKAppID: 1400000001 })
  sdk.setLogLevel(4)
  void sdk.login({ userID: '20001', userSig: 'none' }).catch(() => undefined)
})
afterAll(async () => {
  // Its timers would run on into the files that share this worker.
  await sdk.destroy().catch(() => undefined)
  delete (Object.prototype as { _isReady?: boolean })._isReady
  const { log, ...rest } = network
  console.log = log
  Object.assign(globalThis, rest)
})

test('it has every method, event and word that the app names', () => {
  const { EVENT, TYPES } = TencentCloudChat as unknown as Record<'EVENT' | 'TYPES', Record<string, string>>
  expect(words.methods.filter(name => typeof sdk[name] !== 'function')).toEqual([])
  expect(Object.values(EVENT)).toEqual(expect.arrayContaining(Object.values(words.SdkEvent)))
  const { methods: _, SdkEvent: __, word: ___, ...lists } = words
  const named = Object.values(lists).flatMap(list =>
    typeof list === 'string' ? [list] : Object.values(list),
  )
  expect(Object.values(TYPES)).toEqual(expect.arrayContaining(named))
})

test('its messages become those of the app', () => {
  const to = { to: '20002', conversationType: words.word('C2C'), cloudCustomData: writeOwnId('own-1') }
  const group = { to: '3ABC', conversationType: words.word('GROUP') }
  const read = (message: unknown) => readMessage(fromMessage(message as SdkMessage, '20001', { 20001: '我' }))

  const quoted = sdk.createTextMessage({ ...to, payload: { text: '52.5 可以' } }) as SdkMessage & {
    setCustomElement: (element: object) => void
  }
  quoted.setCustomElement({ data: '{"quote":1}', description: '', extension: '' })
  const text = read(quoted)
  expect(text).toMatchObject({
    elemType: ElemType.text,
    textElem: [{ msg: '52.5 可以' }, { data: '{"quote":1}' }],
    createMessageId: 'own-1',
    userId: '20002',
    sender: '20001',
    isSelf: true,
    friendRemark: '我',
  })
  expect(readId(text.msgId)).toMatchObject({ conversationType: 'C2C', from: '20001', to: '20002' })

  const mention = sdk.createTextAtMessage({ ...group, payload: { text: '@林', atUserList: ['20002'] } })
  expect(read(mention)).toMatchObject({ groupId: '3ABC', atUserList: ['20002'], textElem: { msg: '@林' } })
  const card = sdk.createCustomMessage({ ...to, payload: { data: '{"data":"news"}', extension: '' } })
  expect(read(card)).toMatchObject({ customElem: { customMsg: '{"data":"news"}', extension: '' } })
  const voice = Object.assign(new File(['a'], 'a.m4a', { type: 'audio/mp4' }), { duration: 3000 })
  expect(read(sdk.createAudioMessage({ ...to, payload: { file: voice } }))).toMatchObject({
    soundElem: { duration: 3000 },
  })

  Object.assign(quoted, { status: 'success' })
  const record = {
    messageList: [quoted],
    title: '聊天记录',
    abstractList: ['沈:52.5'],
    compatibleText: '记录',
  }
  expect(read(sdk.createMergerMessage({ ...to, payload: record }))).toMatchObject({
    elemType: ElemType.merger,
    mergerElem: { title: '聊天记录', abstractList: ['沈:52.5'] },
  })
  expect(read(sdk.createForwardMessage({ ...group, payload: mention }))).toMatchObject({
    textElem: { msg: '@林' },
  })
})

test('without a network it starts, answers nothing, and stops', async () => {
  delete (Object.prototype as { _isReady?: boolean })._isReady
  const onAnswer = vi.fn()
  const connection = createSdkService(1400000002).connect({
    signIn: () => ({ userId: '20001', userSig: 'none', device: '', isResume: false, epoch: '', seq: 0 }),
    onAnswer,
    onPush: vi.fn(),
    onLost: vi.fn(),
    onEvent: vi.fn(),
    listKept: () => [],
    readKept: async () => [],
  })
  connection.start()
  const asked = connection.call('getUsersInfo', { userIdList: ['20002'] }, { isPatient: true })
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(connection.isReady()).toBe(false)
  connection.stop()
  expect((await asked).code).toBe(9508)
  expect(onAnswer).not.toHaveBeenCalled()
  expect(Object.keys(localStorage).filter(key => key.startsWith('TIM_'))).toEqual([])
})
