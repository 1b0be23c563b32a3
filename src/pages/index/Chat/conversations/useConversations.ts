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
  useEvent('updateConversationList', load)
  void load()
  return { conversations, state, load }
}
