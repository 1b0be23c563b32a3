import { randomBytes, randomUUID } from 'node:crypto'
import type { TimContent, TimelineEvent } from '../../src/plugins/im/protocol.ts'
import type { Frame } from '../../src/plugins/im/socket/frames.ts'
import type { TimGroupApplication, TimGroupInfo, TimUserProfile } from '../../src/plugins/im/types.ts'

/** A message as the service keeps it. Each reader gets a record of his own, made by `messageFor`. */
export interface Message {
  msgId: string
  chat: Chat
  /** Its place in the chat. */
  position: number
  sender: string
  time: number
  content: TimContent
  createMessageId?: string
  isRevoked?: boolean
  deletedBy?: Set<string>
  /** Whom a call has reached: its record is no news to them. */
  knownTo?: Set<string>
  /** The messages inside a merged record, and the record around them. */
  merged?: Message[]
  record?: Message
}

export interface Chat {
  /** Two users, or a group. */
  users?: [string, string]
  groupId?: string
  messages: Message[]
}

/** A chat as one user has it. */
export interface View {
  chat: Chat
  /** The first message that the user may see: after joining the group, after clearing the history. */
  from: number
  /** Where it ended for somebody who left the group. */
  until: number
  /** The first message not read yet. */
  readTo: number
  isPinned: boolean
  recvOpt: number
}

export interface Session {
  device: string
  /** How much of the timeline has gone out. */
  seq: number
  send(frame: Frame): void
  /** Something new stands in the timeline. */
  wake(): void
  close(): void
}

export interface Account {
  profile: Required<TimUserProfile>
  /** The people on this user's list, each with the user's remark. */
  friends: Map<string, string>
  friendGroups: Map<string, Set<string>>
  blackList: Set<string>
  /** By conversation id. */
  views: Map<string, View>
  /** Everything that this user's phones must hear, in order. Events are written out when they leave. */
  timeline: { conversationId?: string; event?: () => TimelineEvent; isCleared?: boolean }[]
  sent: Map<string, Message>
  /** The phone that signed in last. */
  device: string
  sessions: Set<Session>
}

export interface FriendRequest {
  from: string
  to: string
  wording: string
  remark: string
  source: { sourceType?: number | string; sourceId?: number | string; sourceValue?: string }
  time: number
  status: 'pending' | 'accepted' | 'refused'
  isRead: boolean
}

export interface Group {
  info: TimGroupInfo
  /** In the order of joining. */
  members: Map<string, { role: number; mutedUntil: number }>
  chat: Chat
  isDissolved: boolean
}

export interface ImState {
  now: () => number
  /** Identifies this run of the service: a phone with another epoch gets a full sync. */
  epoch: string
  secret: Buffer
  accounts: Map<string, Account>
  chats: Map<string, Chat>
  groups: Map<string, Group>
  messages: Map<string, Message>
  friendRequests: FriendRequest[]
  groupRequests: TimGroupApplication[]
}

export function createImState(now: () => number): ImState {
  return {
    now,
    epoch: randomUUID(),
    secret: randomBytes(32),
    accounts: new Map(),
    chats: new Map(),
    groups: new Map(),
    messages: new Map(),
    friendRequests: [],
    groupRequests: [],
  }
}

/** Makes the account, or changes its profile. The gateway calls it for new users and after a change of name or picture. */
export function saveAccount(im: ImState, profile: Partial<TimUserProfile> & { userId: string }) {
  const known = im.accounts.get(profile.userId)
  if (known) return Object.assign(known.profile, profile) && known
  const account: Account = {
    profile: { userName: '', userAvatar: '', gender: 0, selfSignature: '', allowType: 1, ...profile },
    friends: new Map(),
    friendGroups: new Map(),
    blackList: new Set(),
    views: new Map(),
    timeline: [],
    sent: new Map(),
    device: '',
    sessions: new Set(),
  }
  im.accounts.set(profile.userId, account)
  return account
}

/** Tells the user's phones, now or when they come back. `isCleared`: what was said there before is gone. */
export function tell(
  account: Account | undefined,
  event?: () => TimelineEvent,
  conversationId?: string,
  isCleared = false,
) {
  if (!account) return
  account.timeline.push({ event, conversationId, isCleared })
  for (const session of account.sessions) session.wake()
}
