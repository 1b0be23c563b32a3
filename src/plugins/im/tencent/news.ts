/** What the SDK tells, in the words of the session. For most things it tells the whole list: what has changed is found here. */
import type { Conversation, Friend, FriendApplication, Group } from '@tencentcloud/chat'
import { SHORTEST_HISTORY_S } from '../phoneCopy'
import type { Push, TimelineEvent } from '../protocol'
import type { ConnectionHooks } from '../service'
import type { TimConversation, TimGroupEvent, TimGroupInfo } from '../types'
import {
  fromApplication,
  fromConversation,
  fromFriend,
  fromGroup,
  fromMessage,
  fromSdkConversation,
  type SdkMessage,
} from './convert'
import { ConvType, MsgType } from './sdk'

/** `operationType` of the notices in the system's conversation. */
const NOTICE = { joinRequest: 1, accepted: 2, removed: 4, dissolved: 5, invited: 7 }

/** How many chats the service lists in its smallest plan. */
const MOST_LISTED = 100

/** How long a message can be taken back. A phone that was away is not told of it. */
const REVOCABLE_S = 120

/** Remembers a list, and says what differs in the next one. */
function createComparison<Item>(idOf: (item: Item) => string) {
  let known = new Map<string, string>()
  return {
    forget: (id: string) => known.delete(id),
    compare(items: Item[]) {
      const next = new Map(items.map(item => [idOf(item), JSON.stringify(item)]))
      const before = known
      known = next
      return {
        added: items.filter(item => !before.has(idOf(item))),
        changed: items.filter(
          item => before.has(idOf(item)) && before.get(idOf(item)) !== next.get(idOf(item)),
        ),
        removed: [...before.keys()].filter(id => !next.has(id)),
      }
    },
  }
}

const idOf = ({ conversationId }: TimConversation) => conversationId

const friendEvents = (events: (Extract<TimelineEvent, ['friend', unknown]>[1] | false)[]): Partial<Push> => ({
  events: events.flatMap((event): TimelineEvent[] => (event ? [['friend', event]] : [])),
})

export function createNews(
  me: string,
  { listKept, readKept }: Pick<ConnectionHooks, 'listKept' | 'readKept'>,
  push: (news: Partial<Push>) => Promise<unknown>,
) {
  const remarks: Record<string, string> = {}
  const chats = createComparison(idOf)
  const people = createComparison<ReturnType<typeof fromFriend>>(({ userId }) => userId)
  const requests = createComparison<ReturnType<typeof fromApplication>>(
    ({ userId, type }) => `${type}${userId}`,
  )
  /** As it was told last. */
  let latest: Conversation[] = []
  /** After each login it comes in pages. */
  let isWhole = false
  let unreadRequests = 0
  let isFirstFriends = true

  /** What a tip or a notice means for the screens that show the group. */
  function groupEventsOf({ type, payload, conversationID }: SdkMessage): TimGroupEvent[] {
    const { operationType, groupProfile } = payload as {
      operationType: number
      groupProfile?: { groupID: string }
    }
    const groupId = groupProfile?.groupID ?? conversationID.slice(ConvType.group.length)
    if ((type as string) === MsgType.groupNotice) {
      if (operationType === NOTICE.joinRequest) return [{ type: 'onReceiveJoinApplication', groupId }]
      if (operationType === NOTICE.dissolved) return [{ type: 'onGroupDismissed', groupId }]
      const isMembership = [NOTICE.accepted, NOTICE.removed, NOTICE.invited].includes(operationType)
      return isMembership ? [{ type: 'onMemberListChanged', groupId }] : []
    }
    return (type as string) === MsgType.groupTip ? [{ type: 'onMemberListChanged', groupId }] : []
  }

  const groupInfos = new Map<string, TimGroupInfo>()

  /** Which fields of a group are others than before. */
  function groupChangesOf(info: TimGroupInfo): TimGroupEvent[] {
    const { groupId } = info
    const before = groupInfos.get(groupId)
    groupInfos.set(groupId, info)
    if (!before) return []
    const textOf = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))
    const changeInfoList = Object.entries(info)
      .map(([key, value]) => ({ key, value: textOf(value) }))
      .filter(({ key, value }) => value !== textOf(before[key as keyof TimGroupInfo]))
    const isMembership = changeInfoList.some(({ key }) => ['memberCount', 'owner'].includes(key))
    return [
      ...(isMembership ? [{ type: 'onMemberListChanged' as const, groupId }] : []),
      ...(changeInfoList.length ? [{ type: 'onGroupInfoChanged' as const, groupId, changeInfoList }] : []),
    ]
  }

  const readList = (list: Conversation[]) =>
    list
      .filter(({ conversationID }) => conversationID !== ConvType.system)
      .map(conversation => fromConversation(conversation, me, remarks))
      .filter(({ lastMessage }) => lastMessage)

  /** Of the chats that the phone has, those that the user has deleted elsewhere, and not merely the service's list left out. */
  function findDeleted(listed: TimConversation[]) {
    const times = listed.flatMap(({ isPinned, lastMessage }) => (isPinned ? [] : lastMessage!.time))
    const oldest = listed.length < MOST_LISTED ? 0 : Math.min(...times)
    const end = Math.max(oldest, Date.now() / 1000 - SHORTEST_HISTORY_S)
    const ids = new Set(listed.map(idOf))
    return listKept().filter(chat => !ids.has(idOf(chat)) && (chat.lastMessage?.time ?? 0) > end)
  }

  /** Chats whose kept messages would hide what has been said or taken back since. */
  async function findOutdated(listed: TimConversation[]) {
    const kept = await Promise.all(listed.map(({ conversationId }) => readKept(conversationId)))
    const lastHeard = Math.max(0, ...kept.map(([newest]) => newest?.time ?? 0))
    return listed.filter(({ lastMessage }, place) => {
      const [newest] = kept[place]!
      // The phone may have read the chat before anything was said there.
      if (!newest) return true
      const isLast = newest.time === lastMessage!.time && newest.sender === lastMessage!.sender
      // Addresses of files can carry a key that ends with the login.
      const hasKeys = JSON.stringify(kept[place]).includes('authKey=')
      return !isLast || hasKeys || newest.time + REVOCABLE_S >= lastHeard
    })
  }

  return {
    remarks,
    lose: () => void (isWhole = false),
    takeList: (list: Conversation[]) => void (latest = list),
    forget(conversationId: string) {
      chats.forget(conversationId)
      return conversationId
    },

    messages: (list: SdkMessage[]) =>
      push({
        events: list.flatMap((message): TimelineEvent[] => {
          const isNotice = message.conversationID === ConvType.system
          const told: TimelineEvent[] = isNotice
            ? []
            : [['message', { type: 'onRecvNewMessage', msg: fromMessage(message, me, remarks) }]]
          return [...told, ...groupEventsOf(message).map((event): TimelineEvent => ['group', event])]
        }),
      }),

    revoked: (list: SdkMessage[]) =>
      push({
        events: list.map((message): TimelineEvent => {
          const { msgId } = fromMessage(message, me, remarks)
          const conversationId = fromSdkConversation(message.conversationID)
          return ['message', { type: 'onRecvMessageRevoked', msgId, conversationId }]
        }),
      }),

    /** After a login or a lost line: only this list tells what came meanwhile. */
    async snapshot(): Promise<Partial<Push>> {
      const outdated = await findOutdated(readList(latest))
      // It can have changed meanwhile.
      const listed = readList(latest)
      chats.compare(listed)
      isWhole = true
      return {
        conversations: listed,
        removed: findDeleted(listed).map(idOf),
        outdated: outdated.map(idOf),
        isCaughtUp: true,
      }
    },

    conversations(list: Conversation[]) {
      latest = list
      const listed = readList(list)
      const { added, changed } = chats.compare(listed)
      const removed = isWhole ? findDeleted(listed).map(idOf) : []
      return added.length + changed.length + removed.length
        ? push({ conversations: [...added, ...changed], removed })
        : Promise.resolve()
    },

    groups(list: Group[]) {
      const infos = list.map(fromGroup)
      const left = [...groupInfos.keys()].filter(id => !infos.some(({ groupId }) => groupId === id))
      for (const id of left) groupInfos.delete(id)
      const events = [
        ...infos.flatMap(groupChangesOf),
        ...left.map((groupId): TimGroupEvent => ({ type: 'onMemberListChanged', groupId })),
      ]
      if (events.length) void push({ events: events.map((event): TimelineEvent => ['group', event]) })
    },

    friends(list: Friend[]) {
      const { added, changed, removed } = people.compare(list.map(fromFriend))
      for (const { userId, friendRemark } of [...added, ...changed]) remarks[userId] = friendRemark
      for (const userId of removed) delete remarks[userId]
      const isFirst = isFirstFriends
      isFirstFriends = false
      if (isFirst) return
      void push(
        friendEvents([
          added.length > 0 && { type: 'onFriendListAdded', infoList: added },
          removed.length > 0 && { type: 'onFriendListDeleted', userIdList: removed },
          changed.length > 0 && { type: 'onFriendInfoChanged', infoList: changed },
        ]),
      )
    },

    applications({
      friendApplicationList,
      unreadCount,
    }: {
      friendApplicationList: FriendApplication[]
      unreadCount: number
    }) {
      const { added, removed } = requests.compare(friendApplicationList.map(fromApplication))
      const isRead = unreadCount < unreadRequests
      unreadRequests = unreadCount
      void push(
        friendEvents([
          added.length > 0 && { type: 'onFriendApplicationListAdded', applicationList: added },
          removed.length > 0 && {
            type: 'onFriendApplicationListDeleted',
            userIdList: removed.map(key => key.slice(1)),
          },
          isRead && { type: 'onFriendApplicationListRead' },
        ]),
      )
    },
  }
}
