/**
 * People whom the messaging service lists. A long list takes several requests, or a slow phone a while to read. So the
 * last one is kept until it changes, and what shows it again opens without waiting.
 */
import { getAllGroupMembers, TimCode, timKit, type TimAnswer } from '@/plugins/im'
import { onSessionEnd } from '@/shell/sessionEnd'

function keepLast<Answer extends TimAnswer>(
  ask: (id: string) => Promise<Answer>,
  watchChanges: (forget: () => void, isKept: (id?: string) => boolean) => void,
) {
  let kept: { id: string; answer: Promise<Answer> } | undefined
  let isWatched = false
  const forget = () => void (kept = undefined)
  onSessionEnd(forget)

  function load(id = '') {
    if (!isWatched) {
      watchChanges(forget, id => id === kept?.id)
      // No event tells of what changed while the connection was down.
      timKit.onConversation(({ type }) => type === 'onSyncServerFinish' && forget())
      isWatched = true
    }
    if (kept?.id === id) return kept.answer
    const answer = ask(id)
    kept = { id, answer }
    void answer.then(({ code }) => code !== TimCode.ok && kept?.answer === answer && forget())
    return answer
  }
  return { load, forget }
}

export const { load: loadGroupMembers, forget: forgetGroupMembers } = keepLast(
  groupId => getAllGroupMembers(groupId),
  (forget, isKept) => {
    timKit.onGroup(({ groupId }) => isKept(groupId) && forget())
    // A member's record holds the user's remark for that friend.
    timKit.onFriend(forget)
  },
)

export const { load: loadFriendList, forget: forgetFriendList } = keepLast(
  () => timKit.getFriendList(),
  forget => timKit.onFriend(forget),
)
