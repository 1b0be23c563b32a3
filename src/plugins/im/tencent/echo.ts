/** What this phone has changed itself: the SDK tells only others. */
import type { Answer, Args, Operation, Push, TimelineEvent } from '../protocol'
import { TimCode, type TimAnswer } from '../types'
import { chatOf, fromSdkConversation, readId } from './convert'

/** `forget` takes a chat off the list, and answers its id. */
export function createEcho(me: string, forget: (conversationId: string) => string) {
  const tell = (type: 'onRecvMessageRevoked' | 'onMessageDeleted', ids: string[]) => ({
    events: ids.map((msgId): TimelineEvent => {
      const place = readId(msgId)
      return ['message', { type, msgId, conversationId: place && fromSdkConversation(chatOf(place, me)) }]
    }),
  })
  const echoes: { [Name in Operation]?: (args: Args<Name>, answer: Answer<Name>) => Partial<Push> } = {
    sendMessage: (_, { msg }) => ({ events: [['message', { type: 'onRecvNewMessage', msg: msg! }]] }),
    withdraw: (_, { msgId }) => tell('onMessageDeleted', [msgId!]),
    revokeMessage: ({ msgId }) => tell('onRecvMessageRevoked', [msgId]),
    deleteMessages: ({ msgIdList }) => tell('onMessageDeleted', msgIdList),
    deleteConversation: ({ conversationId }) => ({ removed: [forget(conversationId)] }),
  }
  return (op: Operation, args: unknown, answer: TimAnswer) =>
    answer.code === TimCode.ok ? echoes[op]?.(args as never, answer as never) : undefined
}
