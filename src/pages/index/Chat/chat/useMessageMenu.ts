import { ref, shallowRef, watch, type Ref } from 'vue'
import { useSubmit } from '@/hooks/useSubmit'
import {
  MessageStatus,
  TimCode,
  timKit,
  type CreatedMessage,
  type TimAnswer,
  type TimMessage,
} from '@/plugins/im'
import { copyText } from '@/shell/clipboard'
import { showToast } from '@/shell/feedback'
import { loadCode } from '@/shell/lateCode'
import { keyOf } from '@/utils/messages/key'
import { textOf } from '@/utils/messages/text'
import type { Conversation } from '../conversation'
import { menuOf, type MenuAction } from './menu'
import { isSystemLine, removeRows, revokeRow } from './rows'
import type { Press } from '@/hooks/useLongPress'
import type { Messages } from './useMessages'

const PATIENCE_MS = 4000
const waiting = { code: TimCode.ok, errMsg: '网络恢复后自动转发' }

interface OpenMenu {
  actions: MenuAction[]
  x: number
  y: number
}

const isRevoked = (message?: TimMessage) => message?.status === MessageStatus.revoked

/** What a long press on a message offers, and choosing several at once. */
export function useMessageMenu(
  { userId, title }: Conversation,
  { rows }: Messages,
  quote: Ref<TimMessage | undefined>,
) {
  const menu = shallowRef<OpenMenu>()
  /** The keys of the chosen messages; absent while none are being chosen. */
  const checked = ref<Set<string>>()
  let message: TimMessage | undefined
  const { run, wait } = useSubmit()

  function open(pressed: TimMessage, { target, x, y }: Press) {
    const actions = menuOf(pressed)
    const room = target.closest('.room')?.getBoundingClientRect()
    if (!actions.length || !room) return
    message = pressed
    menu.value = { actions, x: x - room.left, y: y - room.top }
  }

  const close = () => (menu.value = undefined)

  // It may have been sent, deleted or taken back meanwhile.
  watch(rows, all => {
    const now = message && all.find(row => keyOf(row) === keyOf(message!))
    if (!now || isRevoked(now) !== isRevoked(message)) close()
    message = now
  })

  async function remove(msgIdList: string[]) {
    const { code, errMsg } = await wait(() => timKit.deleteMessages({ msgIdList }), '正在删除')
    if (code === TimCode.ok) rows.value = removeRows(rows.value, msgIdList)
    else showToast(code === TimCode.tooManyMessages ? '最多只能删除30条消息' : errMsg || '删除失败')
    return code === TimCode.ok
  }

  /** Sends what `create` makes to a friend of the user's choice; true when it went out, or waits for a line. */
  async function forward(create: () => CreatedMessage) {
    const { chooseFriendList } = await loadCode(() => import('@/utils/userPickers'))
    const friend = await chooseFriendList({
      selectType: 'radio',
      pageName: '选择转发人',
      defaultSelectIds: userId ? [userId] : [],
      defaultIsDisabled: true,
    }).catch(() => undefined)
    if (!friend) return false
    const { createMessageId } = create()
    const sent = timKit.sendMessage({ createMessageId, userId: friend.userId })
    const late = new Promise<TimAnswer>(resolve => setTimeout(resolve, PATIENCE_MS, waiting))
    const { code, errMsg } = await wait(() => Promise.race([sent, late]), '正在转发')
    showToast(errMsg || (code === TimCode.ok ? '转发成功' : '转发失败'))
    return code === TimCode.ok
  }

  async function revoke({ msgId }: TimMessage) {
    const { code, errMsg } = await wait(() => timKit.revokeMessage({ msgId }), '正在撤回')
    if (code === TimCode.ok) {
      rows.value = revokeRow(rows.value, msgId)
      showToast('撤回成功')
    } else showToast(code === TimCode.revokeTooLate ? '消息超时' : errMsg || '撤回失败')
  }

  const actions: Record<MenuAction, (chosen: TimMessage) => unknown> = {
    copy: chosen => copyText(textOf(chosen)).then(() => showToast('已复制', 1500, false)),
    forward: ({ msgId }) => forward(() => timKit.createForwardMessage({ msgId })),
    delete: chosen => remove([chosen.msgId]),
    quote: chosen => (quote.value = chosen),
    check: chosen => (checked.value = new Set([keyOf(chosen)])),
    revoke,
  }

  function choose(action: MenuAction) {
    close()
    if (message) void actions[action](message)
  }

  function toggle(message: TimMessage) {
    const chosen = new Set(checked.value)
    if (!chosen.delete(keyOf(message))) chosen.add(keyOf(message))
    checked.value = chosen
  }

  /** As they are now: one may have gone out since. */
  const listChosen = () => rows.value.filter(row => checked.value?.has(keyOf(row)))

  async function batchDelete() {
    const chosen = listChosen().map(({ msgId }) => msgId)
    if (chosen.length && (await remove(chosen))) checked.value = undefined
  }

  /** The chat's title can be the user's private remark, which is nothing for others. */
  async function publicTitle() {
    if (!userId) return title
    const { members } = await timKit.getUsersInfo({ userIdList: [userId] })
    return members?.[0]?.userName || '好友'
  }

  /** Forwards the chosen messages as one merged record. */
  async function batchForward() {
    const chosen = listChosen().filter(row => row.status === MessageStatus.sent && !isSystemLine(row))
    if (!chosen.length) return showToast('所选消息不能转发')
    const chatName = await wait(publicTitle, '加载中')
    const isSent = await forward(() =>
      timKit.createMergerMessage({
        msgIdList: chosen.map(({ msgId }) => msgId),
        abstractList: chosen.map(({ userName }) => `${userName}:消息`),
        title: `和${chatName}的聊天`,
        compatibleText: '合并消息',
      }),
    )
    if (isSent) checked.value = undefined
  }

  return { menu, checked, open, close, choose, toggle, batchDelete, batchForward: () => run(batchForward) }
}
