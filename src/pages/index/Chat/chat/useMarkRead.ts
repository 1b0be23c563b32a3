import { onShow, usePage } from '@/shell/page'
import { markAsRead, type Conversation } from '../conversation'

/** Marks the chat as read while it is visible. */
export function useMarkRead(conversation: Conversation) {
  const { isShown } = usePage()
  const markRead = () => {
    if (isShown() && !document.hidden) void markAsRead(conversation)
  }
  onShow(markRead)
  return markRead
}
