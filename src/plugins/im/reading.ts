/** What a screen reads of a chat: at once what the phone has of it, then what the service adds. */
import type { openOutbox } from './outbox'
import type { FilePaths } from './ownFiles'
import { conversationOf, inListOrder, MOST_KEPT, type openPhoneCopy } from './phoneCopy'
import type { Answer, Args } from './protocol'
import { after, type Connection } from './service'
import {
  ConversationType,
  ReceiveOpt,
  TimCode,
  type TimAnswer,
  type TimConversation,
  type TimFriendInfo,
  type TimMessage,
  type TimUserProfile,
} from './types'
import type { Vault } from './vault'

/** How long a screen waits for the service when the phone has something to show. */
const READING_WAIT_MS = 3000
const WARM_CHATS = 15
const PAGE = 30

interface Sources {
  vault: Vault
  copy: Awaited<ReturnType<typeof openPhoneCopy>>
  outbox: Awaited<ReturnType<typeof openOutbox>>
  connection: Connection
  /** Where the files of messages can be read. */
  files: Map<string, FilePaths>
  /** As the phone has kept them. */
  friends?: TimFriendInfo[]
  /** An open chat then reads again. */
  onNewer: () => void
}

export function createReader({ vault, copy, outbox, connection, files, friends, onNewer }: Sources) {
  const { call, isReady } = connection

  /** Screens mark and change what they are given: each gets a record of its own. */
  function copyForScreen(message: TimMessage): TimMessage {
    const { msgId, imageElem, soundElem, videoElem } = message
    const path = imageElem?.imageList[0]?.url ?? soundElem?.url ?? videoElem?.url
    if (path && !files.has(msgId)) files.set(msgId, { path, snapshotPath: videoElem?.snapshotUrl ?? '' })
    return { ...message }
  }

  async function loadPage({ conversationId, count, msgId }: Args<'getHistory'>) {
    const known = await copy.readRest(conversationId)
    // As much as the phone keeps, where it may have missed something.
    const args = { conversationId, count: msgId || !known.length ? count : Math.max(count, MOST_KEPT), msgId }
    return call('getHistory', args, {
      take({ msgs }) {
        msgs?.forEach(outbox.acknowledge)
        return msgs && copy.keepPage(args, msgs, known)
      },
    })
  }

  async function readHistory(args: Args<'getHistory'>): Promise<Answer<'getHistory'>> {
    const { conversationId, count, msgId } = args
    // Nothing older than a message that waits in an otherwise empty chat.
    if (msgId && outbox.has(msgId)) return { code: TimCode.ok, msgs: [] }
    const give = (msgs: TimMessage[]) => {
      // Another window may have heard that it arrived, and kept it.
      for (const msg of msgs) if (outbox.has(msg.createMessageId ?? '')) outbox.acknowledge(msg)
      const waiting = msgId ? [] : outbox.of(conversationId)
      const kept = msgs.map(msg => (outbox.isWithdrawn(msg) ? { ...msg, isDeleted: true } : msg))
      return { code: TimCode.ok, msgs: [...waiting, ...kept].map(copyForScreen) }
    }
    const kept = await copy.readPage(conversationId, count, msgId)
    if (kept) return give(kept)
    const rest = msgId ? [] : await copy.readRest(conversationId)
    const isBegun = !msgId && outbox.of(conversationId).length > 0
    const wait = rest.length || isReady() ? READING_WAIT_MS : 0
    const loading = loadPage(args)
    const answer = await Promise.race([loading, ...(rest.length || isBegun ? [after(wait)] : [])])
    if (!answer) void loading.then(({ msgs }) => msgs && onNewer())
    if (answer?.msgs)
      return give((await copy.readPage(conversationId, count, msgId)) ?? answer.msgs.slice(0, count))
    return rest.length || isBegun || !answer ? give(rest) : answer
  }

  /** People seldom change: what the phone has of them stands in for a service that is not heard. */
  async function orKept<Given extends TimAnswer>(asked: Promise<Given>, kept: Given) {
    const answer = await Promise.race([asked, after(isReady() ? READING_WAIT_MS : 0)])
    return answer?.code === TimCode.ok ? answer : kept
  }

  async function listFriends(): Promise<Answer<'getFriendList'>> {
    const asked = call('getFriendList', undefined as never)
    void asked.then(({ friendList }) => {
      if (!friendList) return
      friends = friendList
      void vault.write([['meta', 'friends', friendList]])
    })
    return friends ? orKept(asked, { code: TimCode.ok, friendList: friends }) : asked
  }

  async function findUsers(
    { userIdList }: Args<'getUsersInfo'>,
    own: TimUserProfile,
  ): Promise<Answer<'getUsersInfo'>> {
    const asked = call('getUsersInfo', { userIdList })
    const known = [own, ...(friends ?? []).map(({ userFullInfo }) => userFullInfo)]
    const members = userIdList.flatMap(id => known.find(({ userId }) => userId === id) ?? [])
    return members.length === userIdList.length ? orKept(asked, { code: TimCode.ok, members }) : asked
  }

  /** Chats that the service does not know yet: their first words wait here. */
  const listBegun = () =>
    (friends ?? []).flatMap(({ userId, friendRemark, userFullInfo }): TimConversation[] => {
      const conversationId = conversationOf({ userId })
      if (copy.conversations.has(conversationId) || !outbox.messagesIn(conversationId).length) return []
      const { userName, userAvatar: avatar } = userFullInfo
      const settings = { unreadCount: 0, isPinned: false, recvOpt: ReceiveOpt.notify }
      const type = ConversationType.person
      return [{ conversationId, type, userId, showName: friendRemark || userName, avatar, ...settings }]
    })

  /** The newest page of the chats at the top of the list, so that they open at once. */
  async function warmUp() {
    void listFriends()
    for (const { conversationId } of inListOrder(copy.conversations.values()).slice(0, WARM_CHATS)) {
      if (!isReady()) return
      if (!(await copy.readPage(conversationId, PAGE))) await loadPage({ conversationId, count: PAGE })
    }
  }

  async function findFiles(msgId: string) {
    if (!files.has(msgId)) {
      const { msg } = await call('getMessage', { msgId })
      if (msg) copyForScreen(msg)
    }
    return files.get(msgId)
  }

  return { copyForScreen, readHistory, listFriends, findUsers, listBegun, findFiles, warmUp }
}
