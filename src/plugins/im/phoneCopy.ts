/** The offline cache: the conversations, and the newest messages of each. */
import { hideRevoked } from './quotes'
import { asRevoked } from './records'
import { MessageStatus, type TimConversation, type TimMessage } from './types'
import type { Args, Push } from './protocol'
import type { Change, Vault } from './vault'

export const MOST_KEPT = 60
/** The vendor's service keeps messages for a week, unless the company pays for more. */
export const SHORTEST_HISTORY_S = 7 * 24 * 3600

/** The newest stretch of a chat, newest first and without gaps. */
interface History {
  messages: TimMessage[]
  /** There is nothing older. */
  isWhole: boolean
  /** Something newer is missing, or something was taken back. */
  isOutdated?: boolean
}

export const conversationOf = ({ userId, groupId }: { userId?: string; groupId?: string }) =>
  groupId ? `group_${groupId}` : `c2c_${userId}`

/** What was taken back can't be read in the answers to it either. `also`: a message that is not among these. */
function hideAllRevoked(messages: TimMessage[], also = '') {
  const revoked = messages.filter(({ status }) => status === MessageStatus.revoked).map(({ msgId }) => msgId)
  const ids = new Set([...revoked, also])
  return messages.map(message => hideRevoked(message, id => ids.has(id)))
}

const shorten = ({ messages, isWhole }: History): History => ({
  messages: hideAllRevoked(messages.slice(0, MOST_KEPT)),
  isWhole: isWhole && messages.length <= MOST_KEPT,
})

/** The newest page, between what has come while it was on its way and what is older. `known`: what was here before. */
function joinNewest(kept: TimMessage[], page: TimMessage[], known: TimMessage[], isWhole: boolean) {
  const idsOf = (messages: TimMessage[]) => new Set(messages.map(({ msgId }) => msgId))
  const [inPage, before] = [idsOf(page), idsOf(known)]
  const isShared = kept.map(({ msgId }) => inPage.has(msgId))
  const [start, end] = [isShared.indexOf(true), isShared.lastIndexOf(true)]
  const newer = start < 0 ? kept : kept.slice(0, start)
  const older = start < 0 ? [] : kept.slice(end + 1)
  // The service has dropped them for their age; nobody has deleted them.
  const dropped = kept.filter(
    ({ msgId, time }) => !inPage.has(msgId) && time < Date.now() / 1000 - SHORTEST_HISTORY_S,
  )
  return [...newer.filter(({ msgId }) => !before.has(msgId)), ...page, ...(isWhole ? dropped : older)]
}

export async function openPhoneCopy(vault: Vault) {
  const conversations = new Map(
    (await vault.all<TimConversation>('conversations')).map(kept => [kept.conversationId, kept]),
  )
  const histories = new Map<string, History | undefined>()

  /** Chats that were deleted in this run. */
  const deleted = new Set<string>()
  /** Messages that were deleted or taken back in this run. A page that was on its way has them as they were. */
  const [gone, takenBack] = [new Set<string>(), new Set<string>()]
  const asNow = (messages: TimMessage[]) =>
    messages
      .filter(({ msgId }) => !gone.has(msgId))
      .map(message => (takenBack.has(message.msgId) ? asRevoked(message) : message))

  let hadRoom = Promise.resolve(true)
  /** After the first write that found no room, the place in the timeline stays: the next start hears of all since again. */
  function keep(changes: Change[], place: Change[] = []) {
    hadRoom = hadRoom.then(async had => (await vault.write(had ? [...changes, ...place] : changes)) && had)
  }

  async function historyOf(id: string) {
    if (!histories.has(id)) {
      const kept = await vault.get<History>('histories', id)
      if (!histories.has(id)) histories.set(id, kept)
    }
    return histories.get(id)
  }

  /** Answers the id of the conversation when its history has changed. */
  async function applyMessage(event: Push['events'][number][1]) {
    if (event.type === 'onRecvNewMessage') {
      const id = conversationOf(event.msg)
      const { messages, isWhole } = (await historyOf(id)) ?? { messages: [], isWhole: false }
      if (messages.some(({ msgId }) => msgId === event.msg.msgId)) return undefined
      // One that was found again after a lost answer may be older than what others have said since.
      const newer = messages.filter(({ time }) => time > event.msg.time)
      if (newer.length && newer.length === messages.length && !isWhole) return undefined
      const older = messages.filter(message => !newer.includes(message))
      histories.set(id, shorten({ messages: [...newer, event.msg, ...older], isWhole }))
      return id
    }
    if (event.type !== 'onRecvMessageRevoked' && event.type !== 'onMessageDeleted') return undefined
    const isDeleted = event.type === 'onMessageDeleted'
    ;(isDeleted ? gone : takenBack).add(event.msgId)
    const history = event.conversationId && (await historyOf(event.conversationId))
    if (!history) return undefined
    const messages = asNow(history.messages)
    histories.set(event.conversationId!, {
      ...history,
      messages: isDeleted ? messages : hideAllRevoked(messages, event.msgId),
    })
    return event.conversationId
  }

  /** Applies a push, and stores the sync position in the same transaction. */
  async function apply(
    { events, conversations: changed, removed, outdated = [], isWhole }: Push,
    progress: Change,
  ) {
    const changes: Change[] = []
    if (isWhole) {
      conversations.clear()
      histories.clear()
      changes.push(['conversations'], ['histories'])
    }
    // Once for each chat: a phone that wakes up hears thousands of messages.
    const touched = new Set<string>()
    for (const [, event] of events) {
      const id = await applyMessage(event)
      if (id) touched.add(id)
    }
    for (const id of outdated) {
      const history = await historyOf(id)
      if (!history) continue
      histories.set(id, { ...history, isOutdated: true })
      touched.add(id)
    }
    for (const id of touched) changes.push(['histories', id, histories.get(id)])
    for (const id of removed) {
      deleted.add(id)
      conversations.delete(id)
      histories.set(id, undefined)
      changes.push(['conversations', id], ['histories', id])
    }
    for (const conversation of changed) {
      conversations.set(conversation.conversationId, conversation)
      changes.push(['conversations', conversation.conversationId, conversation])
    }
    keep(changes, [progress])
  }

  /** A page, when the phone holds all of it. */
  async function readPage(id: string, count: number, msgId?: string) {
    const history = await historyOf(id)
    if (!history) return undefined
    if (!msgId && history.isOutdated) return undefined
    const start = msgId ? history.messages.findIndex(message => message.msgId === msgId) + 1 : 0
    if (msgId && !start) return undefined
    const page = history.messages.slice(start, start + count)
    return page.length === count || history.isWhole ? page : undefined
  }

  /** Keeps a page that the service answered, when it joins what is here. */
  async function keepPage(
    { conversationId: id, count, msgId }: Args<'getHistory'>,
    page: TimMessage[],
    known: TimMessage[],
  ) {
    const kept = (await historyOf(id))?.messages ?? []
    // The page was on its way when the chat was deleted.
    if (deleted.has(id) && !conversations.has(id)) return
    if (msgId && kept.at(-1)?.msgId !== msgId) return
    const isWhole = page.length < count
    const now = asNow(page)
    const messages = msgId ? [...kept, ...now] : joinNewest(kept, now, known, isWhole)
    const history = shorten({ messages, isWhole })
    histories.set(id, history)
    keep([['histories', id, history]])
  }

  return {
    conversations,
    apply,
    readPage,
    keepPage,
    /** In the chats that were read since the start. */
    find: (msgId: string) =>
      [...histories.values()]
        .flatMap(history => history?.messages ?? [])
        .find(message => message.msgId === msgId),
    /** What there is, when the network is away. */
    readRest: async (id: string) => (await historyOf(id))?.messages ?? [],
  }
}

/** The order of the list: pinned ones first, then the newest. */
export const inListOrder = (conversations: Iterable<TimConversation>) =>
  [...conversations].sort(
    (a, b) =>
      Number(b.isPinned) - Number(a.isPinned) || (b.lastMessage?.time ?? 0) - (a.lastMessage?.time ?? 0),
  )
