import { onUnmounted, shallowRef } from 'vue'
import { isAccepted, type ApiEnvelope } from '@/api/envelope'
import { timKit, type TimGroupInfo } from '@/plugins/im'
import { useEvent } from '@/shell/events'
import { asEnvelope } from '@/utils/asEnvelope'
import { createLatest } from '@/utils/latest'

/** 0 nobody may join, 1 an administrator decides, 2 anybody may. */
export const JoinOption = { forbidden: 0, byApproval: 1, open: 2 } as const

export async function loadGroupInfo(groupId: string): Promise<ApiEnvelope<TimGroupInfo | undefined>> {
  const answer = await asEnvelope(timKit.getGroupsInfo({ groupIdList: [groupId] }))
  return { ...answer, result: answer.result.groupInfoList?.[0]?.info }
}

/** A group's profile, as it changes; undefined until it is there. */
export function useGroupInfo(groupId: string) {
  const info = shallowRef<TimGroupInfo>()
  const latest = createLatest()

  async function load() {
    const isLatest = latest.start()
    const answer = await loadGroupInfo(groupId)
    if (isLatest() && isAccepted(answer)) info.value = answer.result
  }

  void load()
  useEvent('updateGroupInfo', load)
  onUnmounted(
    timKit.onGroup(event => event.groupId === groupId && event.type === 'onGroupInfoChanged' && load()),
  )
  return info
}
