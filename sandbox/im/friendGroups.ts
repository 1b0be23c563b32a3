import { TimCode } from '../../src/plugins/im/types.ts'
import { done, refusal, type Handlers } from './operation.ts'

const missing = refusal(TimCode.badMessage, '分组不存在')
const taken = refusal(TimCode.badMessage, '分组已存在')

/** Named folders of friends. */
export const friendGroups: Handlers<
  | 'getFriendGroupList'
  | 'createFriendGroup'
  | 'deleteFriendGroup'
  | 'renameFriendGroup'
  | 'addFriendsToFriendGroup'
  | 'deleteFriendsFromFriendGroup'
> = {
  getFriendGroupList: (_im, me, { groupNameList }) => ({
    code: TimCode.ok,
    friendGroupList: [...me.friendGroups]
      .filter(([name]) => !groupNameList || groupNameList.includes(name))
      .map(([groupName, ids]) => ({ groupName, userCount: ids.size, friendList: [...ids] })),
  }),

  createFriendGroup(_im, me, { groupName, userIdList = [] }) {
    if (me.friendGroups.has(groupName)) return taken
    me.friendGroups.set(groupName, new Set(userIdList.filter(id => me.friends.has(id))))
    return done
  },

  deleteFriendGroup(_im, me, { groupNameList }) {
    for (const name of groupNameList) me.friendGroups.delete(name)
    return done
  },

  renameFriendGroup(_im, me, { oldName, newName }) {
    if (!me.friendGroups.has(oldName)) return missing
    if (me.friendGroups.has(newName)) return taken
    me.friendGroups = new Map(
      [...me.friendGroups].map(([name, ids]) => [name === oldName ? newName : name, ids]),
    )
    return done
  },

  addFriendsToFriendGroup(_im, me, { groupName, userIdList }) {
    const group = me.friendGroups.get(groupName)
    if (!group) return missing
    for (const id of userIdList) if (me.friends.has(id)) group.add(id)
    return done
  },

  deleteFriendsFromFriendGroup(_im, me, { groupName, userIdList }) {
    const group = me.friendGroups.get(groupName)
    if (!group) return missing
    for (const id of userIdList) group.delete(id)
    return done
  },
}
