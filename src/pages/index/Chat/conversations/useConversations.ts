import { onUnmounted, shallowRef } from 'vue'
import { useRecord } from '@/hooks/useRecord'
import { timKit, type TimConversation } from '@/plugins/im'
import { emit, useEvent } from '@/shell/events'
import { asEnvelope } from '@/utils/asEnvelope'

const MAX_CONVERSATIONS = 100

/** The user's conversations, as they change. */
export function useConversations() {
  const conversations = shallowRef<TimConversation[]>([])
  const { state, load } = useRecord(
    () => asEnvelope(timKit.getConversationList({ nextSeq: 0, count: MAX_CONVERSATIONS })),
    ({ conversationList = [] }) => {
      conversations.value = conversationList.filter(({ lastMessage }) => lastMessage)
      emit('chatBadge', conversations.value)
    },
    { isSilent: true },
  )

  onUnmounted(timKit.onConversation(load))
  // An own message was refused, waits for a line, or waits no longer: nobody else tells of it.
  onUnmounted(
    timKit.onMessage(event => {
      const isOutdated = ({ lastMessage }: TimConversation) =>
        event.type === 'onMessageQueued' &&
        lastMessage?.msgId === event.msg.msgId &&
        lastMessage.status !== event.msg.status
      if (event.type === 'onMessageSent' || conversations.value.some(isOutdated)) void load()
    }),
  )
  useEvent('updateConversationList', load)
  // The page may open before messages have been signed in to.
  useEvent('loginFinish', load)
  void load()
  return { conversations, state, load }
}
