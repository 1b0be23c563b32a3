import { findItems } from './storage'

export const chatDraftKey = (conversationId: string) => `chatDraft_${conversationId}`

/** The chats in which something is half written, by their titles. */
export const listChatDrafts = () =>
  findItems<{ title: string }>(chatDraftKey('')).map(({ title }) => title || '聊天')
