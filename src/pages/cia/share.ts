import { showToast } from '@/shell/feedback'
import { sendCustomMessageToFriend } from '@/utils/common'
import type { ShareCardPayload } from '@/utils/messages/cards'
import { chooseFriendList } from '@/utils/userPickers'

/** Lets the user choose friends, and sends each of them the card. Only a failure is reported. */
export async function share(card: ShareCardPayload) {
  const friends = await chooseFriendList({ pageName: '选择聊天', selectType: 'multiple' })
  const sent = await Promise.all(friends.map(({ userId }) => sendCustomMessageToFriend(userId, card)))
  const failures = sent.filter(isSent => !isSent).length
  if (failures) showToast(failures === sent.length ? '分享失败' : `${failures}位好友分享失败`)
}
