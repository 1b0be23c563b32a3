import type { ApiEnvelope } from '@/api/envelope'
import { Relation, TimCode, timKit, type TimFriendInfo } from '@/plugins/im'
import { asEnvelope } from '@/utils/asEnvelope'

export interface Person extends TimFriendInfo {
  relationType: number
  /** On the user's own list of friends, whatever the other's says. */
  isFriend: boolean
}

/** A friend's record, or a stranger's profile in the same shape. */
export async function loadPerson(userId: string): Promise<ApiEnvelope<Person | undefined>> {
  const userIdList = [userId]
  const checked = await timKit.checkFriend({ userIdList, checkType: 2 })
  if (checked.code !== TimCode.ok)
    return { code: checked.code, message: checked.errMsg ?? '', result: undefined }
  const relationType = checked.list?.[0]?.relationType ?? Relation.none

  if (relationType === Relation.onOwnList || relationType === Relation.mutual) {
    const answer = await asEnvelope(timKit.getFriendsInfo({ userIdList }))
    const friend = answer.result.friendList?.[0]?.friendInfo
    return { ...answer, result: friend && { ...friend, relationType, isFriend: true } }
  }
  const answer = await asEnvelope(timKit.getUsersInfo({ userIdList }))
  const userFullInfo = answer.result.members?.[0]
  return {
    ...answer,
    result: userFullInfo && { userId, friendRemark: '', userFullInfo, relationType, isFriend: false },
  }
}
