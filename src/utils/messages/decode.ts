import { readGroupApplication } from '@/plugins/im/records'
import { isRecord } from '@/api/shape'
import { listOf, number, optional, recordOf, text, webAddress } from '@/plugins/im/shapes'
import { NoticeAccount, type TimMessage } from '@/plugins/im/types'
import { decodeCall } from './callRecord'
import { JOIN_ROW } from './key'
import type {
  ArticleLink,
  DecodedCustom,
  QuoteLink,
  ReminderNotice,
  ReportAuditNotice,
  ReportLink,
  TopicReplyNotice,
  UserCardInfo,
} from './cards'

export type * from './cards'

const readTopicReply = recordOf<TopicReplyNotice>({ topicId: text, topicTile: text })
const readReminder = recordOf<ReminderNotice>({ ndsInfo: text })
const readAudit = recordOf<ReportAuditNotice>({
  offerId: text,
  auditStatus: optional(number),
  goodsInfo: text,
  msgContent: text,
})
const readUserCard = recordOf<UserCardInfo>({
  userId: text,
  nickName: text,
  groupName: text,
  groupPosition: text,
})
const readArticle = recordOf<ArticleLink>({ id: text, title: text, content: text })
const readReport = recordOf<ReportLink>({ id: text, title: text, time: text })
const readQuote = recordOf<QuoteLink>({
  title: text,
  skuCode: text,
  latestMarketPriceDesc: text,
  countryDesc: text,
  plantNo: text,
  entrance: number,
  adValueDesc: text,
  adRatioDesc: text,
  isAdValue: number,
})
const readOrder = recordOf({ title: text, imageUrl: webAddress, price: number })

function expectRecord(value: unknown) {
  if (!isRecord(value)) throw new TypeError('no record')
  return value
}

const parseRecord = (json: unknown) => expectRecord(JSON.parse(text(json)))

/** Every custom message in a chat with a system account is its notice, whatever `customMsg` says. */
function decodeNotice({ userId, userName, cloudCustomData }: TimMessage): DecodedCustom | undefined {
  switch (userId) {
    case NoticeAccount.topicReplies: {
      const info = readTopicReply(parseRecord(cloudCustomData))
      return { type: 'topic', text: info.topicTile, info }
    }
    case NoticeAccount.approvals: {
      const info = readAudit(parseRecord(cloudCustomData))
      return { type: 'policy', text: text(parseRecord(info.msgContent).Text), info }
    }
    case NoticeAccount.priceReminders:
      return { type: 'remind', text: userName, info: readReminder(parseRecord(cloudCustomData)) }
    default:
      return undefined
  }
}

function decodeCard({ customElem, payload }: TimMessage): DecodedCustom {
  const card = JSON.parse(customElem!.customMsg) as Record<string, unknown>
  const { data, extension } = card
  switch (data) {
    case 'order': {
      const order = readOrder(parseRecord(payload?.extension))
      return { type: data, name: 'custom', ...order, description: payload?.description ?? '' }
    }
    case 'usercard':
      return { type: data, text: '[用户名片]', info: readUserCard(parseRecord(extension)) }
    case 'news':
      return { type: data, text: '[新闻]', info: readArticle(expectRecord(extension)) }
    case 'videos':
      return { type: data, text: '[视频]', info: readArticle(expectRecord(extension)) }
    case 'report':
      return { type: data, text: '[研报]', info: readReport(expectRecord(extension)) }
    case 'quot':
      return { type: data, text: '[行情]', info: readQuote(expectRecord(extension)) }
    case 'quoncode':
      return { type: data, text: '[码单]', info: text(extension) }
    case 'product':
      return { type: data, text: '[求购/报盘]', info: text(extension) }
  }
  const signal: unknown = typeof data === 'string' ? JSON.parse(data) : data
  if (typeof data === 'string' && signal === null) throw new TypeError('no record')
  if (isRecord(signal) && signal.businessID === 'av_call') return decodeCall(card)
  return { type: 'notSupport', text: '[自定义消息]' }
}

function decode(message: TimMessage): DecodedCustom {
  const notice = decodeNotice(message)
  if (notice) return notice
  const { customMsg, extension } = message.customElem!
  if (customMsg === 'group_create') return { type: 'group_create', text: extension }
  if (message.msgId !== JOIN_ROW) return decodeCard(message)
  const { joinList } = parseRecord(extension)
  if (!Array.isArray(joinList)) throw new TypeError('no list')
  return {
    type: 'joinMember',
    text: `有${joinList.length}人想要加入`,
    joinList: listOf(readGroupApplication)(joinList),
  }
}

/** What a custom message shows, as a list of exactly one entry. Never throws: what can't be read is `notSupport`. */
export function parseCustom(message: TimMessage): [DecodedCustom] {
  try {
    return [decode(message)]
  } catch {
    return [{ type: 'notSupport', text: '[问题消息]' }]
  }
}
