import { onUnmounted, ref } from 'vue'
import type { SourceInfo } from '@/api/uac/friend'
import { useSubmit } from '@/hooks/useSubmit'
import { Relation, timKit } from '@/plugins/im'
import { BothWays } from '@/plugins/im/types'
import { emit } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { usePage } from '@/shell/page'
import { asEnvelope } from '@/utils/asEnvelope'
import { addFriend } from '@/utils/common'
import { isFriend as checkFriends } from '@/utils/goChat'
import { createLatest } from '@/utils/latest'

const TAP_BURST_MS = 300

const deleteDialogInfo = {
  title: '删除好友',
  desc: '确认删除该好友吗?',
  cancelText: '取消',
  confirmText: '确定',
  isCentered: true,
}

/** Whether the user and somebody are friends, as it changes, and the three ways to change it. */
export function useFriendship(userId: string, source: SourceInfo) {
  const page = usePage()
  const { run, send, confirm } = useSubmit()
  /** Undefined until the service has answered. */
  const isFriend = ref<boolean>()
  const latest = createLatest()

  async function check() {
    const isLatest = latest.start()
    const [relation] = await checkFriends([userId]).catch(() => [])
    if (isLatest()) isFriend.value = relation?.relationType === Relation.mutual
  }
  onUnmounted(timKit.onFriend(check))

  const request = () =>
    run(async () => {
      const burst = new Promise(resolve => setTimeout(resolve, TAP_BURST_MS))
      await addFriend(userId, source)
      await Promise.all([check(), burst])
    })

  const remove = () =>
    run(async () => {
      if (!(await confirm(deleteDialogInfo))) return
      const isDone = await send(() =>
        asEnvelope(timKit.deleteFromFriendList({ userIdList: [userId], deleteType: 2 })),
      )
      if (!isDone) return
      emit('refreshFriend')
      await page.back()
    })

  const accept = () =>
    run(async () => {
      if (!(await send(() => asEnvelope(timKit.acceptFriendApplication({ userId, type: BothWays.accept })))))
        return
      showToast('已同意')
      await page.back()
      emit('accessApply')
      emit('refreshFriend')
    })

  return { isFriend, check, request, remove, accept }
}
