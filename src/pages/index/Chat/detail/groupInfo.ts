import { onUnmounted, shallowRef } from 'vue'
import type { ApiEnvelope } from '@/api/envelope'
import { useRecord } from '@/hooks/useRecord'
import { timKit, type TimGroupInfo } from '@/plugins/im'
import { useEvent } from '@/shell/events'
import { asEnvelope } from '@/utils/asEnvelope'

export async function loadGroupInfo(groupId: string): Promise<ApiEnvelope<TimGroupInfo | undefined>> {
  const answer = await asEnvelope(timKit.getGroupsInfo({ groupIdList: [groupId] }))
  return { ...answer, result: answer.result.groupInfoList?.[0]?.info }
}

/** A group's profile, as it changes; undefined until it is there. */
export function useGroupInfo(groupId: string) {
  const info = shallowRef<TimGroupInfo>()
  const { state, load } = useRecord(
    () => loadGroupInfo(groupId),
    loaded => (info.value = loaded),
    { isSilent: true, isReadOnly: true },
  )

  void load()
  useEvent('updateGroupInfo', load)
  onUnmounted(
    timKit.onGroup(event => event.groupId === groupId && event.type === 'onGroupInfoChanged' && load()),
  )
  return { info, state, load }
}
