import type { TimConversation } from '../../src/plugins/im/types.ts'
import { TimCode } from '../../src/plugins/im/types.ts'
import { countUnread, messageFor, readBack, viewOf } from './chats.ts'
import { done, refusal, type Handlers } from './operation.ts'
import { tell, type Account, type ImState } from './state.ts'

export function conversationFor(
  im: ImState,
  me: Account,
  conversationId: string,
): TimConversation | undefined {
  const view = viewOf(im, me, conversationId)
  if (!view) return undefined
  const { groupId } = view.chat
  const userId = groupId ? undefined : conversationId.replace('c2c_', '')
  const group = groupId ? im.groups.get(groupId)?.info : undefined
  const user = userId ? im.accounts.get(userId)?.profile : undefined
  const [last] = readBack(me, view, Infinity, 1)
  return {
    conversationId,
    type: groupId ? 2 : 1,
    ...(groupId ? { groupId } : { userId }),
    showName: group?.groupName || (userId && me.friends.get(userId)) || user?.userName || groupId || userId!,
    avatar: group?.groupAvatar || user?.userAvatar || '',
    unreadCount: countUnread(me, view),
    isPinned: view.isPinned,
    recvOpt: view.recvOpt,
    ...(last && { lastMessage: messageFor(im, me, last) }),
  }
}

/** Changes the user's own settings of a conversation, and tells his phones. */
function change(
  im: ImState,
  me: Account,
  conversationId: string,
  settings: { isPinned?: boolean; recvOpt?: number },
) {
  const view = viewOf(im, me, conversationId)
  if (!view) return refusal(TimCode.noRight, '没有该会话')
  Object.assign(view, settings)
  tell(me, undefined, conversationId)
  return done
}

export const conversations: Handlers<
  | 'getConversation'
  | 'markRead'
  | 'deleteConversation'
  | 'pinConversation'
  | 'setC2CReceiveMessageOpt'
  | 'setGroupReceiveMessageOpt'
> = {
  getConversation(im, me, { conversationId }) {
    const conversation = conversationFor(im, me, conversationId)
    return conversation ? { code: TimCode.ok, conversation } : refusal(TimCode.noRight, '没有该会话')
  },

  markRead(im, me, { conversationId, upTo }) {
    const view = viewOf(im, me, conversationId)
    const last = im.messages.get(upTo)
    if (!view || last?.chat !== view.chat) return refusal(TimCode.badMessage, '消息不存在')
    view.readTo = Math.max(view.readTo, last.position + 1)
    tell(me, undefined, conversationId)
    return done
  },

  deleteConversation(im, me, { conversationId }) {
    const view = viewOf(im, me, conversationId)
    if (!view) return refusal(TimCode.noRight, '没有该会话')
    view.from = view.chat.messages.length
    view.isPinned = false
    tell(me, undefined, conversationId, true)
    return done
  },

  pinConversation: (im, me, { conversationId, isPinned }) =>
    change(im, me, conversationId, { isPinned: !!isPinned }),

  setC2CReceiveMessageOpt(im, me, { userIdList, opt }) {
    const answers = userIdList.map(id => change(im, me, `c2c_${id}`, { recvOpt: opt ? 2 : 0 }))
    return answers.find(({ code }) => code !== TimCode.ok) ?? done
  },

  setGroupReceiveMessageOpt: (im, me, { groupId, opt }) =>
    change(im, me, `group_${groupId}`, { recvOpt: opt ? 2 : 0 }),
}
