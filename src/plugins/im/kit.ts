/*
 * Puts one kit object in front of at most one current session. Requests look the session up when
 * they are made, so the same object serves across logins, and requests to the service answer with
 * the not-logged-in code while there is none. Drafts are made here without the service and reach
 * the session by id through sendMessage. Session events fan out to the registered listeners, while
 * SDK events go to the single callback given to initSDK. Login, logout and uninitialising all pass
 * through leave, which drops the session and raises a counter that a pending login compares.
 */
import { nameCall } from '@/api/endpoint'
import { forgetDatabases } from '@/shell/databases'
import { createEvents } from '@/shell/events'
import { LoginStatus, TimCode, type TimKit, type TimSdkEvent, type TimTarget } from './types'
import { createDrafts } from './drafts'
import { served, type Operations } from './protocol'
import { lost, type Service } from './service'
import { openSession, type KitEvents, type Session } from './session'

const done = { code: TimCode.ok }
const notLoggedIn = { code: TimCode.notLoggedIn, errMsg: '未登录' }
const noPush = { code: TimCode.badMessage, errMsg: 'this service has no offline push' }

/** Of more in one request, the vendor's SDK drops the rest without a word. */
const MOST_DELETED = 30

/**
 * A non-empty groupId wins over userId; an empty one counts as absent, so userId '2' with groupId
 * '' gives a target of user '2'.
 */
const targetOf = ({ userId = '', groupId }: { userId?: string; groupId?: string }): TimTarget =>
  groupId ? { groupId } : { userId }

export function createKit(service: Service): TimKit {
  const { on, emit } = createEvents<KitEvents>()
  let tellSdk: (event: TimSdkEvent) => void = () => undefined
  let session: Session | undefined
  let loginStatus: number = LoginStatus.loggedOut
  // Raised by every leave. A login remembers the number it started with, and a different one after
  // an await means that its result must no longer touch the shared state.
  let logins = 0

  // Handed over as a function because the session changes during the kit's life; a profile read
  // once here would stay empty.
  const drafts = createDrafts(() => session?.profile() ?? { userId: '', userName: '', userAvatar: '' })

  function onSdkEvent(event: TimSdkEvent) {
    // The status changes before the callback runs, so a callback that asks getLoginStatus already
    // gets the logged-out value.
    if (event.type === 'onKickedOffline' || event.type === 'onUserSigExpired')
      loginStatus = LoginStatus.loggedOut
    tellSdk(event)
  }

  // The first sync may come after the login has stopped waiting for it.
  on('conversation', ({ type }) => type === 'onSyncServerFinish' && (loginStatus = LoginStatus.loggedIn))

  // Everything up to the await runs in one go, so a call made while the databases are being
  // forgotten already finds no session.
  async function leave(isForgotten: boolean) {
    logins++
    session?.close()
    session = undefined
    loginStatus = LoginStatus.loggedOut
    drafts.clear()
    if (isForgotten) await forgetDatabases()
  }

  // Each operation reads the session at call time, not when this table is built.
  const forwarded = Object.fromEntries(
    served.map(op => [
      op,
      (args: never) => {
        nameCall(op, args)
        return session?.call(op, args) ?? Promise.resolve(notLoggedIn)
      },
    ]),
  ) as unknown as Pick<Operations, (typeof served)[number]>

  const sendNow = (draft: { createMessageId: string }, target: TimTarget) =>
    kit.sendMessage({ createMessageId: draft.createMessageId, ...target })

  const readHistory = (conversationId: string, { count, msgId }: { count: number; msgId?: string }) =>
    session?.readHistory({ conversationId, count, msgId: msgId || undefined }) ?? Promise.resolve(notLoggedIn)

  async function markRead(conversationId: string) {
    if (!session) return notLoggedIn
    session.markRead(conversationId)
    return done
  }

  async function findFile(msgId: string) {
    const found = await session?.findFiles(msgId)
    return found ? { code: TimCode.ok, ...found } : { code: TimCode.badMessage, errMsg: '文件不存在' }
  }

  // The spreads must stay first: methods below such as deleteMessages replace the forwarded ones
  // of the same name, yet still reach them through forwarded.
  const kit: TimKit = {
    ...forwarded,
    ...drafts,

    async initSDK(_settings, onEvent = () => undefined) {
      tellSdk = onEvent
      tellSdk({ type: 'loginTxIm' })
      return done
    },
    async unInitSDK() {
      await leave(false)
      tellSdk = () => undefined
      return done
    },
    async login({ userId, userSig }) {
      // The comparison is made before leave clears the session. Going from user 1 straight to user
      // 2 forgets the databases; logging in again as user 1 keeps them.
      await leave(!!session && session.userId !== userId)
      const own = logins
      loginStatus = LoginStatus.loggingIn
      const opened = await openSession({ service, userId, userSig, emit, onSdkEvent })
      // This session was never stored, so leave could not have closed it; it has to be closed
      // here.
      if (own !== logins) {
        opened.close()
        return notLoggedIn
      }
      // Stored before the start is awaited, so that requests can use it meanwhile and leave can
      // close it.
      session = opened
      const answer = await opened.started()
      if (own === logins)
        loginStatus = answer.code === TimCode.ok ? LoginStatus.loggedIn : LoginStatus.loggedOut
      return answer
    },
    async logout() {
      await leave(true)
      return done
    },
    getLoginStatus: () => ({ loginStatus }),
    getLoginUser: () => session?.userId ?? '',
    listUnsent: async () => session?.listUnsent() ?? [],
    setAPNS: async () => noPush,
    setOfflinePushConfig: async () => noPush,

    onMessage: fn => on('message', fn),
    onConversation: fn => on('conversation', fn),
    onFriend: fn => on('friend', fn),
    onGroup: fn => on('group', fn),

    async sendMessage(args) {
      if (!session) return notLoggedIn
      // An id without a draft is tried as a message to send again. If resend gives nothing either,
      // the id is unknown and the answer is badMessage.
      const draft = drafts.take(args.createMessageId)
      const sent = draft ? session.send(draft, targetOf(args)) : session.resend(args.createMessageId)
      return sent ?? { code: TimCode.badMessage, errMsg: '消息不存在' }
    },
    sendC2CTextMessage: ({ userId, textMsg }) => sendNow(drafts.createTextMessage({ textMsg }), { userId }),
    sendC2CCustomMessage: ({ userId, customMsg }) =>
      sendNow(drafts.createCustomMessage({ customMsg }), { userId }),
    sendGroupCustomMessage: ({ groupId, customMsg }) =>
      sendNow(drafts.createCustomMessage({ customMsg }), { groupId }),

    getC2CHistoryMessageList: ({ userId, ...page }) => readHistory(`c2c_${userId}`, page),
    getGroupHistoryMessageList: ({ groupId, ...page }) => readHistory(`group_${groupId}`, page),
    async deleteMessages({ msgIdList }) {
      // Refused before the outbox is touched, so a list that is too long deletes nothing.
      if (msgIdList.length > MOST_DELETED) return { code: TimCode.tooManyMessages }
      // Unsent ones first: they would go out while the others are being deleted.
      const sent = msgIdList.filter(id => !session?.outbox.remove(id))
      // With 'c1' unsent and 'm1' sent, only 'm1' goes to the service; if all were unsent, no
      // request is made.
      return sent.length ? forwarded.deleteMessages({ msgIdList: sent }) : done
    },
    async deleteConversation({ conversationId }) {
      // First: in a deleted chat the service finds no message that is to be taken back.
      const isClear = await session?.outbox.clear(conversationId)
      // Compared with false because isClear is undefined without a session; then the forwarded
      // call gives the not-logged-in answer.
      return isClear === false ? lost : forwarded.deleteConversation({ conversationId })
    },
    getFriendList: async () => session?.listFriends() ?? notLoggedIn,
    getUsersInfo: async users => session?.findUsers(users) ?? notLoggedIn,
    markC2CMessageAsRead: ({ userId }) => markRead(`c2c_${userId}`),
    markGroupMessageAsRead: ({ groupId }) => markRead(`group_${groupId}`),
    downloadImage: ({ msgId }) => findFile(msgId),
    downloadVideo: ({ msgId }) => findFile(msgId),
    downloadSound: ({ msgId }) => findFile(msgId),

    async getConversationList({ nextSeq, count }) {
      const synced = await session?.retrySync()
      // The session is looked at again after the await, since a logout may have come in between.
      if (!session || !synced) return notLoggedIn
      if (synced.code !== TimCode.ok) return synced
      const all = session.conversations()
      // nextSeq is a position in the session's list. With 25 conversations, nextSeq 20 and count
      // 10, end is 30: five are returned, nextSeq becomes 25 and isFinished is true.
      const end = nextSeq + count
      return {
        code: TimCode.ok,
        conversationList: all.slice(nextSeq, end),
        nextSeq: Math.min(end, all.length),
        isFinished: end >= all.length,
      }
    },
    async getConversation({ conversationId }) {
      const conversation = session?.conversation(conversationId)
      return conversation ? { code: TimCode.ok, conversation } : forwarded.getConversation({ conversationId })
    },
    async getMyProfile() {
      const { userId, userName } = session?.profile() ?? {}
      return userId ? { code: TimCode.ok, data: { nick: userName!, userID: userId } } : notLoggedIn
    },
    async setSelfProfile(fields) {
      const answer = await forwarded.setSelfProfile(fields)
      // The session's own profile follows only once the service has accepted the change.
      if (answer.code === TimCode.ok) session?.changeProfile(fields)
      return answer
    },
  }
  return kit
}
