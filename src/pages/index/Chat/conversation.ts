import { timKit, type TimMessage, type TimTarget } from '@/plugins/im'
import { NoticeAccount, TimCode } from '@/plugins/im/types'
import type { ChatTarget } from '@/shell/events'
import { onSessionEnd } from '@/shell/sessionEnd'
import { useChat } from '@/store/modules/chat'

/** The gateway's senders of topic replies and of report audits: nobody writes to them. */
const SYSTEM_USERS = new Set<string>([NoticeAccount.topicReplies, NoticeAccount.approvals])

export interface Conversation {
  id: string
  title: string
  userId?: string
  groupId?: string
  isSystem: boolean
  /** The offer, buy request or job that led here. */
  source: { sourceType?: number; sourceId?: string }
  target: TimTarget
}

function createConversation({ conversationId = '', title = '', ...params }: ChatTarget): Conversation {
  const userId = params.userId && String(params.userId)
  const groupId = params.groupId ? String(params.groupId) : undefined
  return {
    id: conversationId,
    title,
    ...(userId ? { userId } : { groupId }),
    isSystem: SYSTEM_USERS.has(userId || ''),
    source: {
      ...(params.sourceType && { sourceType: Number(params.sourceType) }),
      ...(params.sourceId && { sourceId: String(params.sourceId) }),
    },
    target: userId ? { userId } : { groupId: groupId ?? '' },
  }
}

let last: ChatTarget | undefined
onSessionEnd(() => (last = undefined))

/** What the page was opened for; opened without parameters, as after a tap on a push, the last chat again. */
export function takeConversation() {
  last = useChat().takeChatParams() ?? last
  return last && createConversation(last)
}

export const belongsTo = ({ userId, groupId }: Conversation, message: TimMessage) =>
  groupId ? message.groupId === groupId : !message.groupId && (message.userId ?? message.sender) === userId

/** A page of messages before `msgId`, newest first; undefined when the request failed. */
export async function readHistory({ target }: Conversation, count: number, msgId?: string) {
  const { code, msgs } = await ('groupId' in target
    ? timKit.getGroupHistoryMessageList({ ...target, count, msgId })
    : timKit.getC2CHistoryMessageList({ ...target, count, msgId }))
  return code === TimCode.ok ? msgs : undefined
}

export const markAsRead = ({ target }: Conversation) =>
  'groupId' in target ? timKit.markGroupMessageAsRead(target) : timKit.markC2CMessageAsRead(target)
