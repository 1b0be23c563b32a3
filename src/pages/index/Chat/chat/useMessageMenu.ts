import { ref, shallowRef, type Ref } from 'vue'
import { TimCode, timKit, type TimMessage } from '@/plugins/im'
import { copyText } from '@/shell/clipboard'
import { showToast } from '@/shell/feedback'
import { textOf } from '@/utils/messages/text'
import type { Conversation } from '../conversation'
import { menuOf, type MenuAction } from './menu'
import { removeRows, revokeRow } from './rows'
import type { Press } from '@/hooks/useLongPress'
import type { Messages } from './useMessages'

interface OpenMenu {
  actions: MenuAction[]
  x: number
  y: number
}

/** What a long press on a message offers, and choosing several at once. */
export function useMessageMenu(
  { userId }: Conversation,
  { rows }: Messages,
  quote: Ref<TimMessage | undefined>,
) {
  const menu = shallowRef<OpenMenu>()
  /** The ids of the chosen messages; absent while none are being chosen. */
  const checked = ref<Set<string>>()
  let message: TimMessage | undefined

  function open(pressed: TimMessage, { target, x, y }: Press) {
    const actions = menuOf(pressed)
    const room = target.closest('.room')?.getBoundingClientRect()
    if (!actions.length || !room) return
    message = pressed
    menu.value = { actions, x: x - room.left, y: y - room.top }
  }

  const close = () => (menu.value = undefined)

  async function remove(msgIdList: string[]) {
    const { code } = await timKit.deleteMessages({ msgIdList })
    if (code === TimCode.tooManyMessages) showToast('最多只能删除30条消息')
    if (code === TimCode.ok) rows.value = removeRows(rows.value, msgIdList)
    return code === TimCode.ok
  }

  async function forward({ msgId }: TimMessage) {
    const { chooseFriendList } = await import('@/utils/userPickers')
    const friend = await chooseFriendList({
      selectType: 'radio',
      pageName: '选择转发人',
      defaultSelectIds: userId ? [userId] : [],
      defaultIsDisabled: true,
    }).catch(() => undefined)
    if (!friend) return
    const { createMessageId } = timKit.createForwardMessage({ msgId })
    const { code, errMsg } = await timKit.sendMessage({ createMessageId, userId: friend.userId })
    showToast(code === TimCode.ok ? '转发成功' : errMsg || '转发失败')
  }

  async function revoke({ msgId }: TimMessage) {
    const { code, errMsg } = await timKit.revokeMessage({ msgId })
    if (code === TimCode.ok) {
      rows.value = revokeRow(rows.value, msgId)
      showToast('撤回成功')
    } else showToast(code === TimCode.revokeTooLate ? '消息超时' : errMsg || '撤回失败')
  }

  const actions: Record<MenuAction, (chosen: TimMessage) => unknown> = {
    copy: chosen => copyText(textOf(chosen)).then(() => showToast('已复制', 1500, false)),
    forward,
    delete: chosen => remove([chosen.msgId]),
    quote: chosen => (quote.value = chosen),
    check: chosen => (checked.value = new Set([chosen.msgId])),
    revoke,
  }

  function choose(action: MenuAction) {
    close()
    if (message) void actions[action](message)
  }

  function toggle({ msgId }: TimMessage) {
    const chosen = new Set(checked.value)
    if (!chosen.delete(msgId)) chosen.add(msgId)
    checked.value = chosen
  }

  async function batchDelete() {
    const chosen = [...(checked.value ?? [])]
    if (chosen.length && (await remove(chosen))) checked.value = undefined
  }

  return { menu, checked, open, close, choose, toggle, batchDelete }
}
