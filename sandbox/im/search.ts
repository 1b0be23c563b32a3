import type { Args } from '../../src/plugins/im/protocol.ts'
import { wordsOf } from '../../src/plugins/im/words.ts'
import { messageFor, readBack, viewOf } from './chats.ts'
import type { Account, ImState, Message } from './state.ts'

const MOST_HITS = 100

/** The conversations with a hit, the newest hit first. */
export function searchMessages(
  im: ImState,
  me: Account,
  { keywordList, messageTypeList, conversationId }: Args<'searchLocalMessages'>,
) {
  const keywords = keywordList.map(word => word.trim().toLowerCase()).filter(Boolean)
  if (!keywords.length) return []
  const isHit = (message: Message) => {
    if (message.isRevoked || (messageTypeList && !messageTypeList.includes(message.content.elemType)))
      return false
    const text = wordsOf(message.content).toLowerCase()
    return keywords.some(word => text.includes(word))
  }
  return (conversationId ? [conversationId] : [...me.views.keys()])
    .map(id => {
      const view = viewOf(im, me, id)
      const hits = view ? readBack(me, view, Infinity, Infinity).filter(isHit) : []
      return {
        conversationId: id,
        messageCount: hits.length,
        messageList: hits.slice(0, MOST_HITS).map(message => messageFor(im, me, message)),
      }
    })
    .filter(({ messageCount }) => messageCount > 0)
    .toSorted((a, b) => b.messageList[0]!.time - a.messageList[0]!.time)
}
