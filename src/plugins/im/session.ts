/** One user on this phone: what it keeps, what waits to go out, and the connection. */
import type { createEvents } from '@/shell/events'
import {
  MessageStatus,
  TimCode,
  type TimAnswer,
  type TimConversation,
  type TimConversationEvent,
  type TimFriendEvent,
  type TimFriendInfo,
  type TimGroupEvent,
  type TimMessage,
  type TimMessageEvent,
  type TimSdkEvent,
  type TimTarget,
  type TimUserProfile,
} from './types'
import type { Draft } from './errands'
import { openOutbox } from './outbox'
import { pathsOf, withPaths, type FilePaths } from './ownFiles'
import { conversationOf, inListOrder, MOST_KEPT, openPhoneCopy } from './phoneCopy'
import type { Answer, Args, Push } from './protocol'
import { lost, type Service } from './service'
import { openVault } from './vault'

export interface KitEvents {
  message: TimMessageEvent
  conversation: TimConversationEvent
  friend: TimFriendEvent
  group: TimGroupEvent
}

interface SessionOptions {
  service: Service
  userId: string
  userSig: string
  emit: ReturnType<typeof createEvents<KitEvents>>['emit']
  onSdkEvent: (event: TimSdkEvent) => void
}

const FIRST_SYNC_MS = 15_000
const RETRY_SYNC_MS = 3000
/** How long a chat waits for the service when the phone has some of its messages. */
const HISTORY_WAIT_MS = 3000
const WARM_CHATS = 15
const PAGE = 30

const after = (ms: number) => new Promise<undefined>(resolve => setTimeout(resolve, ms))

export async function openSession({ service, userId, userSig, emit, onSdkEvent }: SessionOptions) {
  const vault = await openVault(userId)
  const [copy, keptProfile, keptProgress, keptDevice] = await Promise.all([
    openPhoneCopy(vault),
    vault.get<TimUserProfile>('meta', 'profile'),
    vault.get<{ epoch: string; seq: number }>('meta', 'progress'),
    vault.get<string>('meta', 'device'),
  ])
  let profile = keptProfile ?? { userId, userName: '', userAvatar: '' }
  let progress = keptProgress ?? { epoch: '', seq: 0 }
  let device = keptDevice
  if (!device) {
    device = `${Date.now()}-${Math.random().toString(36).slice(2)}`
    void vault.write([['meta', 'device', device]])
  }
  /** Where the files of messages can be read. */
  const files = new Map<string, FilePaths>()

  const openedAt = performance.now()
  let epoch = ''
  let isResume = false
  let isSynced = false
  let reportFirst: (answer: TimAnswer) => void = () => undefined
  const first = new Promise<TimAnswer>(resolve => (reportFirst = resolve))

  const connection = service.connect({
    signIn: () => ({ userId, userSig, device, isResume, ...progress }),
    onAnswer: takeLogin,
    onPush: takePush,
    onLost: () => outbox.setReady(false),
    onEvent: onSdkEvent,
    listKept: () => [...copy.conversations.values()],
    readKept: copy.readRest,
  })

  const { call } = connection

  const outbox = await openOutbox({
    name: `unsent-${userId}`,
    vault,
    call,
    upload: service.upload,
    onChanged: msg => emit('message', { type: 'onMessageQueued', msg }),
    onSent(message, record) {
      const { createMessageId } = message
      const paths = pathsOf(message)
      if (paths.path) files.set(record.msgId, paths)
      emit('message', { type: 'onMessageSent', createMessageId, msg: withPaths(record, paths) })
    },
    async onRestored(msg) {
      const events: Push['events'] = [['message', { type: 'onRecvNewMessage', msg }]]
      const push = { seq: progress.seq, events, conversations: [], removed: [], isCaughtUp: false }
      await copy.apply(push, ['meta', 'progress', progress])
      // An open chat reads again.
      emit('conversation', { type: 'onSyncServerFinish' })
      onSdkEvent({ type: 'onDeletionRefused', msg })
    },
  })

  function takeLogin(answer: Answer<'login'>) {
    if (answer.code !== TimCode.ok) {
      reportFirst(answer)
      if (answer.code === TimCode.badSignature) onSdkEvent({ type: 'onUserSigExpired' })
      return
    }
    epoch = answer.epoch!
    profile = answer.profile!
    void vault.write([['meta', 'profile', profile]])
    isResume = true
    isSynced = false
    outbox.setReady(true)
  }

  async function takePush(push: Push) {
    progress = { epoch, seq: push.seq }
    await copy.apply(push, ['meta', 'progress', progress])
    for (const [channel, event] of push.events) {
      if (event.type === 'onRecvNewMessage') {
        // An own message is news only when another phone sent it.
        if (!outbox.acknowledge(event.msg)) emit('message', { ...event, msg: copyForScreen(event.msg) })
      } else emit(channel, event as never)
    }
    if (push.conversations.length || push.removed.length) tellConversations(push.conversations)
    if (!push.isCaughtUp || isSynced) return
    isSynced = true
    reportFirst({ code: TimCode.ok })
    emit('conversation', { type: 'onSyncServerFinish' })
    void warmUp()
  }

  const tellConversations = (changed: TimConversation[]) =>
    emit('conversation', { type: 'onConversationChanged', conversationList: changed.map(present) })

  /** The newest page of the chats at the top of the list, so that they open at once. */
  async function warmUp() {
    void listFriends()
    for (const { conversationId } of inListOrder(copy.conversations.values()).slice(0, WARM_CHATS)) {
      if (!connection.isReady()) return
      if (!(await copy.readPage(conversationId, PAGE))) await loadPage({ conversationId, count: PAGE })
    }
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

  /** Screens mark and change what they are given: each gets a record of its own. */
  function copyForScreen(message: TimMessage): TimMessage {
    const { msgId, imageElem, soundElem, videoElem } = message
    const path = imageElem?.imageList[0]?.url ?? soundElem?.url ?? videoElem?.url
    if (path && !files.has(msgId)) files.set(msgId, { path, snapshotPath: videoElem?.snapshotUrl ?? '' })
    return { ...message }
  }

  /** A conversation as the user has left it, also while the service does not know that yet. */
  function present(conversation: TimConversation): TimConversation {
    const { conversationId, lastMessage, unreadCount } = conversation
    const [waiting] = outbox.of(conversationId)
    // What could not be sent hides nothing that has been said since.
    const isOutdated = waiting?.status === MessageStatus.failed && waiting.time < (lastMessage?.time ?? 0)
    const isRead = lastMessage && outbox.readTo(conversationId) === lastMessage.msgId
    return {
      ...conversation,
      unreadCount: isRead ? 0 : unreadCount,
      lastMessage: waiting && !isOutdated ? waiting : lastMessage,
    }
  }

  async function readHistory(args: Args<'getHistory'>): Promise<Answer<'getHistory'>> {
    const { conversationId, count, msgId } = args
    // Nothing older than a message that waits in an otherwise empty chat.
    if (msgId && outbox.has(msgId)) return { code: TimCode.ok, msgs: [] }
    const give = (msgs: TimMessage[]) => {
      const waiting = msgId ? [] : outbox.of(conversationId)
      const kept = msgs.map(msg => (outbox.isWithdrawn(msg) ? { ...msg, isDeleted: true } : msg))
      return { code: TimCode.ok, msgs: [...waiting, ...kept].map(copyForScreen) }
    }
    const kept = await copy.readPage(conversationId, count, msgId)
    if (kept) return give(kept)
    const rest = msgId ? [] : await copy.readRest(conversationId)
    const loading = loadPage(args)
    const answer = await Promise.race([loading, ...(rest.length ? [after(HISTORY_WAIT_MS)] : [])])
    // An open chat reads again what comes later.
    if (!answer) void loading.then(({ msgs }) => msgs && emit('conversation', { type: 'onSyncServerFinish' }))
    if (answer?.msgs)
      return give((await copy.readPage(conversationId, count, msgId)) ?? answer.msgs.slice(0, count))
    return rest.length || !answer ? give(rest) : answer
  }

  function markRead(conversationId: string) {
    const conversation = copy.conversations.get(conversationId)
    const upTo = conversation?.lastMessage?.msgId
    if (!upTo || !present(conversation).unreadCount) return
    outbox.markRead(conversationId, upTo)
    tellConversations([conversation])
  }

  function send(draft: Draft, target: TimTarget) {
    const sent = outbox.add({ ...draft, ...target }, target)
    const conversation = copy.conversations.get(conversationOf(target))
    if (conversation) tellConversations([conversation])
    return sent
  }

  function resend(createMessageId: string) {
    // The line may have gone silent.
    connection.check()
    return outbox.retry(createMessageId)
  }

  /** Friends seldom change: what the phone has of them stands in for a service that is not heard. */
  async function listFriends(): Promise<Answer<'getFriendList'>> {
    const asked = call('getFriendList', undefined as never)
    void asked.then(({ friendList }) => friendList && vault.write([['meta', 'friends', friendList]]))
    const friendList = await vault.get<TimFriendInfo[]>('meta', 'friends')
    if (!friendList) return asked
    const answer = await Promise.race([asked, after(connection.isReady() ? HISTORY_WAIT_MS : 0)])
    return answer?.friendList ? answer : { code: TimCode.ok, friendList }
  }

  async function findFiles(msgId: string) {
    if (!files.has(msgId)) {
      const { msg } = await call('getMessage', { msgId })
      if (msg) copyForScreen(msg)
    }
    return files.get(msgId)
  }

  /** Accepts at once when the phone knows the user, else with the first sync; it waits this long for that. */
  const whenSynced = (ms: number) =>
    progress.epoch
      ? Promise.resolve<TimAnswer>({ code: TimCode.ok })
      : Promise.race([first, after(ms).then(() => lost)])

  connection.start()

  return {
    userId,
    call,
    outbox,
    send,
    resend,
    markRead,
    readHistory,
    listFriends,
    findFiles,
    profile: () => profile,
    changeProfile: (fields: Partial<TimUserProfile>) => void (profile = { ...profile, ...fields }),
    conversations: () => inListOrder([...copy.conversations.values()].map(present)),
    conversation: (id: string) => {
      const kept = copy.conversations.get(id)
      return kept && present(kept)
    },
    listUnsent() {
      const chats = outbox.waiting()
      return [...new Set(chats)].map(id => ({
        conversationId: id,
        showName: copy.conversations.get(id)?.showName ?? '',
        count: chats.filter(other => other === id).length,
      }))
    },
    started: () => whenSynced(FIRST_SYNC_MS),
    /** Before its first sync the phone does not know the conversations. That may take long; then it tries the line again. */
    retrySync() {
      const left = openedAt + FIRST_SYNC_MS - performance.now()
      if (!progress.epoch && left < 0) connection.check()
      return whenSynced(Math.max(left, RETRY_SYNC_MS))
    },
    close() {
      outbox.close()
      connection.stop()
    },
  }
}

export type Session = Awaited<ReturnType<typeof openSession>>
