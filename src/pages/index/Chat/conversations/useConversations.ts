import { onUnmounted, shallowRef } from 'vue'
import { timKit, type TimConversation } from '@/plugins/im'
import { emit, useEvent } from '@/shell/events'
import { createLatest } from '@/utils/latest'

const MAX_CONVERSATIONS = 100

/** The user's conversations, as they change. */
export function useConversations() {
  const conversations = shallowRef<TimConversation[]>([])
  const isLoaded = shallowRef(false)
  const latest = createLatest()

  async function load() {
    const isLatest = latest.start()
    const { code, conversationList } = await timKit.getConversationList({
      nextSeq: 0,
      count: MAX_CONVERSATIONS,
    })
    if (!isLatest()) return
    if (code !== 0) return console.warn('conversations', code)
    conversations.value = (conversationList ?? []).filter(({ lastMessage }) => lastMessage)
    isLoaded.value = true
    emit('chatBadge', conversations.value)
  }

  onUnmounted(timKit.onConversation(load))
  useEvent('updateConversationList', load)
  void load()
  return { conversations, isLoaded, load }
}
