/** The offline cache: the conversations, and the newest messages of each. */
import { asRevoked } from './records'
import type { TimConversation, TimMessage } from './types'
import type { Push } from './protocol'
import type { Change, Vault } from './vault'

const MOST_KEPT = 60

/** The newest stretch of a chat, newest first and without gaps. */
interface History {
  messages: TimMessage[]
  /** There is nothing older. */
  isWhole: boolean
}

export const conversationOf = ({ userId, groupId }: { userId?: string; groupId?: string }) =>
  groupId ? `group_${groupId}` : `c2c_${userId}`

const shorten = ({ messages, isWhole }: History): History => ({
  messages: messages.slice(0, MOST_KEPT),
  isWhole: isWhole && messages.length <= MOST_KEPT,
})

export async function openPhoneCopy(vault: Vault) {
  const conversations = new Map(
    (await vault.all<TimConversation>('conversations')).map(kept => [kept.conversationId, kept]),
  )
  const histories = new Map<string, History | undefined>()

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
      histories.set(id, shorten({ messages: [event.msg, ...messages], isWhole }))
      return id
    }
    if (event.type !== 'onRecvMessageRevoked' && event.type !== 'onMessageDeleted') return undefined
    const history = event.conversationId && (await historyOf(event.conversationId))
    if (!history) return undefined
    const messages =
      event.type === 'onMessageDeleted'
        ? history.messages.filter(({ msgId }) => msgId !== event.msgId)
        : history.messages.map(message => (message.msgId === event.msgId ? asRevoked(message) : message))
    histories.set(event.conversationId!, { ...history, messages })
    return event.conversationId
  }

  /** Applies a push, and stores the sync position in the same transaction. */
  async function apply({ events, conversations: changed, removed, isWhole }: Push, progress: Change) {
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
    for (const id of touched) changes.push(['histories', id, histories.get(id)])
    for (const id of removed) {
      conversations.delete(id)
      histories.set(id, undefined)
      changes.push(['conversations', id], ['histories', id])
    }
    for (const conversation of changed) {
      conversations.set(conversation.conversationId, conversation)
      changes.push(['conversations', conversation.conversationId, conversation])
    }
    void vault.write([...changes, progress])
  }

  /** A page, when the phone holds all of it. */
  async function readPage(id: string, count: number, msgId?: string) {
    const history = await historyOf(id)
    if (!history) return undefined
    const start = msgId ? history.messages.findIndex(message => message.msgId === msgId) + 1 : 0
    if (msgId && !start) return undefined
    const page = history.messages.slice(start, start + count)
    return page.length === count || history.isWhole ? page : undefined
  }

  /** Keeps a page that the service answered, when it joins what is here. */
  async function keepPage(id: string, count: number, page: TimMessage[], msgId?: string) {
    const kept = msgId ? ((await historyOf(id))?.messages ?? []) : []
    if (msgId && kept.at(-1)?.msgId !== msgId) return
    const history = shorten({ messages: [...kept, ...page], isWhole: page.length < count })
    histories.set(id, history)
    void vault.write([['histories', id, history]])
  }

  return {
    conversations,
    apply,
    readPage,
    keepPage,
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
