import { onUnmounted, shallowRef } from 'vue'
import type { Friend } from '@/api/uac/friend'
import { TimCode, timKit, type TimFriendApplication, type TimFriendInfo } from '@/plugins/im'
import { emit, useEvent } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { getUserInfoById } from '@/utils/dictionaries'
import { createLatest } from '@/utils/latest'
import { useFriends } from './useFriends'

const RECEIVED = 1
/** The gateway learns of a change a moment after the messaging service. */
const GATEWAY_LAG_MS = 300

/** A new friend's row, until the gateway's takes its place. */
const toRow = ({ userId, userFullInfo }: TimFriendInfo): Friend => ({
  friendId: userId,
  userId,
  nickName: userFullInfo.userName,
  faceUrl: userFullInfo.userAvatar,
  groupName: '',
  groupPosition: '',
  groupGrade: 0,
  groupGradeDesc: '',
  isIdentification: false,
  isSpecialGuest: false,
  isOverThreeDay: false,
})

async function announceRemoval(userId: string) {
  const { nickName } = await getUserInfoById(userId)
  if (nickName) showToast(`${nickName}解除好友关系`)
}

/** The friends and the unread applications, as they change. It tells the rest of the app of each change. */
export function useContacts() {
  const { friends, state, load: loadFriends } = useFriends()
  const unreadCount = shallowRef(0)
  const applicants = shallowRef<TimFriendApplication[]>([])
  const latest = createLatest()
  let timer: ReturnType<typeof setTimeout> | undefined

  async function loadApplications() {
    const isLatest = latest.start()
    const { code, unreadCount: count = 0, friendList = [] } = await timKit.getFriendApplicationList()
    if (!isLatest() || code !== TimCode.ok) return
    unreadCount.value = count
    applicants.value = friendList.slice(0, count).filter(({ type }) => type === RECEIVED)
    emit('friendBadge', count)
  }

  function append(added: TimFriendInfo[]) {
    const known = new Set(friends.value.map(({ friendId }) => friendId))
    friends.value = [...friends.value, ...added.filter(({ userId }) => !known.has(userId)).map(toRow)]
  }

  const stopFriends = timKit.onFriend(event => {
    if (event.type === 'onFriendListAdded') append(event.infoList)
    emit('refreshFriend')
    void loadApplications()
    clearTimeout(timer)
    if (event.type === 'onFriendListDeleted') {
      for (const userId of event.userIdList) void announceRemoval(userId)
      void loadFriends(event.userIdList)
    } else timer = setTimeout(() => void loadFriends(), GATEWAY_LAG_MS)
  })
  // A phone that starts without a connection learns of its applications when it has one.
  const stopSync = timKit.onConversation(({ type }) => type === 'onSyncServerFinish' && loadApplications())

  onUnmounted(() => {
    stopFriends()
    stopSync()
    clearTimeout(timer)
  })
  useEvent('refreshContact', () => {
    void loadFriends()
    void loadApplications()
  })
  void loadApplications()

  return { friends, state, unreadCount, applicants, loadFriends }
}
