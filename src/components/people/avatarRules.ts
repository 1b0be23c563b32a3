/** Which fields of a record hold its picture and its name. */
import { NoticeAccount } from '@/plugins/im/types'

type Fields = Record<string, unknown>

const userOf = (record: Fields) => (record.userFullInfo ?? {}) as Fields

/** For each kind of record its picture, and its names in the order in which they count. */
const kinds: Record<string, (record: Fields) => [picture: unknown, ...names: unknown[]]> = {
  contact: record => [userOf(record).userAvatar, record.friendRemark, userOf(record).userName, record.userId],
  conversation: record => [record.avatar, record.showName],
  chat: record => [record.userAvatar, record.friendRemark, record.userName, record.userId, record.sender],
  group: record => [record.groupAvatar, record.groupName, record.groupId],
  invite: record => [record.fromUserAvatar, record.fromUserName, record.fromUser],
  address: record => [record.fromUserAvatar, record.displayName],
  userInfo: record => [record.faceUrl, record.nickName],
}

export interface AvatarFace {
  avatarImg: string
  /** Without a picture its place shows the letter. */
  isImg: boolean
  /** The letter. */
  nickName: string
  showName: string
}

export const SYSTEM_SENDER = '@TIM#SYSTEM'

const hasImg = (address: string) => address.includes('http')

/** Whole characters: an emoji is one. */
const setDefaultAvatar = (name: string) => ([...name][0] ?? '').toLocaleUpperCase()

/** Undefined for a kind of record that has no face. */
export function resolveAvatar(type: string, record: object): AvatarFace | undefined {
  if (!Object.hasOwn(kinds, type)) return undefined
  const [picture, ...names] = kinds[type]!(record as Fields)
  const found = names.find(Boolean) ?? names.find(name => name !== undefined && name !== null)
  const name = found === SYSTEM_SENDER ? '系统消息' : String(found ?? '')
  const avatarImg = String(picture ?? '')
  return {
    avatarImg,
    isImg: hasImg(avatarImg),
    nickName: found === undefined ? 'T' : setDefaultAvatar(name),
    showName: name,
  }
}

/** Topic replies and the approvals of offer reports: they write, but there is nobody to look at. */
const SYSTEM_ACCOUNTS: string[] = [NoticeAccount.topicReplies, NoticeAccount.approvals]

/** Whose card a tap opens; undefined when it opens none. */
export function personToOpen(handleType: string, record: object, serviceUserId: string) {
  const { userId, friendId, sender } = record as Fields
  const id = { detail: userId, friendDetail: friendId, chat: sender || userId }[handleType]
  if (!id || [...SYSTEM_ACCOUNTS, serviceUserId].includes(String(id))) return undefined
  return String(id)
}
