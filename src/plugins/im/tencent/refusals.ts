import { TimCode, type TimAnswer } from '../types'

/** The SDK's own codes for a line that is away, or not there yet. */
const LINE_CODES = [2800, 2801, 2805, 2999, 3000]
/** The signature is missing, malformed, expired, or somebody else's. */
const SIGNATURE_CODES = [3004, 70001, 70002, 70003, 70005, 70009, 70013, 70014, 70016, 70052]
/** The service is overloaded or late, and asks to be tried again. */
const BUSY_CODES = new Set([2996, 10006, 10023, 60007, 60008, 60011, 60018, 60019, 70169, 70202, 70500])

export const isBusy = (sdkCode = 0) => BUSY_CODES.has(sdkCode)

/** The app sends nothing else that the service could call invalid. */
const TOO_LONG = '内容过长'

/** The SDK's texts come from the vendor's hosts, in English, and often too late. */
const texts: Record<number, string> = {
  [TimCode.tooManyMessages]: '一次最多删除30条消息',
  [TimCode.badMessage]: '消息不存在',
  [TimCode.notLoggedIn]: '未登录',
  [TimCode.badSignature]: '登录签名无效',
  [TimCode.noConnection]: '网络连接不可用',
  [TimCode.noRight]: '没有权限',
  [TimCode.groupDissolved]: '群组已解散',
  [TimCode.alreadyMember]: '用户已经是群成员',
  [TimCode.waitsForConsent]: '已提交，等待群管理员确认',
  [TimCode.revokeTooLate]: '消息已超过撤回时限',
  2252: '不支持此格式的图片，请换成 JPG 或 PNG',
  2253: '图片过大，无法发送',
  2301: '语音过大，无法发送',
  2351: '视频过大，无法发送',
  2352: '不支持此格式的视频',
  2300: '语音上传失败',
  2350: '视频上传失败',
  2100: '消息发送失败',
  2710: '分组已存在',
  2711: '分组不存在',
  2716: '好友申请不存在',
  2996: '操作过于频繁，请稍后再试',
  10004: TOO_LONG,
  10009: '群主需先转让群组',
  10015: '群组不存在',
  10017: '你已被禁言',
  10021: '群组已存在',
  10037: '加入的群组数量已达上限',
  10038: '群成员数量已达上限',
  20003: '用户不存在',
  20007: '对方拒收了你的消息',
  20009: '你和对方还不是好友',
  20010: '你和对方还不是好友',
  30001: TOO_LONG,
  30003: '请求的用户账号不存在',
  30010: '好友列表已达上限',
  30014: '对方好友列表已达上限',
  30515: '对方在你的黑名单中',
  30516: '对方不允许添加',
  30525: '你在对方黑名单中',
  40001: TOO_LONG,
  60013: '即时通讯未开通，请联系管理员',
  60020: '即时通讯未开通，请联系管理员',
  70020: '即时通讯未开通，请联系管理员',
  80001: '消息含有敏感内容，未能发送',
  80002: '消息内容过长',
}

/** What the app is told instead of the service's code. */
const appCodes: Record<number, number> = {
  2024: TimCode.notLoggedIn,
  // The app means somebody by it who waits for consent.
  10014: 10038,
  10031: TimCode.revokeTooLate,
}

function toAppCode(code: number) {
  if (LINE_CODES.includes(code)) return TimCode.noConnection
  if (SIGNATURE_CODES.includes(code)) return TimCode.badSignature
  return appCodes[code] ?? code
}

/** An answer that refuses; without a text of ours the caller says what failed. */
export const refused = (code: number): TimAnswer & { errMsg: string } => ({ code, errMsg: texts[code] ?? '' })

/** The same for what the SDK has thrown. */
export const refusedBy = ({ code = TimCode.badMessage }: { code?: number }) => refused(toAppCode(code))
