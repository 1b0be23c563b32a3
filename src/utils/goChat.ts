import { LoginStatus, timKit } from '@/plugins/im'
import { ConversationType } from '@/plugins/im/types'
import { emit, type ChatTarget } from '@/shell/events'
import { showToast } from '@/shell/feedback'

/** Opens the chat with a person or a group. The record gains what the chat page needs. */
export function goChat(target?: ChatTarget) {
  if (!target?.id) return showToast('userId为空')
  const isPerson = Number(target.type) === ConversationType.person
  target.conversationId = `${isPerson ? 'c2c' : 'group'}_${target.id}`
  target[isPerson ? 'userId' : 'groupId'] = target.id
  emit('goChat', target)
}

/** What the messaging service says of each: `relationType` 3 is a friend both ways. */
export async function isFriend(userIdList: string[]) {
  if (timKit.getLoginStatus().loginStatus !== LoginStatus.loggedIn)
    await new Promise(resolve => setTimeout(resolve, 1000))
  const { list, errMsg } = await timKit.checkFriend({ userIdList, checkType: 2 })
  return list ?? Promise.reject(errMsg)
}
