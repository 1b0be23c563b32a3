import { createGroup } from '@/utils/common'
import { chooseFriendList } from '@/utils/userPickers'

/** Lets the user choose friends, and founds a group with them. */
export async function startGroupChat() {
  await createGroup(await chooseFriendList({ pageName: '发起群聊', selectType: 'multiple' }))
}
