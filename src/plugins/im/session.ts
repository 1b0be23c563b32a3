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
  type TimMessageEvent,
  type TimSdkEvent,
  type TimTarget,
  type TimUserProfile,
} from './types'
import type { Draft } from './errands'
import { openOutbox } from './outbox'
import { pathsOf, withPaths, type FilePaths } from './ownFiles'
import { conversationOf, inListOrder, openPhoneCopy } from './phoneCopy'
import type { Answer, Args, Push } from './protocol'
import { createReader } from './reading'
import { after, lost, type Service } from './service'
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

export async function openSession({ service, userId, userSig, emit, onSdkEvent }: SessionOptions) {
  const vault = await openVault(userId)
  const [copy, keptProfile, keptProgress, keptDevice, friends] = await Promise.all([
    openPhoneCopy(vault),
    vault.get<TimUserProfile>('meta', 'profile'),
    vault.get<{ epoch: string; seq: number }>('meta', 'progress'),
    vault.get<string>('meta', 'device'),
    vault.get<TimFriendInfo[]>('meta', 'friends'),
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
    findOriginal: copy.find,
    onChanged(msg) {
      // A line that has gone silent is replaced.
      if (msg.status === MessageStatus.waiting) connection.check()
      emit('message', { type: 'onMessageQueued', msg })
    },
    onSent(message, record) {
      const { createMessageId } = message
      const paths = pathsOf(message)
      if (paths.path) files.set(record.msgId, paths)
      emit('message', { type: 'onMessageSent', createMessageId, msg: withPaths(record, paths) })
    },
    onDeleted(msgId) {
      // A silent line is replaced here, too, as the message may have to be taken back.
      connection.check()
      emit('message', { type: 'onMessageDeleted', msgId })
      tellConversations([])
    },
    async onRestored(msg) {
      const events: Push['events'] = [['message', { type: 'onRecvNewMessage', msg }]]
      const push = { seq: progress.seq, events, conversations: [], removed: [], isCaughtUp: false }
      await copy.apply(push, ['meta', 'progress', progress])
      onNewer()
      onSdkEvent({ type: 'onDeletionRefused', msg })
    },
  })

  const onNewer = () => emit('conversation', { type: 'onSyncServerFinish' })
  const reader = createReader({ vault, copy, outbox, connection, files, friends, onNewer })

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
        if (!outbox.acknowledge(event.msg))
          emit('message', { ...event, msg: reader.copyForScreen(event.msg) })
      } else emit(channel, event as never)
    }
    // A deleted message can arrive late, and the vendor's service tells that by its list alone.
    for (const { lastMessage } of push.conversations)
      if (lastMessage?.status === MessageStatus.sent && outbox.isWithdrawn(lastMessage))
        outbox.acknowledge(lastMessage)
    if (push.conversations.length || push.removed.length) tellConversations(push.conversations)
    if (!push.isCaughtUp || isSynced) return
    isSynced = true
    reportFirst({ code: TimCode.ok })
    onNewer()
    void reader.warmUp()
  }

  const tellConversations = (changed: TimConversation[]) =>
    emit('conversation', { type: 'onConversationChanged', conversationList: changed.map(present) })

  /** A conversation as the user has left it, also while the service does not know that yet. */
  function present(conversation: TimConversation): TimConversation {
    const { conversationId, lastMessage, unreadCount } = conversation
    const [waiting] = outbox.of(conversationId)
    // An unsent message does not hide what has been said since.
    const isOutdated =
      waiting && waiting.status !== MessageStatus.sending && waiting.time < (lastMessage?.time ?? 0)
    const isRead = lastMessage && outbox.readTo(conversationId) === lastMessage.msgId
    const last = waiting && !isOutdated ? waiting : lastMessage
    return {
      ...conversation,
      unreadCount: isRead ? 0 : unreadCount,
      // In a chat of two, the vendor's list does not name the writer.
      lastMessage: last?.isSelf ? { ...last, userName: last.userName || profile.userName } : last,
    }
  }

  const conversations = () =>
    inListOrder([...copy.conversations.values(), ...reader.listBegun()].map(present))

  const conversation = (id: string) => conversations().find(({ conversationId }) => conversationId === id)

  function markRead(conversationId: string) {
    const kept = copy.conversations.get(conversationId)
    const upTo = kept?.lastMessage?.msgId
    if (!upTo || !present(kept).unreadCount) return
    outbox.markRead(conversationId, upTo)
    tellConversations([kept])
  }

  function send(draft: Draft, target: TimTarget) {
    const sent = outbox.add({ ...draft, ...target }, target)
    const changed = conversation(conversationOf(target))
    if (changed) tellConversations([changed])
    return sent
  }

  /** Accepts at once when the phone knows the user, else with the first sync; it waits this long for that. */
  const whenSynced = (ms: number) =>
    progress.epoch
      ? Promise.resolve<TimAnswer>({ code: TimCode.ok })
      : Promise.race([first, after(ms).then(() => lost)])

  // What they forward may lie in any chat.
  if (outbox.hasForwards()) await Promise.all([...copy.conversations.keys()].map(copy.readRest))
  connection.start()

  return {
    userId,
    call,
    outbox,
    send,
    resend: outbox.retry,
    markRead,
    readHistory: reader.readHistory,
    findFiles: reader.findFiles,
    listFriends: reader.listFriends,
    findUsers: (users: Args<'getUsersInfo'>) => reader.findUsers(users, profile),
    profile: () => profile,
    changeProfile: (fields: Partial<TimUserProfile>) => void (profile = { ...profile, ...fields }),
    conversations,
    conversation,
    listUnsent: async () =>
      (await outbox.waiting()).map(({ conversationId, kind }) => {
        const showName = conversation(conversationId)?.showName ?? ''
        return { conversationId, showName, isDeleted: kind === 'withdraw' }
      }),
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
