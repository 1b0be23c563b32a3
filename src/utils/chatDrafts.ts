import { TimCode, timKit } from '@/plugins/im'
import { delItem, findItems } from '@/shell/storage'

export const chatDraftKey = (conversationId: string) => `chatDraft_${conversationId}`

/** Deletes a chat, with the message that is half written in it. */
export async function deleteChat(conversationId: string) {
  const answer = await timKit.deleteConversation({ conversationId })
  if (answer.code === TimCode.ok) delItem(chatDraftKey(conversationId))
  return answer
}

/** The chats in which something is half written, by their titles. */
export const listChatDrafts = () =>
  findItems<{ title: string }>(chatDraftKey('')).map(({ title }) => title || '聊天')
