/**
 * The members of the group that was asked for last. A large group takes several requests: its chat reads them, and
 * its details and member pickers then open without waiting.
 */
import { getAllGroupMembers, TimCode, timKit, type TimOff } from '@/plugins/im'
import { onSessionEnd } from '@/shell/sessionEnd'

let cached: { groupId: string; answer: ReturnType<typeof getAllGroupMembers> } | undefined
let subscriptions: TimOff[] | undefined

export const forgetGroupMembers = () => void (cached = undefined)
onSessionEnd(forgetGroupMembers)

export function loadGroupMembers(groupId: string) {
  subscriptions ??= [
    timKit.onGroup(event => event.groupId === cached?.groupId && forgetGroupMembers()),
    // A member's record holds the user's remark for that friend.
    timKit.onFriend(forgetGroupMembers),
  ]
  if (cached?.groupId === groupId) return cached.answer
  const answer = getAllGroupMembers(groupId)
  cached = { groupId, answer }
  void answer.then(({ code }) => code !== TimCode.ok && cached?.answer === answer && forgetGroupMembers())
  return answer
}
