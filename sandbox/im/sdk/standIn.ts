/**
 * Stands in for the vendor's SDK, whose service nobody can reach from here: the JavaScript interface that its
 * documentation describes, answered by this sandbox. It also has the manners that the app must know how to take.
 */
import type { Message } from '@tencentcloud/chat'
import { createConnection } from '../../../src/plugins/im/socket/connection.ts'
import type { Answer, Args, Operation, Outgoing, Push } from '../../../src/plugins/im/protocol.ts'
import {
  chatOf,
  fromSdkConversation,
  readId,
  type Place,
  type SdkMessage,
} from '../../../src/plugins/im/tencent/convert.ts'
import {
  allowTypes,
  CONNECTED,
  ConvType,
  genders,
  groupTypes,
  joinOptions,
  JoinStatus,
  KickedOut,
  MsgType,
  relations,
  Remind,
  roles,
  SdkEvent,
  Sns,
  type ChatSdk,
  type SdkModule,
} from '../../../src/plugins/im/tencent/sdk.ts'
import {
  ElemType,
  TimCode,
  type TimConversation,
  type TimMessage,
  type TimTarget,
} from '../../../src/plugins/im/types.ts'
import type { Socket } from '../../../src/plugins/keepConnected.ts'
import { DAY_MS } from '../../durations.ts'
import {
  GROUP_IS_FULL,
  GROUP_MESSAGES_A_SECOND,
  LISTED_CHATS,
  MOST_GROUPS,
  MOST_MEMBERS,
  refuseFile,
  refuseMessage,
  refuseTexts,
  TOO_MANY_GROUPS,
  TOO_MANY_MEMBERS,
} from './limits.ts'
import {
  toApplication,
  toConversation,
  toFriend,
  toGroup,
  toInnerMessage,
  toMember,
  toMessage,
  toProfile,
} from './records.ts'

const PAGE = 15
/**
 * How many messages one search through a history asks for. findBefore takes a shorter answer as
 * the end of the chat, so both must use the same number.
 */
const HISTORY = 200
const OVER_FREQUENCY = 10023
/**
 * From the sandbox's codes to the SDK's. A code that is not listed here reaches the app unchanged.
 */
const codes: Record<number, number> = {
  [TimCode.noConnection]: 2801,
  [TimCode.badSignature]: 70003,
  [TimCode.notLoggedIn]: 2024,
}
/** Where the sandbox says in words what is wrong, the SDK has a code. */
const codesByOperation: Partial<Record<Operation, number>> = {
  acceptFriendApplication: 2716,
  refuseFriendApplication: 2716,
  createFriendGroup: 2710,
  renameFriendGroup: 2710,
  addFriendsToFriendGroup: 2711,
  deleteFriendsFromFriendGroup: 2711,
}

/**
 * A message that is made but not sent. Beside what the app sees it carries what post needs later:
 * the form for the service, the file and the listener for its progress.
 */
type Created = SdkMessage & { outgoing: Outgoing; file?: File; onProgress?: (share: number) => void }
type Options = {
  to: string
  conversationType: string
  payload: never
  cloudCustomData?: string
  onProgress?: Created['onProgress']
}

interface Line {
  open: () => Socket
  root: string
  /** Puts a file where everybody can read it, and answers the message's element with its addresses. */
  upload: (message: Outgoing, file: File) => Promise<Partial<Outgoing>>
  /** How long the company's plan keeps messages. */
  historyDays?: number
}

/**
 * Callers tell refusals apart by code alone, as getGroupMemberList and joinGroup do, since the
 * text is empty.
 */
class Refusal extends Error {
  constructor(readonly code: number) {
    super('')
  }
}

/**
 * The way back from the index lookups in records.ts. A value that is not in the list gives -1.
 */
const indexIn = (list: readonly string[], value: unknown) => list.indexOf(value as string)
/**
 * Finds the key of a name. Object keys are strings, so callers that need a number, as for roles,
 * convert the result.
 */
const keyIn = (names: object, value: unknown) =>
  Object.entries(names).find(([, name]) => name === value)?.[0] ?? ''

/**
 * All state lives in this closure, one set for each instance. Requests go out through ask and
 * give; what happens elsewhere comes in through takePush, which brings the maps up to date and
 * then tells the listeners.
 */
function createSdk({ open, root, upload, historyDays = 7 }: Line) {
  const listeners = new Map<string, Set<(event: unknown) => void>>()
  // Listeners run at once, one after the other, before emit returns. So the state that an event
  // speaks of must be in place before it is emitted.
  const emit = (name: string, data?: unknown) => {
    for (const listener of listeners.get(name) ?? []) listener({ name, data })
  }
  // Its keys are the service's conversation ids, not the SDK's, so an id from the app goes through
  // fromSdkConversation first.
  const conversations = new Map<string, TimConversation>()
  const messages = new Map<string, SdkMessage>()
  /** In which chats something was said, and when. */
  const heard: { id: string; at: number }[] = []
  /** Where a hop through a chat's history ended. */
  const hops = new Map<string, { from: number; before: string }>()
  // Tells this instance from others of the same user. It goes along with each sign-in, and into
  // the ids of messages made here, so that two pages do not make the same id.
  const device = Math.random().toString(36).slice(2)
  let connection: ReturnType<typeof createConnection> | undefined
  const waiting = new Set<() => void>()
  let me = ''
  let epoch = ''
  // The place of the last push taken in. Together with epoch it tells the service at a new sign-in
  // how far this page has got.
  let seq = 0
  let created = 0
  let isListRead = false
  /** Since the line stands. */
  let hasSynced = false

  // Message times are in seconds, the clock in milliseconds. A chat without a last message counts
  // as time 0 and is not kept, so the sorting in listed can rely on lastMessage. With 7 days, a
  // message of eight days ago is gone.
  const isKept = ({ time } = { time: 0 }) => time * 1000 > Date.now() - historyDays * DAY_MS
  const listed = () =>
    [...conversations.values()]
      .filter(({ lastMessage }) => isKept(lastMessage))
      .sort((a, b) => b.lastMessage!.time - a.lastMessage!.time)
      .slice(0, LISTED_CHATS)
      .map(conversation => toConversation(conversation, me))

  // Stores a message under the service's id and replaces an earlier record of it. Revoking, and
  // finding a message by its place, work on what is stored here.
  const keep = (message: TimMessage) => {
    const kept = toMessage(message, me)
    messages.set(kept.ID, kept)
    return kept
  }

  // Every request to the service passes here. It resolves for an ok answer alone; anything else is
  // thrown as a Refusal with the SDK's code.
  async function ask<Name extends Operation>(op: Name, args: Args<Name>): Promise<Answer<Name>> {
    if (!connection) throw new Refusal(2024)
    // Any request wakes a line that sleeps, and a lost one fails all that are under way.
    connection.check()
    // Once the line is lost the caller has had his refusal. isWanted lets the connection learn
    // that nobody waits for this request any more.
    let isLost = false
    // This promise never resolves. It can only reject, when onLost calls the function put into
    // waiting, and so ends a race that would otherwise wait for an answer from a dead line.
    const line = new Promise<never>((_, reject) =>
      waiting.add(() => {
        isLost = true
        reject(new Refusal(2801))
      }),
    )
    const answer = await Promise.race([connection.call(op, args, { isWanted: () => !isLost }), line])
    if (answer.code === TimCode.ok) return answer
    // badMessage says too little by itself, so the operation picks the code: for createFriendGroup
    // it becomes 2710. Without an entry there the general table is tried, and then the service's
    // own code stands.
    const own = answer.code === TimCode.badMessage ? codesByOperation[op] : undefined
    throw new Refusal(own ?? codes[answer.code] ?? answer.code)
  }
  // Wraps an answer in the envelope that the SDK's callers expect. Without a read function the
  // data is an empty object, and a Refusal from ask passes through.
  const give = async <Name extends Operation>(
    op: Name,
    args: Args<Name>,
    read: (answer: Answer<Name>) => unknown = () => ({}),
  ) => ({ code: 0, data: read(await ask(op, args)) })

  const friends = () =>
    give('getFriendList', undefined as never, ({ friendList }) => friendList!.map(toFriend))
  const applications = () =>
    give('getFriendApplicationList', undefined as never, ({ friendList, unreadCount }) => ({
      friendApplicationList: friendList!.map(toApplication),
      unreadCount,
    }))
  const groups = () =>
    give('getJoinedGroupList', undefined as never, ({ groupList }) => ({
      groupList: groupList!.map(toGroup),
    }))
  // Reads a list anew and emits it whole, because the event that led here does not carry it. If
  // the reading fails nothing is emitted, and the rejection is swallowed here so that it does not
  // surface as unhandled.
  const tell = (
    name: string,
    read: () => Promise<{ data: unknown }>,
    pick = (data: never): unknown => data,
  ) =>
    void read().then(
      ({ data }) => emit(name, pick(data as never)),
      () => undefined,
    )

  function takePush({ events, conversations: changed, removed, isWhole, seq: place }: Push) {
    // The order matters from here on: first the place and the chats, then the single events, last
    // the list of chats. A listener that asks for the list during an event thus finds it up to
    // date.
    seq = place
    if (isWhole) conversations.clear()
    for (const id of removed) conversations.delete(id)
    // Changed chats come after removed ones, so a chat that is named in both stays.
    for (const conversation of changed) conversations.set(conversation.conversationId, conversation)
    for (const [channel, event] of events) {
      if (event.type === 'onRecvNewMessage') {
        const message = keep(event.msg)
        // Messages of this page and of others are both noted, since this stands before the check
        // of sent. refuse counts them for the limit on a group.
        heard.push({ id: message.conversationID, at: Date.now() })
        // What this page has sent is no news to it, and what it has missed is told by the list alone.
        if (hasSynced && !sent.has(event.msg.createMessageId ?? '')) emit(SdkEvent.messages, [message])
      }
      // The stored object is changed in place, so whoever got that object from here sees the mark
      // as well. A message that this page has not stored is passed over.
      if (event.type === 'onRecvMessageRevoked' && messages.has(event.msgId)) {
        const message = Object.assign(messages.get(event.msgId)!, { isRevoked: true })
        if (hasSynced) emit(SdkEvent.revoked, [message])
      }
      // A change of the blacklist tells that list alone. Because of the else, the lists of friends
      // and applications are not read again for it.
      if (event.type === 'onBlackListChanged')
        tell(SdkEvent.blackList, () =>
          give('getBlackList', undefined as never, ({ blackList }) => blackList!.map(({ userId }) => userId)),
        )
      else if (channel === 'friend') {
        tell(SdkEvent.friends, friends)
        tell(SdkEvent.applications, applications)
      }
      if (channel !== 'group') continue
      tell(SdkEvent.groups, groups, ({ groupList }: { groupList: unknown }) => groupList)
      // Just these two events also become a notice in the system's chat. For others on the group
      // channel the lookup gives undefined, and the list of groups is all that is told.
      const operationType = { onReceiveJoinApplication: 1, onGroupDismissed: 5 }[event.type as string]
      if (operationType && 'groupId' in event)
        emit(SdkEvent.messages, [
          {
            type: MsgType.groupNotice,
            conversationID: ConvType.system,
            payload: { operationType, groupProfile: { groupID: event.groupId } },
          },
        ])
    }
    // One event for the whole push, with the full list as listed gives it, not just the chats that
    // changed.
    if (changed.length || removed.length) emit(SdkEvent.conversations, listed())
  }

  // The line is stopped and dropped before the listeners hear of it, so a request made from within
  // a listener is refused with 2024.
  function kickOut(type: string) {
    connection?.stop()
    connection = undefined
    emit(SdkEvent.kickedOut, { type })
  }

  function logIn(userID: string, userSig: string) {
    return new Promise((resolve, reject) => {
      // Stays true until the first push that is caught up. It parts a login from a later return of
      // the line, which sends isResume and does not announce ready again.
      let isNew = true
      // Set before the line starts, because toMessage needs it to tell own messages from others as
      // soon as pushes come in.
      me = userID
      connection = createConnection(
        { open, root },
        {
          // Built when the connection asks for it, so it carries the epoch and seq of that moment
          // and not those of the login.
          signIn: () => ({ userId: userID, userSig, device, isResume: !isNew, epoch, seq }),
          onAnswer(answer) {
            // At the first login a refusal just rejects the promise. When the line has come back
            // and the signature no longer holds, that promise is long settled, so the app hears of
            // it as being kicked out.
            if (answer.code !== TimCode.ok) {
              connection = undefined
              if (!isNew && answer.code === TimCode.badSignature) kickOut(KickedOut.signatureExpired)
              return reject(new Refusal(codes[answer.code] ?? answer.code))
            }
            epoch = answer.epoch!
            // A first login counts as connected with its answer. After a loss this is told further
            // down, once what was missed has been taken in.
            if (isNew) emit(SdkEvent.netState, { state: CONNECTED })
            resolve({ code: 0, data: { actionStatus: 'OK' } })
          },
          onPush(push) {
            takePush(push)
            // takePush has run by now with hasSynced still false, so messages missed meanwhile
            // were stored without an event of their own. The list is filled before ready is
            // emitted, and that happens once for each standing line.
            if (!push.isCaughtUp || hasSynced) return
            hasSynced = true
            if (isNew) {
              emit(SdkEvent.ready)
              tell(SdkEvent.groups, groups, ({ groupList }: { groupList: unknown }) => groupList)
            } else emit(SdkEvent.netState, { state: CONNECTED })
            isNew = false
          },
          onLost() {
            // The next catching up must be silent again, and the list of chats counts as unread,
            // so getConversationList starts over with an empty answer.
            hasSynced = isListRead = false
            for (const fail of waiting) fail()
            waiting.clear()
            emit(SdkEvent.netState, { state: 'disconnected' })
          },
          listKept: () => [],
          readKept: async () => [],
          onEvent({ type }) {
            // Without another setting at the vendor one page of an account may be online.
            if (type === 'onKickedOffline') kickOut(KickedOut.otherTab)
          },
        },
      )
      // Started last, when connection is assigned, so that handlers such as onAnswer, which may
      // clear it, do not run before the assignment.
      connection.start()
    })
  }

  /** Messages can be made by whoever has signed in, and are sent as they are. */
  function make(options: Options, type: string, outgoing: Outgoing, file?: File): Created {
    if (!me) throw new Refusal(2024)
    const { to, conversationType, cloudCustomData = '', payload, onProgress } = options
    // A copy, which the returned message holds as outgoing. setCustomElement changes this same
    // object, and so a quote added after the making still reaches post.
    const content: Created['outgoing'] = { ...outgoing }
    return {
      ID: `${me}-${device}-${++created}`,
      type,
      payload,
      to,
      from: me,
      conversationType,
      conversationID: conversationType + to,
      cloudCustomData,
      status: 'unSend',
      outgoing: content,
      file,
      onProgress,
      // Adds a quote to a text: textElem becomes the pair of text and quote that elementsOf takes
      // apart again.
      setCustomElement({ data }: { data: string }) {
        // The app names the quoted message by an id that describes its place, the service by its
        // own. The first msgId in the data is exchanged; if it cannot be read, or no stored
        // message is at that place, it is left empty.
        const own = data.replace(/"msgId":"([^"]+)"/, (_, id: string) => {
          const place = readId(id)
          return `"msgId":"${place ? idAt(place) : ''}"`
        })
        content.textElem = [content.textElem as { msg: string }, { data: own }]
      },
    } as unknown as Created
  }

  // Searches the stored messages. Chat, sequence, time and sender must all agree, or the result is
  // empty.
  const idAt = (place: Place) =>
    [...messages.values()].find(
      ({ conversationID, sequence, time, from }) =>
        conversationID === chatOf(place, me) &&
        sequence === place.sequence &&
        time === place.time &&
        from === place.from,
    )?.ID ?? ''

  /** The service finds a message by its place, also one that this page has never seen. */
  async function findAt(place: Place) {
    // History is asked for just when the message is not stored yet. One request for the newest 200
    // is made, all of it is stored, and the search is repeated; an older message is not found.
    if (!idAt(place)) {
      const conversationId = fromSdkConversation(chatOf(place, me))
      const { msgs = [] } = await ask('getHistory', { conversationId, count: HISTORY })
      msgs.forEach(keep)
    }
    return idAt(place)
  }

  // The app puts the duration on the File object itself, and the makers of audio and video
  // messages read it there.
  const fileOf = ({ payload }: Options) => (payload as { file: File & { duration?: number } }).file
  // The ids under which this page has sent. takePush looks here, so that the page's own message
  // does not come back to it as a new one.
  const sent = new Set<string>()

  // What the upload answers replaces the elements that were made with empty paths. Progress is
  // told at the start as 0 and at the end as 1, with nothing between.
  async function uploaded({ outgoing, file, onProgress }: Created): Promise<Outgoing> {
    if (!file) return outgoing
    onProgress?.(0)
    const elements = await upload(outgoing, file)
    onProgress?.(1)
    return { ...outgoing, ...elements }
  }

  /** The id to read the history before, to begin at a place in the chat; `undefined` begins at the newest. */
  async function findBefore(conversationId: string, isOlder: (message: SdkMessage) => boolean) {
    let before: string | undefined
    for (;;) {
      const { msgs = [] } = await ask('getHistory', { conversationId, count: HISTORY, msgId: before })
      // The answer runs from newest to oldest, so the first match is the newest message at or
      // before the wanted place. With sequences 50, 49, 48, 47 and a wish for 47 the place is 3,
      // and the id of 48 is returned: the history before it begins with 47.
      const place = msgs.findIndex(message => isOlder(toMessage(message, me)))
      if (place > 0) return msgs[place - 1]!.msgId
      // At 0 the page itself begins with the wanted message, so the id that fetched this page is
      // already the right one. A page that is not full has nothing behind it, and the search ends.
      if (place === 0 || msgs.length < HISTORY) return before
      before = msgs.at(-1)!.msgId
    }
  }

  // Gives a code, or nothing if the message may go. The limit on frequency comes first and holds
  // for groups only; a message with a file is then judged by its file and not by its texts.
  function refuse({ file, outgoing, cloudCustomData, type, conversationID, conversationType }: Created) {
    const inLastSecond = heard.filter(
      ({ id, at }) => id === conversationID && Math.abs(Date.now() - at) < 1000,
    )
    const isGroup = (conversationType as string) === ConvType.group
    if (isGroup && inLastSecond.length >= GROUP_MESSAGES_A_SECOND) return OVER_FREQUENCY
    if (file) return refuseFile(type as string, file)
    // A quote counts. The messages of a long merged record travel as a file.
    const { textElem, customElem, mergerElem } = outgoing
    return refuseMessage([textElem, customElem, mergerElem, cloudCustomData])
  }

  // Serves a first sending and a resending alike. The message keeps its ID, so a second try
  // carries the same createMessageId as the first.
  async function post(message: Created) {
    const target: TimTarget =
      (message.conversationType as string) === ConvType.group
        ? { groupId: message.to }
        : { userId: message.to }
    const own = JSON.parse(message.cloudCustomData || '{}') as { createMessageId?: string }
    // The app's own id, if it gave one, stands before the sign and the page's id behind it: a1 and
    // u-x-3 make a1#u-x-3. toMessage cuts at the sign and gives the app a1 back.
    const createMessageId = `${own.createMessageId ?? message.ID}#${message.ID}`
    // Noted before the request, because the push with this message may arrive earlier than the
    // answer.
    sent.add(createMessageId)
    // Until it has succeeded.
    message.status = 'fail'
    const code = refuse(message)
    if (code) throw new Refusal(code)
    // The file is uploaded before the request is made, and after refuse has spoken, so a refused
    // message uploads nothing.
    const { msg } = await ask('sendMessage', { createMessageId, target, message: await uploaded(message) })
    // The caller gets a new record with the service's id and the status success, not the object
    // that he passed in.
    return { code: 0, data: { message: keep(msg!) } }
  }

  async function refuseOneMoreGroup(groupId = '') {
    const { groupList } = await ask('getJoinedGroupList', undefined as never)
    // Who is in the group already does not need another place. The checks are skipped, and
    // joinGroup can get the answer that he is a member.
    if (groupList!.some(group => group.groupId === groupId)) return
    if (groupList!.length >= MOST_GROUPS) throw new Refusal(TOO_MANY_GROUPS)
    await refuseOneMoreMember(groupId)
  }

  async function refuseOneMoreMember(groupId: string) {
    const { groupInfoList } = await ask('getGroupsInfo', { groupIdList: [groupId] })
    // A group of which the service gives no info counts as having no members, so it passes here,
    // as one that is yet to be created does.
    if ((groupInfoList![0]!.info?.memberCount ?? 0) >= MOST_MEMBERS) throw new Refusal(GROUP_IS_FULL)
  }

  // The operations under the names that the SDK gives them. What the app receives is not this
  // object but the wrapped copy made below.
  const sdk = {
    login: ({ userID, userSig }: { userID: string; userSig: string }) => logIn(userID, userSig),
    async logout() {
      connection?.stop()
      connection = undefined
      // The SDK, too, leaves its list of chats in the browser after a logout.
      localStorage.setItem('TIM_conversationMap', JSON.stringify(listed()))
      // The next user has another list, and hears all of it.
      me = epoch = ''
      conversations.clear()
    },
    on(name: string, listener: (event: unknown) => void) {
      // A listener that is added twice for one event is held once, since the listeners form a set.
      listeners.set(name, (listeners.get(name) ?? new Set()).add(listener))
    },
    off: (name: string, listener: (event: unknown) => void) => void listeners.get(name)?.delete(listener),
    setLogLevel() {},
    registerPlugin() {},

    createTextMessage: (options: Options) =>
      make(options, MsgType.text, {
        elemType: ElemType.text,
        textElem: { msg: (options.payload as { text: string }).text },
      }),
    createTextAtMessage(options: Options) {
      const { text: msg, atUserList } = options.payload as { text: string; atUserList: string[] }
      return make(options, MsgType.text, { elemType: ElemType.text, textElem: { msg }, atUserList })
    },
    createCustomMessage(options: Options) {
      const { data: customMsg, extension } = options.payload as { data: string; extension: string }
      return make(options, MsgType.custom, {
        elemType: ElemType.custom,
        customElem: { customMsg, extension },
      })
    },
    // The list of pictures starts empty. uploaded fills it in with what the upload answers, just
    // before the message is sent.
    createImageMessage: (options: Options) =>
      make(
        options,
        MsgType.image,
        { elemType: ElemType.image, imageElem: { path: '', imageList: [] } },
        fileOf(options),
      ),
    createAudioMessage(options: Options) {
      const file = fileOf(options)
      const soundElem = { path: '', duration: file.duration! }
      return make(options, MsgType.sound, { elemType: ElemType.sound, soundElem }, file)
    },
    createVideoMessage(options: Options) {
      const file = fileOf(options)
      const videoElem = { path: '', snapshotPath: '', duration: file.duration! }
      return make(options, MsgType.video, { elemType: ElemType.video, videoElem }, file)
    },
    // Nothing of the content goes out, just the id of the message to forward. The new message
    // shows the type and payload of the old one.
    createForwardMessage(options: Options) {
      const { ID, type } = options.payload as Message
      return make(options, String(type), { elemType: 0, forwardOf: ID })
    },
    createMergerMessage(options: Options) {
      const { messageList, title, abstractList, compatibleText } = options.payload as {
        messageList: Message[]
        title: string
        abstractList: string[]
        compatibleText: string
      }
      // The merged messages are named to the service by their ids, and a message that has not been
      // sent has an id of this page alone. compatibleText is demanded but not sent on.
      if (!compatibleText || messageList.some(({ status }) => status !== 'success')) throw new Refusal(2450)
      const mergerElem = { title, abstractList }
      const mergeOf = messageList.map(({ ID }) => ID)
      return make(options, MsgType.merger, { elemType: ElemType.merger, mergerElem, mergeOf })
    },
    async downloadMergerMessage(message: Message) {
      const payload = message.payload as { downloadKey: string; messageList: unknown[] }
      const { msgs } = await ask('downloadMergerMessage', { msgId: payload.downloadKey })
      // The payload is changed in place, so the message that the app holds gets its list. The
      // emptied key marks that nothing is left to fetch.
      Object.assign(payload, {
        messageList: msgs!.map(toInnerMessage),
        downloadKey: '',
      })
      return message
    },
    async sendMessage(message: Created) {
      // What has failed once is sent by `resendMessage`.
      if (message.status === 'fail') throw new Refusal(2100)
      return post(message)
    },
    resendMessage: post,
    revokeMessage: async (place: Place) => give('revokeMessage', { msgId: await findAt(place) }),
    // Thirty at most go into one request, and the rest of the list is left out. For places that
    // are not stored findAt asks for the history first.
    deleteMessage: async (list: Place[]) =>
      give('deleteMessages', { msgIdList: await Promise.all(list.slice(0, 30).map(findAt)) }),

    /** Fifteen at most, oldest first. A group counts its messages, a person's chat has their times. */
    async getMessageListHopping({
      conversationID,
      sequence,
      time,
    }: {
      conversationID: string
      sequence?: number
      time?: number
    }) {
      const conversationId = fromSdkConversation(conversationID)
      const isGroup = conversationID.startsWith(ConvType.group)
      const from = isGroup ? sequence : time
      // If the caller asks for just what the last page gave him, the stored id leads on without a
      // search. A person's chat needs this: with an oldest message at time 100 the next page is
      // asked for with 100, and a search by time would give that message again.
      const hop = hops.get(conversationID)
      const isOlder = (message: SdkMessage) => (isGroup ? message.sequence : message.time) <= from!
      const msgId = !from
        ? undefined
        : hop?.from === from
          ? hop.before
          : await findBefore(conversationId, isOlder)
      const { msgs = [] } = await ask('getHistory', { conversationId, count: PAGE, msgId })
      // Messages that are too old are dropped, the others stored, and the order is turned to
      // oldest first.
      const messageList = msgs.filter(isKept).map(keep).reverse()
      const [oldest] = messageList
      // Counted after the dropping: of 15 messages with 3 too old 12 remain, and the history ends
      // there. If exactly 15 are left in a chat, one more and empty page follows, for which oldest
      // is not touched.
      const isCompleted = messageList.length < PAGE
      // A group goes on one below the oldest sequence, so 42 leads to 41. A person's chat repeats
      // the oldest time, and the hop stored next keeps that exact.
      const next = isCompleted ? '' : isGroup ? oldest!.sequence - 1 : oldest!.time
      if (next) hops.set(conversationID, { from: next, before: oldest!.ID })
      return { code: 0, data: { messageList, isCompleted, nextMessageTime: next, nextMessageSeq: next } }
    },
    async setMessageRead({ conversationID }: { conversationID: string }) {
      const conversationId = fromSdkConversation(conversationID)
      // Reads up to the last message that this page knows of. For an unknown chat, or one without
      // messages, there is nothing to mark, and it succeeds without a request.
      const upTo = conversations.get(conversationId)?.lastMessage?.msgId
      return upTo ? give('markRead', { conversationId, upTo }) : { code: 0, data: {} }
    },

    /** It is read in pages after each login, and empty until then. */
    async getConversationList() {
      // The answer follows the state before this call. So the first call after a login or a loss
      // gives an empty list that is not complete, and the second gives the chats.
      const isSyncCompleted = isListRead
      isListRead = true
      return { code: 0, data: { conversationList: isSyncCompleted ? listed() : [], isSyncCompleted } }
    },
    getConversationProfile: (id: string) =>
      give('getConversation', { conversationId: fromSdkConversation(id) }, ({ conversation }) => ({
        conversation: toConversation(conversation!, me),
      })),
    deleteConversation: (id: string) =>
      give('deleteConversation', { conversationId: fromSdkConversation(id) }),
    pinConversation: ({ conversationID, isPinned }: { conversationID: string; isPinned: boolean }) =>
      give('pinConversation', { conversationId: fromSdkConversation(conversationID), isPinned }),
    setMessageRemindType({
      userIDList,
      groupID,
      messageRemindType,
    }: {
      userIDList?: string[]
      groupID?: string
      messageRemindType: string
    }) {
      // Whatever is not notify becomes 2, which toConversation reads back as silent. A groupID
      // decides which of the two operations is asked.
      const opt = messageRemindType === Remind.notify ? 0 : 2
      return groupID
        ? give('setGroupReceiveMessageOpt', { groupId: groupID, opt })
        : give('setC2CReceiveMessageOpt', { userIdList: userIDList!, opt })
    },

    getMyProfile: () => give('getUsersInfo', { userIdList: [me] }, ({ members }) => toProfile(members![0]!)),
    getUserProfile: ({ userIDList }: { userIDList: string[] }) =>
      give('getUsersInfo', { userIdList: userIDList }, ({ members }) => members!.map(toProfile)),
    // Name, avatar and signature may be emptied, so they are tested against undefined. A false
    // condition spreads to nothing, and a field that was not given is left out of the request.
    updateMyProfile: ({
      nick,
      avatar,
      selfSignature,
      gender,
      allowType,
    }: Record<string, string | undefined>) =>
      give('setSelfProfile', {
        ...(nick !== undefined && { userName: nick }),
        ...(avatar !== undefined && { userAvatar: avatar }),
        ...(selfSignature !== undefined && { selfSignature }),
        ...(gender && { gender: indexIn(genders, gender) }),
        ...(allowType && { allowType: indexIn(allowTypes, allowType) }),
      }),

    getFriendList: friends,
    getFriendProfile: ({ userIDList }: { userIDList: string[] }) =>
      give('getFriendsInfo', { userIdList: userIDList }, ({ friendList }) => ({
        friendList: friendList!.map(({ friendInfo }) => toFriend(friendInfo)),
      })),
    updateFriend: ({ userID, remark }: { userID: string; remark: string }) =>
      give('setFriendInfo', { userId: userID, friendRemark: remark }),
    // Checks both sides with 2 and one side with 1. Each relationType is an index into relations,
    // and the list of failures is always empty.
    checkFriend: ({ userIDList, type }: { userIDList: string[]; type: string }) =>
      give(
        'checkFriend',
        { userIdList: userIDList, checkType: type === Sns.checkBoth ? 2 : 1 },
        ({ list }) => ({
          successUserIDList: list!.map(({ userId, relationType }) => ({
            userID: userId,
            relation: relations[relationType],
          })),
          failureUserIDList: [],
        }),
      ),
    addFriend: ({ to, wording, remark, type }: Record<string, string>) =>
      give('addFriend', {
        userId: to!,
        addWording: wording,
        friendRemark: remark,
        addType: type === Sns.addBoth ? 2 : 1,
      }),
    deleteFriend: ({ userIDList, type }: { userIDList: string[]; type: string }) =>
      give('deleteFromFriendList', { userIdList: userIDList, deleteType: type === Sns.deleteBoth ? 2 : 1 }),
    getFriendApplicationList: applications,
    setFriendApplicationRead: () => give('setFriendApplicationRead', undefined as never),
    // The friend is added in return with type 1; with any other wish the application is accepted
    // with 0.
    acceptFriendApplication: ({ userID, remark, type }: Record<string, string>) =>
      give('acceptFriendApplication', {
        userId: userID!,
        friendRemark: remark,
        type: type === Sns.agreeAndAdd ? 1 : 0,
      }),
    refuseFriendApplication: ({ userID }: { userID: string }) =>
      give('refuseFriendApplication', { userId: userID }),
    getBlacklist: () =>
      give('getBlackList', undefined as never, ({ blackList }) => blackList!.map(({ userId }) => userId)),
    addToBlacklist: ({ userIDList }: { userIDList: string[] }) =>
      give('addToBlackList', { userIdList: userIDList }),
    removeFromBlacklist: ({ userIDList }: { userIDList: string[] }) =>
      give('deleteFromBlackList', { userIdList: userIDList }),

    getFriendGroupList: () =>
      give('getFriendGroupList', { groupNameList: null }, ({ friendGroupList }) =>
        friendGroupList!.map(({ groupName, userCount, friendList }) => ({
          name: groupName,
          count: userCount,
          userIDList: friendList,
        })),
      ),
    createFriendGroup: ({ name, userIDList }: { name: string; userIDList: string[] }) =>
      give('createFriendGroup', { groupName: name, userIdList: userIDList }),
    deleteFriendGroup: ({ name }: { name: string }) => give('deleteFriendGroup', { groupNameList: [name] }),
    renameFriendGroup: (names: { oldName: string; newName: string }) => give('renameFriendGroup', names),
    addToFriendGroup: ({ name, userIDList }: { name: string; userIDList: string[] }) =>
      give('addFriendsToFriendGroup', { groupName: name, userIdList: userIDList }),
    removeFromFriendGroup: ({ name, userIDList }: { name: string; userIDList: string[] }) =>
      give('deleteFriendsFromFriendGroup', { groupName: name, userIdList: userIDList }),

    async createGroup({
      name,
      type,
      groupID,
      memberList,
    }: {
      name: string
      type: string
      groupID?: string
      memberList: { userID: string }[]
    }) {
      // A list that is as long as the limit is refused already. This is tested before any request
      // is made.
      if (memberList.length >= MOST_MEMBERS) throw new Refusal(TOO_MANY_MEMBERS)
      await refuseOneMoreGroup(groupID)
      // The SDK's name of the type is turned back into the service's key, the reverse of what
      // toGroup does.
      const { groupId } = await ask('createGroupWithMemberList', {
        groupName: name,
        groupType: keyIn(groupTypes, type),
        groupId: groupID,
        memberList: memberList.map(({ userID }) => ({ userId: userID, role: 200 })),
      })
      return { code: 0, data: { group: { groupID: groupId, name, type } } }
    },
    async searchGroupByID(groupID: string) {
      const found = await sdk.getGroupProfile({ groupID })
      // A group of this type exists but cannot be found by a search, so the profile that was read
      // is withheld and the refusal speaks of rights.
      if (found.data.group.type === groupTypes.Work) throw new Refusal(TimCode.noRight)
      return found
    },
    async getGroupProfile({ groupID }: { groupID: string }) {
      const { groupInfoList } = await ask('getGroupsInfo', { groupIdList: [groupID] })
      const [{ code, info }] = groupInfoList as [{ code: number; info?: Parameters<typeof toGroup>[0] }]
      // The request as a whole may succeed while the single group has a code of its own, so ask
      // does not notice it and it is raised here.
      if (!info || code !== TimCode.ok) throw new Refusal(code)
      return { code: 0, data: { group: toGroup(info) } }
    },
    getGroupList: groups,
    /** For a dissolved group: an empty list, and no error. */
    getGroupMemberList: ({
      groupID,
      offset = 0,
      role,
    }: {
      groupID: string
      offset?: number
      role?: string
    }) =>
      give(
        'getGroupMemberList',
        { groupId: groupID, nextSeq: offset, filter: Number(keyIn(roles, role)) },
        ({ members }) => ({ memberList: members!.map(toMember), offset }),
      ).catch((error: Refusal) => {
        // The comparison works because codes has no entry for groupDissolved, so ask throws it
        // unchanged.
        if (error.code !== TimCode.groupDissolved) throw error
        return { code: 0, data: { memberList: [], offset } }
      }),
    updateGroupProfile({
      groupID,
      name,
      avatar,
      introduction,
      notification,
      joinOption,
      groupCustomField,
    }: Record<string, unknown>) {
      const fields = { groupName: name, groupAvatar: avatar, introduction, notification } as Record<
        string,
        string
      >
      // A field that was not given must not reach the service as a key with undefined. An empty
      // text is a value and stays.
      const given = Object.entries(fields).filter(([, value]) => value !== undefined)
      const custom = groupCustomField as { key: string; value: string }[] | undefined
      return give('setGroupInfo', {
        groupId: groupID as string,
        ...Object.fromEntries(given),
        ...(joinOption !== undefined && { groupAddOpt: indexIn(joinOptions, joinOption) }),
        ...(custom && { customInfo: Object.fromEntries(custom.map(({ key, value }) => [key, value])) }),
      })
    },
    setGroupMemberRole: ({ groupID, userID, role }: Record<string, string>) =>
      give('setGroupMemberRole', { groupId: groupID!, userId: userID!, role: Number(keyIn(roles, role)) }),
    setGroupMemberMuteTime: ({
      groupID,
      userID,
      muteTime,
    }: {
      groupID: string
      userID: string
      muteTime: number
    }) => give('muteGroupMember', { groupId: groupID, userId: userID, stime: muteTime }),
    deleteGroupMember: ({
      groupID,
      userIDList,
      reason,
    }: {
      groupID: string
      userIDList: string[]
      reason?: string
    }) => give('kickGroupMember', { groupId: groupID, userIdList: userIDList, reason }),
    changeGroupOwner: ({ groupID, newOwnerID }: Record<string, string>) =>
      give('transferGroupOwner', { groupId: groupID!, userId: newOwnerID! }),
    async joinGroup({ groupID, applyMessage }: Record<string, string>) {
      // Checks both the user's number of groups and the room in this one. A member passes at once,
      // and his refusal by the service becomes a normal answer with the status alreadyMember
      // below.
      await refuseOneMoreGroup(groupID!)
      return give('joinGroup', { groupId: groupID!, message: applyMessage }, () => ({
        status: 'JoinedSuccess',
      })).catch((error: Refusal) => {
        if (error.code !== TimCode.alreadyMember) throw error
        return { code: 0, data: { status: JoinStatus.alreadyMember } }
      })
    },
    quitGroup: (groupID: string) => give('quitGroup', { groupId: groupID }),
    dismissGroup: (groupID: string) => give('deleteGroup', { groupId: groupID }),
    // Gives the open applications, those with handleStatus 0. The index goes out as messageKey,
    // and handleGroupApplication hands it back to name the application.
    getGroupApplicationList: () =>
      give('getGroupApplicationList', undefined as never, ({ groupApplicationList }) => ({
        applicationList: groupApplicationList!
          .filter(({ handleStatus }) => handleStatus === 0)
          .map(({ index, groupId, fromUser }) => ({
            groupID: groupId,
            applicant: fromUser,
            messageKey: index,
          })),
      })),
    async handleGroupApplication({ application }: { application: { groupID: string; messageKey: number } }) {
      // A full group refuses before the service is asked to accept, so the application itself is
      // not touched.
      await refuseOneMoreMember(application.groupID)
      return give('acceptGroupApplication', { index: application.messageKey })
    },
  }
  /** Each operation refuses texts that are too long. */
  const limited = Object.entries(sdk).map(([name, operate]) => [
    name,
    (...args: unknown[]) => {
      // The first argument is what gets tested. The operation is called without its object, so the
      // methods of sdk must not use this; searchGroupByID names sdk instead, and its inner call
      // goes past this wrapper.
      const code = refuseTexts(name, args[0])
      return code ? Promise.reject(new Refusal(code)) : (operate as (...all: unknown[]) => unknown)(...args)
    },
  ])
  // kickOut stands beside the chat and not in it, so that the sandbox can end a session from
  // outside while the app sees the SDK's operations alone.
  return { chat: Object.fromEntries(limited) as ChatSdk, kickOut }
}

/** As the SDK does, it gives the same instance each time. */
export function createStandIn(line: Line): SdkModule & Pick<ReturnType<typeof createSdk>, 'kickOut'> {
  let instance: ReturnType<typeof createSdk> | undefined
  // Made at the first use, by create or by kickOut, whichever comes first; both then work on the
  // same instance.
  const open = () => (instance ??= createSdk(line))
  return { create: () => open().chat, kickOut: type => open().kickOut(type) }
}
