import { onUnmounted } from 'vue'
import { TimCode, timKit } from '@/plugins/im'
import { useEvent } from '@/shell/events'
import { createLatest } from '@/utils/latest'
import { JOIN_ROW } from '@/utils/messages/key'
import type { Conversation } from '../conversation'
import { loadPendingRequests } from '../joinRequests'
import { addNewest, removeRows } from './rows'
import type { Messages } from './useMessages'

/** What only groups have: a name that changes, and people who want to join. */
export function useGroup({ groupId }: Conversation, { rows }: Messages, setTitle: (name: string) => void) {
  const latest = createLatest()

  async function readName() {
    if (!groupId) return
    const { groupInfoList } = await timKit.getGroupsInfo({ groupIdList: [groupId] })
    const name = groupInfoList?.[0]?.info?.groupName
    if (name) setTitle(name)
  }

  /** Keeps the row about requests that wait for this user up to date; it moves to the newest end when they change. */
  async function showJoinRequests() {
    if (!groupId) return
    const isLatest = latest.start()
    const { code, requests } = await loadPendingRequests(timKit)
    if (!isLatest() || code !== TimCode.ok) return
    const joinList = requests.filter(request => request.groupId === groupId)
    const extension = joinList.length ? JSON.stringify({ joinList }) : undefined
    if (extension === rows.value.find(({ msgId }) => msgId === JOIN_ROW)?.customElem?.extension) return
    const others = removeRows(rows.value, [JOIN_ROW])
    if (!extension) return void (rows.value = others)
    const line = timKit.createCustomMessage({ customMsg: 'joinMember', extension })
    // Not as an own message, to which the list would scroll.
    rows.value = addNewest(others, { ...line, groupId, msgId: JOIN_ROW, isSelf: false })
  }

  // It may be the name of another group.
  useEvent('changeChatName', readName)
  onUnmounted(
    timKit.onGroup(event => {
      if (event.groupId === groupId)
        void (event.type === 'onGroupInfoChanged' ? readName() : showJoinRequests())
    }),
  )

  return { showJoinRequests }
}
