/** What custom messages carry, card by card. */
import type { Id } from '../../api/envelope'
import type { TimGroupApplication } from '../../plugins/im/types'

/** The JSON text in `customMsg`. Cards written in the chat carry `extension` as JSON text, shared links as a record. */
export interface ShareCardPayload {
  data: string
  extension: unknown
}

/** One that this app writes. */
export interface ShareCard<Link> extends ShareCardPayload {
  extension: Link
}

/** Account 10002: somebody replied to the user's topic. */
export interface TopicReplyNotice {
  topicId: string
  topicTile: string
}

/** Account 10003: a sales report waits for the user, or the user's own was decided. */
export interface ReportAuditNotice {
  offerId: string
  /** 30 approved, 20 rejected; absent while the report waits. */
  auditStatus?: number
  goodsInfo: string
  /** JSON text with the notice in `Text`. */
  msgContent: string
}

/** Account 10004. */
export interface ReminderNotice {
  ndsInfo: string
}

/**
 * Whose card it is. This and the links below are their sender's words, until the gateway has confirmed them; its pictures
 * are not read at all: their host would learn who reads the message, and when.
 */
export interface UserCardInfo {
  userId: string
  nickName: string
  groupName: string
  groupPosition: string
}

/** An article (`news`) or a video (`videos`). */
export interface ArticleLink {
  id: Id
  title: string
  content: string
  image?: string
}

export interface ReportLink {
  id: Id
  title: string
  time: string
}

export interface QuoteLink {
  title: string
  skuCode: string
  latestMarketPriceDesc: string
  countryDesc: string
  plantNo: string
  /** 1 spot, 2 futures, 3 principal product, 4 watch-list item. */
  entrance: number
  adValueDesc: string
  adRatioDesc: string
  /** 1 fall, 2 rise. */
  isAdValue: number
}

export interface CallRecord {
  status?: 'end' | 'change' | 'send' | 'cancel' | 'call' | 'reject' | 'not'
  /** The length of an ended call, as hours, minutes and seconds. */
  time?: string
  /** 1 audio, 2 video. */
  callType?: number
}

interface Cards {
  topic: { info: TopicReplyNotice }
  policy: { info: ReportAuditNotice }
  remind: { info: ReminderNotice }
  group_create: object
  joinMember: { joinList: TimGroupApplication[] }
  order: { name: 'custom'; title: string; imageUrl: string; price: number; description: string }
  usercard: { info: UserCardInfo }
  news: { info: ArticleLink }
  videos: { info: ArticleLink }
  report: { info: ReportLink }
  quot: { info: QuoteLink }
  /** JSON text with `codeId`. */
  quoncode: { info: string }
  /** JSON text of the offer or buy request. */
  product: { info: string }
  c2cCalling: CallRecord
  groupCalling: CallRecord
  notSupport: object
}

export type CardType = keyof Cards

/** A custom message as a card can draw it; `text` is the line that stands for it elsewhere. */
export type DecodedCustom = {
  [Type in CardType]: { type: Type; text?: string } & Cards[Type]
}[CardType]

export type DecodedOf<Type extends CardType> = Extract<DecodedCustom, { type: Type }>
