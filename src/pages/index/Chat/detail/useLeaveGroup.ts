import type { Submitter } from '@/hooks/useSubmit'
import { socialPage } from '@/pages'
import { GroupRole, timKit, type TimAnswer, type TimGroupMember } from '@/plugins/im'
import { emit } from '@/shell/events'
import { showToast } from '@/shell/feedback'
import { switchTab } from '@/shell/navigation'
import { usePage } from '@/shell/page'
import { asEnvelope } from '@/utils/asEnvelope'
import { deleteChat } from '@/utils/chatDrafts'
import { forgetGroupMembers, loadGroupMembers } from '@/utils/listedPeople'
import { inDisplayOrder } from './members'

/** Quitting and dismissing. Each step waits until the one before has succeeded; a refusal ends it with its message. */
export function useLeaveGroup(groupId: string, { run, send, confirm }: Submitter) {
  const page = usePage()
  const ask = (desc: string) =>
    confirm({ title: '提示', desc, cancelText: '取消', confirmText: '确定', isCentered: true })
  const perform = (call: () => Promise<TimAnswer>) => send(() => asEnvelope(call()))

  /** A call may be on top by now: it must not be closed. */
  const exit = () => (page.isShown() ? switchTab(socialPage) : page.back())

  async function dissolve(groupType?: string) {
    if (!(await ask('确认解散群组吗？'))) return
    return perform(async () => {
      const answer = await timKit.deleteGroup({ groupId })
      return groupType === 'Work' ? { ...answer, errMsg: '工作群不能解散' } : answer
    })
  }

  async function handOverAndQuit(successor?: TimGroupMember) {
    if (!(await ask('确认删除并退出群组吗？'))) return
    if (successor) {
      if (!(await perform(() => timKit.transferGroupOwner({ groupId, userId: successor.userId })))) return
      emit('updateGroupInfo')
    }
    return perform(() => timKit.quitGroup({ groupId }))
  }

  const dismiss = (groupType?: string) =>
    run(async () => {
      if (!(await dissolve(groupType))) return
      showToast('群已解散成功')
      await exit()
    })

  /** An owner hands the group to the next member in display order, or dismisses it when there is none. */
  const quit = (conversationId: string, groupType?: string) =>
    run(async () => {
      // Read anew: they decide whether the group is handed over or dismissed.
      forgetGroupMembers()
      const answer = await send(() => asEnvelope(loadGroupMembers(groupId)), { waitText: '加载中' })
      if (!answer) return
      const [first, next] = inDisplayOrder(answer.result.members)
      const isOwner = first?.role === GroupRole.owner && first.userId === timKit.getLoginUser()
      const isAlone = isOwner && !next
      if (!(await (isAlone ? dissolve(groupType) : handOverAndQuit(isOwner ? next : undefined)))) return
      const isDeleted = await perform(() => deleteChat(conversationId))
      if (isDeleted) showToast(isAlone ? '群已解散成功' : '退出成功')
      await exit()
    })

  return { dismiss, quit }
}
