import { computed, onUnmounted, reactive, watch } from 'vue'
import { TimCode, timKit, type TimConversation } from '@/plugins/im'

/** The ids of the listed groups that were dismissed. Their conversations stay, so that the history can be read. */
export function useDissolvedGroups(conversations: () => TimConversation[]) {
  const dissolved = reactive(new Set<string>())
  const groupIds = computed(() => conversations().flatMap(({ groupId }) => groupId ?? []))

  async function load() {
    const groupIdList = groupIds.value
    if (!groupIdList.length) return
    const { groupInfoList = [] } = await timKit.getGroupsInfo({ groupIdList })
    for (const [place, groupId] of groupIdList.entries())
      if (groupInfoList[place]?.code === TimCode.groupDissolved) dissolved.add(groupId)
  }

  watch(() => groupIds.value.length, load)
  onUnmounted(timKit.onConversation(({ type }) => type === 'onSyncServerFinish' && load()))
  onUnmounted(timKit.onGroup(({ type, groupId }) => type === 'onGroupDismissed' && dissolved.add(groupId)))
  return dissolved
}
