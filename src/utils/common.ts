/** Groups, friend requests and cards, for the screens of several areas. */
import { isAccepted } from '@/api/envelope'
import { requestFriend, type SourceInfo } from '@/api/uac/friend'
import { GroupRole, TimCode, timKit } from '@/plugins/im'
import { ConversationType } from '@/plugins/im/types'
import { Handled } from '@/shell/expected'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { topPage } from '@/shell/navigation'
import { goChat } from './goChat'
import type { ShareCardPayload } from './messages/cards'

const GROUP_NAME = '群聊'

const randomBelow = (limit: number) => Math.floor(Math.random() * limit)

/** A digit from 1 to 9, then eight capital letters. */
export const createGroupId = () =>
  (randomBelow(10) || 1) + Array.from({ length: 8 }, () => String.fromCharCode(65 + randomBelow(26))).join('')

/** Makes a group of the chosen friends and the user, writes its first message and opens it. */
export async function createGroup(members: { userId: string }[]) {
  if (members.length < 2) return showToast('群组成员不少于三人')
  const asker = topPage()
  showLoading('正在创建', false)
  const groupId = createGroupId()
  const { code, errMsg, groupInfoList } = await timKit.getGroupsInfo({ groupIdList: [groupId] })
  if (code === TimCode.noConnection) return showToast(errMsg || '创建失败')
  if (groupInfoList?.[0]?.code === TimCode.ok) return hideLoading()
  const created = await timKit.createGroupWithMemberList({
    groupId,
    groupType: 'Public',
    groupName: GROUP_NAME,
    memberList: [
      ...members.map(({ userId }) => ({ userId, role: GroupRole.owner })),
      { userId: timKit.getLoginUser(), role: GroupRole.member },
    ],
  })
  if (created.code !== TimCode.ok) return showToast(created.errMsg || '创建失败')
  showToast('创建成功')
  const { createMessageId } = timKit.createTextMessage({ textMsg: '发起群聊' })
  const sent = await timKit.sendMessage({ groupId, createMessageId })
  // By now the user may be writing in another chat.
  if (sent.code === TimCode.ok && topPage() === asker) afterCreateGroup(groupId)
}

export const afterCreateGroup = (groupId: string) =>
  goChat({ id: groupId, title: GROUP_NAME, type: ConversationType.group })

const outcomes: Record<number, string> = {
  0: '好友添加成功',
  30539: '等待对方验证',
  30010: '好友列表已达上限',
  30014: '对方好友列表已达上限',
  30516: '对方不允许添加',
  30515: '对方在你的黑名单中',
  30525: '你在对方黑名单中',
  30003: '请求的用户账号不存在',
}

/** Asks for a friendship and tells the user how it went. Rejects when the gateway names no outcome. */
export async function addFriend(friendId: string, extra?: SourceInfo, done?: () => void) {
  showLoading('发送好友申请', false)
  const answer = await requestFriend(friendId, extra).finally(hideLoading)
  const resultCode = answer.result?.resultItem[0]?.resultCode
  if (typeof resultCode !== 'number') {
    showToast((!isAccepted(answer) && answer.message) || '添加好友异常')
    throw new Handled(`no outcome of the friend request: ${answer.code}`)
  }
  if (!(resultCode in outcomes)) console.warn('friend request', resultCode)
  showToast(outcomes[resultCode] ?? '添加好友异常')
  done?.()
}

/** Sends a card to one user; answers whether it went out. */
export async function sendCustomMessageToFriend(userId: string, payload: ShareCardPayload) {
  const { code } = await timKit.sendC2CCustomMessage({ userId, customMsg: JSON.stringify(payload) })
  return code === TimCode.ok
}
