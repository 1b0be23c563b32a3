import { NoticeAccount, type TimConversation } from '@/plugins/im/types'

export interface SwipeOption {
  text: string
  color: string
  action: 'pin' | 'delete' | 'read'
}

/** The gateway's senders of topic replies and of report approvals: their conversations stay. */
const UNDELETABLE_ACCOUNTS: string[] = [NoticeAccount.topicReplies, NoticeAccount.approvals]

/** What a swipe to the left offers for a conversation. */
export function optionsOf(conversation: TimConversation, serviceUserId: string | number): SwipeOption[] {
  const { userId, isPinned, unreadCount } = conversation
  const isFixed =
    userId !== undefined && [...UNDELETABLE_ACCOUNTS, String(serviceUserId)].includes(String(userId))
  return [
    { text: isPinned ? '取消置顶' : '置顶', color: 'var(--brand)', action: 'pin' },
    ...(isFixed ? [] : [{ text: '删除', color: 'var(--alert)', action: 'delete' } as const]),
    ...(unreadCount > 0 ? [{ text: '标记为已读', color: 'var(--orange)', action: 'read' } as const] : []),
  ]
}
