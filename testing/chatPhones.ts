/** Phones and the service in one memory, for tests. */
import 'fake-indexeddb/auto'
import { afterEach, beforeEach } from 'vitest'
import { createQuietIm } from '../sandbox/im/create'
import { createStandIn } from '../sandbox/im/sdk/standIn'
import { connectInMemory } from '../sandbox/im/memorySocket'
import { signUser } from '../sandbox/im/signature'
import { connectIm } from '../sandbox/im/socket'
import type { ImState } from '../sandbox/im/state'
import {
  TimCode,
  type TimKit,
  type TimMessage,
  type TimMessageEvent,
  type TimSdkEvent,
} from '@/plugins/im/types'
import { createKit } from '@/plugins/im/kit'
import type { Outgoing } from '@/plugins/im/protocol'
import { createSocketService, type Address } from '@/plugins/im/socket/service'
import { createSdkService } from '@/plugins/im/tencent/service'

export interface Phone {
  kit: TimKit
  /** The text of everything that arrived, in order. */
  heard: string[]
  events: TimSdkEvent['type'][]
  messages: TimMessageEvent[]
  /** Loses the connection; while `isAway` no new one can be made. */
  cut: (isAway?: boolean) => void
  comeBack: () => void
  /** The next thing that the service says is lost, and the connection with it. */
  loseAnswer: () => void
  /** The connection stays open, and the service is heard no more on it. */
  silence: () => void
  /** As the vendor's service does it, which names the reason. */
  kickOut: (type: string) => void
}

const FILE = 'http://sandbox/oss/files/picture.jpg'

const addressesOf = ({ imageElem, soundElem, videoElem }: Outgoing): Partial<Outgoing> => ({
  ...(imageElem && { imageElem: { path: '', imageList: [{ url: FILE }] } }),
  ...(soundElem && { soundElem: { ...soundElem, url: FILE } }),
  ...(videoElem && { videoElem: { ...videoElem, url: FILE } }),
})

/** What the app demands of messaging, it demands of both. */
type Line = Address & { upload: (message: Outgoing) => Promise<Partial<Outgoing>> }
const services = {
  socket: ({ upload, ...address }: Line) => ({
    service: { ...createSocketService(address), upload },
    kickOut: (_type: string) => undefined,
  }),
  tencent(line: Line) {
    const module = createStandIn(line)
    return { service: createSdkService(1, async () => module), kickOut: module.kickOut }
  },
}
export type ServiceName = keyof typeof services
export const serviceNames = Object.keys(services) as ServiceName[]

export const world = {} as {
  im: ImState
  clock: number
  service: ServiceName
  /** How long a word is on its way, and a file; at once without them. */
  latency?: number
  uploadMs?: number
}
const after = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))
const phones: Phone[] = []
/** Hands over those that were opened since the last time. */
export const collectPhones = () => phones.splice(0)

/** Each test file calls it: files that share a worker share this module, whose top level runs only once. */
export function startEachTestAfresh(service: ServiceName = 'socket') {
  beforeEach(() => {
    world.service = service
    world.clock = Date.now()
    world.im = createQuietIm(() => (world.clock += 10))
  })

  afterEach(async () => {
    for (const { kit } of collectPhones()) await kit.logout()
  })
}

export const textOf = ({ textElem }: TimMessage) =>
  Array.isArray(textElem) ? textElem[0].msg : textElem?.msg

/** A phone on which this user signs in. */
export async function openPhone(userId: string, isAway = false): Promise<Phone> {
  let line: ReturnType<typeof connectInMemory> | undefined
  let isDeaf = false
  let silentLine: typeof line
  const address = {
    root: 'http://sandbox',
    open() {
      const { latency } = world
      const opened = (line = connectInMemory(latency ? arrive => setTimeout(arrive, latency) : undefined))
      const { service } = opened
      const send = (text: string) =>
        isDeaf ? opened.cut() : void (opened === silentLine || service.send(text))
      if (isAway) opened.cut()
      else connectIm({ ...service, send }, world.im)
      isDeaf = false
      return opened.phone
    },
    async upload(message: Outgoing) {
      if (world.uploadMs) await after(world.uploadMs)
      if (isAway) throw Object.assign(new Error(), { code: TimCode.noConnection })
      return addressesOf(message)
    },
  }
  const { service, kickOut } = services[world.service](address)
  const kit = createKit(service)
  const phone: Phone = {
    kit,
    kickOut,
    heard: [],
    events: [],
    messages: [],
    cut(away = false) {
      isAway = away
      line?.cut()
    },
    comeBack() {
      isAway = false
      dispatchEvent(new Event('online'))
    },
    loseAnswer: () => void (isDeaf = true),
    silence: () => void (silentLine = line),
  }
  phones.push(phone)
  kit.onMessage(event => {
    phone.messages.push(event)
    if (event.type === 'onRecvNewMessage') phone.heard.push(textOf(event.msg) ?? '')
  })
  await kit.initSDK({ sdkAppID: 0, logLevel: 3 }, ({ type }) => phone.events.push(type))
  await kit.login({ sdkAppID: 0, userId, userSig: signUser(world.im, userId) })
  return phone
}

export const say = ({ kit }: Phone, userId: string, textMsg: string) =>
  kit.sendC2CTextMessage({ userId, textMsg })

/** What stands in a one-to-one chat, newest first. */
export const read = async ({ kit }: Phone, userId: string, count = 30) =>
  ((await kit.getC2CHistoryMessageList({ userId, count })).msgs ?? []).map(textOf)

export const unread = async ({ kit }: Phone) =>
  ((await kit.getConversationList({ nextSeq: 0, count: 100 })).conversationList ?? []).map(
    ({ showName, unreadCount }) => [showName, unreadCount],
  )
