import { timKit, type TimFriendInfo } from '@/plugins/im'
import { loadFriendList } from '@/utils/listedPeople'

export const nameOf = ({ friendRemark, userFullInfo, userId }: TimFriendInfo) =>
  friendRemark || userFullInfo.userName || userId

/** The people of a call in the order asked; members of a group need not be friends. */
export async function loadPeople(userIdList: string[]): Promise<TimFriendInfo[]> {
  const [friends, users] = await Promise.all([loadFriendList(), timKit.getUsersInfo({ userIdList })])
  return userIdList.map(userId => {
    const friend = friends.friendList?.find(friend => friend.userId === userId)
    const user = users.members?.find(member => member.userId === userId)
    return (
      friend ?? {
        userId,
        friendRemark: '',
        userFullInfo: user ?? { userId, userName: '', userAvatar: '' },
      }
    )
  })
}
