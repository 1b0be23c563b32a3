/** The vendor's service in the place of the socket: signs in, asks, and tells the session what is new. */
import type { Conversation } from '@tencentcloud/chat'
import { waitForRetry } from '@/shell/network'
import { after, answerMs, type CallOptions, type Connection, type ConnectionHooks } from '../service'
import { readAnswer } from '../incoming'
import type { Answer, Operation, Push } from '../protocol'
import { TimCode, type TimAnswer } from '../types'
import { fromProfile } from './convert'
import { createEcho } from './echo'
import { createNews } from './news'
import { createOperations, type Context } from './operations'
import { isBusy, refused, refusedBy } from './refusals'
import { CONNECTED, KickedOut, SdkEvent, type ChatSdk, type SdkModule } from './sdk'
import { openTab } from './tabs'

/** The SDK gives up on a line that refuses, and any request wakes it. */
const WAKE_MS = 3000
const LOGOUT_MS = 3000
const LIST_PAUSE_MS = 200
const MOST_LIST_TRIES = 50
/** The whole list comes with each connection, so the phone's place in a timeline says nothing. */
const EPOCH = 'sdk'

const notLoggedIn = refused(TimCode.notLoggedIn)
const lost = refused(TimCode.noConnection)

/** A login that follows a logout too soon hangs. */
let lastLogout: Promise<unknown> = Promise.resolve()

/** The SDK keeps the newest messages there. */
function forgetMessages() {
  for (const key of Object.keys(localStorage)) if (key.startsWith('TIM_')) localStorage.removeItem(key)
}

/** Every answer of the SDK that the app awaits by itself. */
type Wrapped<Data> = Promise<{ data: Data }>

/** `load` brings the SDK's file. It may fail on a bad line, and is tried again. */
export const connectSdk =
  (sdkAppID: number, load: () => Promise<SdkModule>) =>
  (hooks: ConnectionHooks): Connection => {
    const { userId, userSig } = hooks.signIn()
    const tab = openTab()
    let sdk: ChatSdk | undefined
    let operations: ReturnType<typeof createOperations> | undefined
    let isStopped = true
    let isReady = false
    /** The line stands before the login does. */
    let isLoggedIn = false
    let losses = 0
    let waker: ReturnType<typeof setInterval> | undefined
    let waiting: (() => void)[] = []
    /** What the session hears, one after another. */
    let inbox: Promise<unknown> = Promise.resolve()

    const inOrder = (tell: () => unknown) =>
      (inbox = inbox.then(() => (isStopped ? undefined : tell())).catch(error => reportError(error)))

    const tell = (news: Partial<Push>) =>
      hooks.onPush({ seq: 0, events: [], conversations: [], removed: [], isCaughtUp: false, ...news })
    const push = (news: Partial<Push>) => inOrder(() => tell(news))

    const news = createNews(userId, hooks, push)

    const echo = createEcho(userId, news.forget)

    /** A long list comes in pages: the phone would take the chats of the next ones for deleted. */
    async function readConversations(tries = MOST_LIST_TRIES): Promise<Conversation[]> {
      const { data } = await (sdk!.getConversationList() as Wrapped<{
        conversationList: Conversation[]
        isSyncCompleted?: boolean
      }>)
      if (data.isSyncCompleted !== false) return data.conversationList
      if (!tries) throw new Error('the list of chats does not come')
      await after(LIST_PAUSE_MS)
      return readConversations(tries - 1)
    }

    /** Also after a lost line: what came meanwhile is told as the list that there is now. */
    async function takeReady() {
      const line = losses
      for (;;)
        try {
          const [profile, friends] = await Promise.all([
            sdk!.getMyProfile() as Wrapped<object>,
            sdk!.getFriendList() as Wrapped<never>,
          ])
          news.friends(friends.data)
          await inOrder(() =>
            hooks.onAnswer({ code: TimCode.ok, epoch: EPOCH, profile: fromProfile(profile.data) }),
          )
          news.takeList(await readConversations())
          await inOrder(async () => {
            const now = await news.snapshot()
            // Whoever hears of the chats asks for their messages at once. The next line may have been quicker.
            isReady ||= line === losses
            return tell(now)
          })
          break
        } catch {
          if (isStopped || line !== losses) return
          await after(WAKE_MS)
        }
      // The next line begins anew.
      if (isStopped || line !== losses) return
      for (const go of waiting.splice(0)) go()
      hooks.onEvent({ type: 'onConnectSuccess' })
    }

    function takeLine(isConnected: boolean) {
      clearInterval(waker)
      if (!operations) return
      if (isConnected && isLoggedIn && !isReady) void takeReady()
      if (isConnected) return
      losses++
      isReady = false
      news.lose()
      hooks.onLost()
      waker = setInterval(wake, WAKE_MS)
    }

    const wake = () => void sdk?.getUserProfile({ userIDList: [userId] }).catch(() => undefined)

    async function takeKickedOut(type: string) {
      isReady = isLoggedIn = false
      hooks.onLost()
      if (type === KickedOut.signatureExpired) return hooks.onAnswer(refused(TimCode.badSignature))
      if (type === KickedOut.otherTab && tab.isOtherOnline()) {
        await tab.whenVisited()
        return logIn()
      }
      stop()
      hooks.onEvent({ type: 'onKickedOffline', isByAdministrator: type === KickedOut.administrator })
    }

    const listeners: Record<string, (event: { data: never }) => unknown> = {
      [SdkEvent.ready]() {
        isLoggedIn = true
        return takeReady()
      },
      [SdkEvent.netState]: ({ data }: { data: { state: string } }) => takeLine(data.state === CONNECTED),
      [SdkEvent.kickedOut]: ({ data }: { data: { type: string } }) => takeKickedOut(data.type),
      [SdkEvent.messages]: ({ data }) => news.messages(data),
      [SdkEvent.revoked]: ({ data }) => news.revoked(data),
      [SdkEvent.conversations]: ({ data }) => news.conversations(data),
      [SdkEvent.friends]: ({ data }) => news.friends(data),
      [SdkEvent.applications]: ({ data }) => news.applications(data),
      [SdkEvent.groups]: ({ data }) => news.groups(data),
      [SdkEvent.blackList]: () => push({ events: [['friend', { type: 'onBlackListChanged' }]] }),
    }

    async function logIn(): Promise<unknown> {
      if (isStopped) return
      tab.takeOver()
      try {
        return await sdk!.login({ userID: userId, userSig })
      } catch (error) {
        const { code = TimCode.badMessage } = error as { code?: number }
        const answer = refusedBy({ code })
        if (isStopped) return
        if (answer.code !== TimCode.noConnection && !isBusy(code))
          return hooks.onAnswer({ ...answer, errMsg: answer.errMsg || `即时通讯登录失败（${code}）` })
        await waitForRetry(WAKE_MS)
        return logIn()
      }
    }

    async function loadPatiently(): Promise<SdkModule> {
      try {
        return await load()
      } catch {
        await waitForRetry(WAKE_MS)
        return loadPatiently()
      }
    }

    async function start() {
      isStopped = false
      const module = await loadPatiently()
      await lastLogout
      if (isStopped) return
      sdk = module.create({ SDKAppID: sdkAppID })
      const context: Context = {
        sdk,
        me: userId,
        remarks: news.remarks,
        listKept: hooks.listKept,
        readKept: hooks.readKept,
      }
      operations = createOperations(context)
      for (const [name, listener] of Object.entries(listeners)) sdk.on(name, listener)
      await logIn()
    }

    function stop() {
      if (isStopped) return
      isStopped = true
      isReady = false
      hooks.onLost()
      clearInterval(waker)
      for (const [name, listener] of Object.entries(listeners)) sdk?.off(name, listener)
      for (const go of waiting.splice(0)) go()
      if (!sdk) return
      const leaving = sdk.logout().catch(() => undefined)
      lastLogout = Promise.race([leaving, after(LOGOUT_MS)]).then(forgetMessages)
      forgetMessages()
    }

    async function ask(op: Operation, args: never, options: CallOptions<Operation>) {
      if (!isReady) await new Promise<void>(go => waiting.push(go))
      if (!isReady || options.isWanted?.() === false) return lost
      if (op === 'login' || op === 'ping') return notLoggedIn
      const handle = operations![op] as (args: never, options: object) => Promise<TimAnswer>
      try {
        return readAnswer(op, await handle(args, options))
      } catch (error) {
        const { code } = error as { code?: number }
        // An errand waits until there is room for it.
        if (options.isPatient && isBusy(code)) return lost
        if (code !== undefined) return refusedBy({ code })
        reportError(error)
        return { code: TimCode.badMessage }
      }
    }

    return {
      start: () => void start(),
      stop,
      async call(op, args, options = {}) {
        if (isStopped) return notLoggedIn as Answer<typeof op>
        let isGivenUp = false
        const isWanted = () => !isGivenUp && options.isWanted?.() !== false
        const asked = ask(op, args as never, { ...options, isWanted } as CallOptions<Operation>)
        const answer = await (options.isPatient
          ? asked
          : Promise.race([asked, after(answerMs()).then(() => lost)]))
        // What is told as failed must not happen with the next connection.
        isGivenUp = true
        const own = echo(op, args, answer)
        if (own) await push(own)
        await inOrder(() => options.take?.(answer as Answer<typeof op>))
        return answer as Answer<typeof op>
      },
      check: wake,
      isReady: () => isReady,
    }
  }
