/** What the vendor's documentation and its package limit. Lengths are in bytes: a Chinese character has three. */
import { MsgType } from '../../../src/plugins/im/tencent/sdk.ts'

const MB = 1024 * 1024
const MESSAGE_BYTES = 12 * 1024
export const GROUP_MESSAGES_A_SECOND = 40
export const LISTED_CHATS = 100
/** Of the plan that everybody begins with. */
export const MOST_MEMBERS = 20
export const MOST_GROUPS = 50

export const [GROUP_IS_FULL, TOO_MANY_GROUPS, TOO_MANY_MEMBERS] = [10014, 10037, 10038]
const [WRONG_GROUP, WRONG_FRIEND, WRONG_PROFILE, TOO_LONG] = [10004, 30001, 40001, 80002]

/** The longest texts of each operation, and the code that refuses more. */
const texts: Record<string, [code: number, lengths: Record<string, number>]> = {
  createGroup: [WRONG_GROUP, { name: 30 }],
  updateGroupProfile: [WRONG_GROUP, { name: 30, introduction: 240, notification: 300 }],
  updateMyProfile: [WRONG_PROFILE, { nick: 500, selfSignature: 500, avatar: 500 }],
  addFriend: [WRONG_FRIEND, { wording: 256, remark: 96 }],
  acceptFriendApplication: [WRONG_FRIEND, { remark: 96 }],
  updateFriend: [WRONG_FRIEND, { remark: 96 }],
  createFriendGroup: [WRONG_FRIEND, { name: 30 }],
  renameFriendGroup: [WRONG_FRIEND, { newName: 30 }],
}

const bytesIn = (value: unknown) =>
  new TextEncoder().encode(typeof value === 'string' ? value : (JSON.stringify(value) ?? '')).length

/** The code of the refusal, here and below. */
export function refuseTexts(operation: string, args: unknown) {
  const [code, lengths] = texts[operation] ?? [0, {}]
  const fields = Object(args) as Record<string, unknown>
  return Object.entries(lengths).some(([name, most]) => bytesIn(fields[name]) > most) ? code : undefined
}

export const refuseMessage = (parts: unknown[]) =>
  parts.reduce<number>((sum, part) => sum + bytesIn(part), 0) > MESSAGE_BYTES ? TOO_LONG : undefined

interface FileLimit {
  endings?: string[]
  wrongEnding?: number
  most: number
  tooLarge: number
}
const files: Record<string, FileLimit> = {
  [MsgType.image]: {
    endings: ['jpg', 'jpeg', 'gif', 'png', 'bmp', 'image', 'webp'],
    wrongEnding: 2252,
    most: 20 * MB,
    tooLarge: 2253,
  },
  [MsgType.sound]: { most: 20 * MB, tooLarge: 2301 },
  [MsgType.video]: {
    endings: ['mp4', 'quicktime', 'mov', 'video'],
    wrongEnding: 2352,
    most: 100 * MB,
    tooLarge: 2351,
  },
}

export function refuseFile(type: string, { name, size }: File) {
  const { endings, wrongEnding, most, tooLarge } = files[type]!
  const ending = name.slice(name.lastIndexOf('.') + 1).toLowerCase()
  if (endings && !endings.includes(ending)) return wrongEnding
  return size > most ? tooLarge : undefined
}
