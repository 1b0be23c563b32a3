import type { TimMessage } from '@/plugins/im/types'
import { decodeCall, type CallSignalRecord } from './callRecord'
import type { CardType, DecodedCustom, ReportAuditNotice, ShareCardPayload, TopicReplyNotice } from './cards'

export type * from './cards'

const summaries = {
  news: '[新闻]',
  videos: '[视频]',
  report: '[研报]',
  quot: '[行情]',
  quoncode: '[码单]',
  product: '[求购/报盘]',
} satisfies Partial<Record<CardType, string>>

const isLink = (key: unknown): key is keyof typeof summaries =>
  typeof key === 'string' && Object.hasOwn(summaries, key)

/** Reads a record that must be there: null and plain values throw like a text that is no JSON. */
function readRecord<T>(text: string | undefined) {
  const value: unknown = JSON.parse(text ?? '')
  if (typeof value !== 'object' || !value) throw new TypeError('no record')
  return value as T
}

/** The notices of the system accounts, whatever the message itself says. */
const accounts: Record<string, (message: TimMessage) => DecodedCustom> = {
  10002({ cloudCustomData }) {
    const info = readRecord<TopicReplyNotice>(cloudCustomData)
    return { type: 'topic', text: info.topicTile, info }
  },
  10003({ cloudCustomData }) {
    const info = readRecord<ReportAuditNotice>(cloudCustomData)
    return { type: 'policy', text: readRecord<{ Text: string }>(info.msgContent).Text, info }
  },
  10004: ({ cloudCustomData, userName }) => ({
    type: 'remind',
    text: userName,
    info: readRecord(cloudCustomData),
  }),
}

function decodeOrder({ payload }: TimMessage): DecodedCustom {
  const { title = '', imageUrl = '', price = 0 } = readRecord<Record<string, never>>(payload?.extension)
  return { type: 'order', name: 'custom', title, imageUrl, price, description: payload?.description ?? '' }
}

function decodeCard(message: TimMessage, card: ShareCardPayload): DecodedCustom {
  const { data, extension } = card
  if (data === 'order') return decodeOrder(message)
  if (data === 'usercard') return { type: data, text: '[用户名片]', info: readRecord(extension as string) }
  if (isLink(data)) return { type: data, text: summaries[data], info: extension } as DecodedCustom
  const signal: unknown = typeof data === 'string' ? JSON.parse(data) : data
  if (typeof data === 'string' && signal === null) throw new TypeError('no record')
  if ((signal as { businessID?: unknown } | undefined | null)?.businessID === 'av_call')
    return decodeCall(card as unknown as CallSignalRecord) as DecodedCustom
  return { type: 'notSupport', text: '[自定义消息]' }
}

function decode(message: TimMessage): DecodedCustom {
  const notice = accounts[String(message.userId)]
  if (notice) return notice(message)
  const { customMsg, extension } = message.customElem!
  if (customMsg === 'group_create') return { type: 'group_create', text: extension }
  if (customMsg === 'joinMember') {
    const { joinList } = readRecord<{ joinList: [] }>(extension)
    return { type: 'joinMember', text: `有${joinList.length}人想要加入`, joinList }
  }
  const card = JSON.parse(customMsg) as ShareCardPayload
  return decodeCard(message, card)
}

/** What a custom message shows, as a list of exactly one entry. Never throws: what can't be read is `notSupport`. */
export function parseCustom(message: TimMessage): [DecodedCustom] {
  try {
    return [decode(message)]
  } catch {
    return [{ type: 'notSupport', text: '[问题消息]' }]
  }
}
