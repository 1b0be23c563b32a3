import * as friendApi from '../../src/api/uac/friend.ts'
import type { Friend, NewFriend } from '../../src/api/uac/friend.ts'
import { TimCode } from '../../src/plugins/im/types.ts'
import { SYSTEM_ACCOUNTS, type Person } from '../people.ts'
import { Refusal } from '../router.ts'
import type { Area } from '../sandbox.ts'
import { columnists } from '../social/columnists.ts'
import type { State } from '../state.ts'
import { findPerson } from '../uac/companies.ts'
import { areFriends, mayRequestAgain, requestFriend } from './friends.ts'
import { inviteToGroup } from './groups.ts'
import type { FriendRequest } from './state.ts'

const STATUS = { pending: [1, '待验证'], accepted: [2, '已同意'], refused: [3, '已拒绝'] } as const

function friendOf({ uac, im }: State, viewer: string, person?: Person): Friend | undefined {
  if (!person?.nickName) return undefined
  const { userId } = person
  const company = uac.companies.find(({ groupId }) => groupId === person.groupId)
  return {
    friendId: userId,
    userId,
    nickName: person.nickName,
    faceUrl: im.accounts.get(userId)?.profile.userAvatar ?? '',
    groupName: company?.groupName ?? '',
    groupPosition: person.groupPosition,
    groupGrade: company?.groupGrade ?? 0,
    groupGradeDesc: company?.groupGradeDesc ?? '',
    isIdentification: person.isIdentification,
    isSpecialGuest: userId in columnists,
    isOverThreeDay: mayRequestAgain(im, viewer, userId),
  }
}

function newFriendOf(state: State, { from, to, status, source }: FriendRequest): NewFriend | undefined {
  const friend = friendOf(state, to, findPerson(state, from))
  const [code, statusDesc] = STATUS[status]
  return (
    friend && {
      ...friend,
      status: code,
      statusDesc,
      source: Number(source.sourceType) || 0,
      sourceValue: source.sourceValue ?? '',
    }
  )
}

const matches = (keyword: string, { nickName, groupName }: Friend) =>
  nickName.includes(keyword) || groupName.includes(keyword)

/** What the gateway and the messaging service know together: friends, requests and group members. */
export const messaging: Area = ({ user: { serve }, state }) => {
  const { im } = state

  /** Everybody but the user and the system's accounts, friends or strangers. */
  const findPeople = (userId: string, keyword: string, isFriend: boolean) =>
    state.uac.people
      .filter(
        ({ userId: id }) =>
          id !== userId && !(id in SYSTEM_ACCOUNTS) && areFriends(im, userId, id) === isFriend,
      )
      .map(person => friendOf(state, userId, person))
      .filter(friend => friend !== undefined)
      .filter(friend => matches(keyword.trim(), friend))

  serve(friendApi.addFriend, ({ userId }, { friendId = '', sourceType, sourceId, sourceValue }) => {
    const source = { sourceType, sourceId, sourceValue }
    return { resultItem: [{ resultCode: requestFriend(im, userId, String(friendId), { source }) }] }
  })

  serve(friendApi.listFriends, ({ userId }, { keyword = '' }) => ({
    friendVOS: findPeople(userId, keyword, true),
    newFriendVOS: im.friendRequests
      .filter(({ to }) => to === userId)
      .map(request => newFriendOf(state, request))
      .filter(friend => friend !== undefined),
  }))

  serve(friendApi.findStrangers, ({ userId }, { keywords = '' }) => findPeople(userId, keywords, false))
  serve(friendApi.findFriends, ({ userId }, { keywords = '' }) => findPeople(userId, keywords, true))

  serve(friendApi.inviteToGroup, ({ userId }, { groupId = '', memberList = [] }) => {
    const ids = memberList.map(({ member_Account }) => String(member_Account))
    const { code, errMsg = '' } = inviteToGroup(im, userId, groupId, ids)
    if (code !== TimCode.ok) throw new Refusal(errMsg)
    return null
  })
}
