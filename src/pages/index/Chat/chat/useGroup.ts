import { onUnmounted } from 'vue'
import { timKit } from '@/plugins/im'
import { useEvent } from '@/shell/events'
import type { Conversation } from '../conversation'
import { addNewest } from './rows'
import type { Messages } from './useMessages'

/** What only groups have: a name that changes, and people who want to join. */
export function useGroup(
  { groupId, target }: Conversation,
  { rows }: Messages,
  setTitle: (name: string) => void,
) {
  async function readName() {
    if (!groupId) return
    const { groupInfoList } = await timKit.getGroupsInfo({ groupIdList: [groupId] })
    const name = groupInfoList?.[0]?.info?.groupName
    if (name) setTitle(name)
  }

  /** Adds a line about the requests that wait for this user. */
  async function showJoinRequests() {
    if (!groupId) return
    const { groupApplicationList = [] } = await timKit.getGroupApplicationList()
    const joinList = groupApplicationList.filter(
      request => request.handleStatus === 0 && request.groupId === groupId,
    )
    if (!joinList.length) return
    const line = timKit.createCustomMessage({
      customMsg: 'joinMember',
      extension: JSON.stringify({ joinList }),
    })
    rows.value = addNewest(rows.value, { ...line, ...target })
  }

  // It may be the name of another group.
  useEvent('changeChatName', readName)
  onUnmounted(
    timKit.onGroup(event => {
      if (event.groupId !== groupId) return
      if (event.type === 'onReceiveJoinApplication') void showJoinRequests()
      if (event.type === 'onGroupInfoChanged') void readName()
    }),
  )

  return { showJoinRequests }
}
