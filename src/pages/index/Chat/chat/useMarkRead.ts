import { onUnmounted } from 'vue'
import { timKit, type TimConversation } from '@/plugins/im'
import { onShow, usePage } from '@/shell/page'
import { markAsRead, type Conversation } from '../conversation'

/** Marks the chat as read while it is visible. Its count can come later than its messages. */
export function useMarkRead(conversation: Conversation) {
  const { isShown } = usePage()
  const markRead = () => {
    if (isShown() && !document.hidden) void markAsRead(conversation)
  }
  const isUnread = ({ conversationId, unreadCount }: TimConversation) =>
    conversationId === conversation.id && unreadCount > 0
  onShow(markRead)
  onUnmounted(
    timKit.onConversation(event => {
      if (event.type === 'onConversationChanged' && event.conversationList.some(isUnread)) markRead()
    }),
  )
}
