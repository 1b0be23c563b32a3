import {
  GroupRole,
  JoinOption,
  TimCode,
  TipType,
  UNHANDLED,
  type TimAnswer,
  type TimGroupInfo,
} from '../../src/plugins/im/types.ts'
import { storedPath } from '../files/state.ts'
import { isOfficialName } from '../people.ts'
import { closeGroupView, newChat, openGroupView, postMessage } from './chats.ts'
import { done, nameTaken, refusal, type Handlers } from './operation.ts'
import { tell, type Account, type Group, type ImState } from './state.ts'

const MEMBERS_PER_PAGE = 100

/** The kinds of tips: what happened to the group, as the chat tells it. */

const dissolved = refusal(TimCode.groupDissolved, '群组已解散')
const noRight = refusal(TimCode.noRight, '没有权限')

const member = (userId: string) => ({ userId, userName: '', friendRemark: '' })

function postTip(im: ImState, group: Group, type: number, actor: string, memberIds: string[] = []) {
  postMessage(
    im,
    actor,
    { groupId: group.info.groupId },
    {
      elemType: 9,
      groupTipsElem: { type, opMember: member(actor), memberList: memberIds.map(member) },
    },
  )
}

const membersOf = (im: ImState, group: Group) => [...group.members.keys()].map(id => im.accounts.get(id))

function membersChanged(im: ImState, group: Group) {
  const { groupId } = group.info
  group.info.memberCount = group.members.size
  for (const account of membersOf(im, group))
    tell(account, () => ['group', { type: 'onMemberListChanged', groupId }])
}

export function createGroup(
  im: ImState,
  owner: string,
  info: Pick<TimGroupInfo, 'groupId' | 'groupName'> & Partial<TimGroupInfo>,
  memberList: { userId: string; role: number }[],
) {
  const { groupId } = info
  const group: Group = {
    info: {
      groupAvatar: '',
      groupType: 'Public',
      introduction: '',
      notification: '',
      groupAddOpt: 2,
      customInfo: { CAN_EDIT_NAME: '1' },
      ...info,
      owner,
    },
    members: new Map([[owner, { role: GroupRole.owner, mutedUntil: 0 }]]),
    chat: newChat({ groupId }),
    isDissolved: false,
  }
  // Whoever creates a group owns it, whatever the list says of him and of the others.
  for (const { userId, role } of memberList)
    if (userId !== owner && im.accounts.has(userId))
      group.members.set(userId, { role: role === GroupRole.admin ? role : GroupRole.member, mutedUntil: 0 })
  im.groups.set(groupId, group)
  group.info.memberCount = group.members.size
  return group
}

const isManager = (group: Group, userId: string) => (group.members.get(userId)?.role ?? 0) >= GroupRole.admin

function join(im: ImState, group: Group, userIds: string[]) {
  for (const userId of userIds) {
    group.members.set(userId, { role: GroupRole.member, mutedUntil: 0 })
    openGroupView(im.accounts.get(userId)!, group.chat)
  }
}

function leave(im: ImState, group: Group, userIds: string[]) {
  for (const userId of userIds) {
    group.members.delete(userId)
    closeGroupView(im.accounts.get(userId), group.chat)
    const { groupId } = group.info
    tell(
      im.accounts.get(userId),
      () => ['group', { type: 'onMemberListChanged', groupId }],
      `group_${groupId}`,
    )
  }
  membersChanged(im, group)
}

function askToJoin(im: ImState, group: Group, userIds: string[]) {
  const { groupId } = group.info
  for (const fromUser of userIds) {
    const isWaiting = im.groupRequests.some(
      old => old.groupId === groupId && old.fromUser === fromUser && old.handleStatus === UNHANDLED,
    )
    if (isWaiting) continue
    const { userName, userAvatar } = im.accounts.get(fromUser)!.profile
    im.groupRequests.push({
      index: im.groupRequests.length,
      groupId,
      handleStatus: 0,
      fromUser,
      fromUserName: userName,
      fromUserAvatar: userAvatar,
    })
  }
  for (const account of membersOf(im, group))
    if (account && isManager(group, account.profile.userId))
      tell(account, () => ['group', { type: 'onReceiveJoinApplication', groupId }])
}

/** A member brings others in. Where the managers decide, an ordinary member's guests wait for them. */
export function inviteToGroup(im: ImState, inviter: string, groupId: string, userIds: string[]): TimAnswer {
  const group = im.groups.get(groupId)
  if (!group?.members.has(inviter)) return noRight
  if (group.isDissolved) return dissolved
  const guests = userIds.filter(id => im.accounts.has(id) && !group.members.has(id))
  if (!isManager(group, inviter)) {
    if (group.info.groupAddOpt === JoinOption.forbidden) return refusal(TimCode.noRight, '该群禁止加群')
    if (group.info.groupAddOpt === JoinOption.byApproval) {
      askToJoin(im, group, guests)
      return refusal(TimCode.waitsForConsent, '已提交，等待群管理员确认')
    }
  }
  if (!guests.length) return done
  join(im, group, guests)
  postTip(im, group, TipType.invited, inviter, guests)
  membersChanged(im, group)
  return done
}

const groupOf = (im: ImState, groupId: string) => im.groups.get(groupId)
const roleOf = (group: Group | undefined, { profile }: Account) =>
  group?.members.get(profile.userId)?.role ?? 0

export const groups: Handlers<
  | 'createGroupWithMemberList'
  | 'getGroupsInfo'
  | 'getJoinedGroupList'
  | 'searchGroups'
  | 'getGroupMemberList'
  | 'setGroupInfo'
  | 'setGroupMemberRole'
  | 'muteGroupMember'
  | 'kickGroupMember'
  | 'transferGroupOwner'
  | 'joinGroup'
  | 'quitGroup'
  | 'deleteGroup'
  | 'getGroupApplicationList'
  | 'acceptGroupApplication'
> = {
  createGroupWithMemberList(im, me, { groupId: wanted, groupType, groupName, memberList }) {
    if (isOfficialName(String(groupName))) return nameTaken
    const groupId = wanted || crypto.randomUUID()
    if (im.groups.has(groupId)) return refusal(10025, '群组ID已被使用')
    const group = createGroup(im, me.profile.userId, { groupId, groupName, groupType }, memberList)
    membersChanged(im, group)
    return { code: TimCode.ok, groupId }
  },

  getGroupsInfo: (im, _me, { groupIdList }) => ({
    code: TimCode.ok,
    groupInfoList: groupIdList.map(id => {
      const group = groupOf(im, id)
      if (!group) return { code: 10015 }
      return group.isDissolved ? { code: TimCode.groupDissolved } : { code: TimCode.ok, info: group.info }
    }),
  }),

  getJoinedGroupList: (im, me) => ({
    code: TimCode.ok,
    groupList: [...im.groups.values()]
      .filter(group => !group.isDissolved && group.members.has(me.profile.userId))
      .map(({ info }) => info),
  }),

  searchGroups(im, _me, { keywordList, isSearchGroupId, isSearchGroupName }) {
    const words = keywordList.filter(Boolean)
    const isHit = ({ info: { groupId, groupName } }: Group) =>
      words.some(
        word => (isSearchGroupId && groupId === word) || (isSearchGroupName && groupName.includes(word)),
      )
    return {
      code: TimCode.ok,
      groupList: [...im.groups.values()]
        .filter(group => !group.isDissolved && isHit(group))
        .map(({ info }) => info),
    }
  },

  getGroupMemberList(im, me, { groupId, filter, nextSeq }) {
    const group = groupOf(im, groupId)
    if (group?.isDissolved) return dissolved
    if (!group?.members.has(me.profile.userId)) return refusal(TimCode.noRight, '你不是该群成员')
    const all = [...group.members].filter(([, { role }]) => !filter || role === filter)
    const end = nextSeq + MEMBERS_PER_PAGE
    return {
      code: TimCode.ok,
      nextSeq: end < all.length ? end : 0,
      members: all.slice(nextSeq, end).map(([userId, { role }]) => {
        const { userName, userAvatar } = im.accounts.get(userId)!.profile
        return { userId, role, userName, userAvatar, friendRemark: me.friends.get(userId) ?? '' }
      }),
    }
  },

  setGroupInfo(im, me, fields) {
    const group = groupOf(im, fields.groupId)
    if (group?.isDissolved) return dissolved
    const role = roleOf(group, me)
    if (!group || role < (group.info.groupType === 'Work' ? GroupRole.member : GroupRole.admin))
      return noRight
    if (isOfficialName(String(fields.groupName ?? ''))) return nameTaken
    if (fields.groupAvatar) fields.groupAvatar = storedPath(fields.groupAvatar)
    const editable = [
      'groupName',
      'groupAvatar',
      'introduction',
      'notification',
      'groupAddOpt',
      'customInfo',
    ] as const
    const changes = editable.filter(
      key => fields[key] !== undefined && JSON.stringify(fields[key]) !== JSON.stringify(group.info[key]),
    )
    if (!changes.length) return done
    for (const key of changes) Object.assign(group.info, { [key]: fields[key] })
    const { groupId } = group.info
    const changeInfoList = changes.map(key => ({ key, value: String(group.info[key]) }))
    for (const account of membersOf(im, group))
      tell(
        account,
        () => ['group', { type: 'onGroupInfoChanged', groupId, changeInfoList }],
        `group_${groupId}`,
      )
    if (changes.some(key => key !== 'customInfo')) postTip(im, group, TipType.changed, me.profile.userId)
    return done
  },

  setGroupMemberRole(im, me, { groupId, userId, role }) {
    const group = groupOf(im, groupId)
    const target = group?.members.get(userId)
    if (!group || !target || roleOf(group, me) !== GroupRole.owner || userId === me.profile.userId)
      return noRight
    if (role !== GroupRole.admin && role !== GroupRole.member) return refusal(TimCode.badMessage, '角色无效')
    if (target.role === role) return done
    target.role = role
    postTip(im, group, role === GroupRole.admin ? TipType.madeAdmin : TipType.noAdmin, me.profile.userId, [
      userId,
    ])
    membersChanged(im, group)
    return done
  },

  muteGroupMember(im, me, { groupId, userId, stime }) {
    const group = groupOf(im, groupId)
    const target = group?.members.get(userId)
    if (!target || roleOf(group, me) < GroupRole.admin || target.role >= roleOf(group, me)) return noRight
    target.mutedUntil = im.now() + stime * 1000
    return done
  },

  kickGroupMember(im, me, { groupId, userIdList }) {
    const group = groupOf(im, groupId)
    const role = roleOf(group, me)
    if (!group || role < GroupRole.admin) return noRight
    const removed = userIdList.filter(id => (group.members.get(id)?.role ?? role) < role)
    if (removed.length < userIdList.length) return noRight
    postTip(im, group, TipType.removed, me.profile.userId, removed)
    leave(im, group, removed)
    return done
  },

  transferGroupOwner(im, me, { groupId, userId }) {
    const group = groupOf(im, groupId)
    const target = group?.members.get(userId)
    if (!group || !target || roleOf(group, me) !== GroupRole.owner) return noRight
    group.members.get(me.profile.userId)!.role = GroupRole.member
    target.role = GroupRole.owner
    group.info.owner = userId
    membersChanged(im, group)
    return done
  },

  joinGroup(im, me, { groupId }) {
    const group = groupOf(im, groupId)
    const { userId } = me.profile
    if (!group) return refusal(10015, '群组不存在')
    if (group.isDissolved) return dissolved
    if (group.members.has(userId)) return refusal(TimCode.alreadyMember, '用户已经是群成员')
    if (group.info.groupAddOpt === JoinOption.forbidden || group.info.groupType === 'Work')
      return refusal(TimCode.noRight, '该群禁止加群')
    if (group.info.groupAddOpt === JoinOption.byApproval) {
      askToJoin(im, group, [userId])
      return done
    }
    join(im, group, [userId])
    postTip(im, group, TipType.joined, userId, [userId])
    membersChanged(im, group)
    return done
  },

  quitGroup(im, me, { groupId }) {
    const group = groupOf(im, groupId)
    const role = roleOf(group, me)
    if (!group || !role) return refusal(TimCode.noRight, '你不是该群成员')
    if (role === GroupRole.owner && group.members.size > 1) return refusal(10009, '群主需先转让群组')
    // Whoever has cleared the chat and leaves must not find it on his list again.
    leave(im, group, [me.profile.userId])
    if (role === GroupRole.owner) group.isDissolved = true
    else postTip(im, group, TipType.quit, me.profile.userId)
    return done
  },

  deleteGroup(im, me, { groupId }) {
    const group = groupOf(im, groupId)
    if (!group || roleOf(group, me) !== GroupRole.owner) return noRight
    if (group.info.groupType === 'Work') return refusal(TimCode.noRight, '工作群不能解散')
    group.isDissolved = true
    for (const account of membersOf(im, group)) {
      closeGroupView(account, group.chat)
      tell(account, () => ['group', { type: 'onGroupDismissed', groupId }], `group_${groupId}`)
    }
    return done
  },

  getGroupApplicationList: (im, me) => ({
    code: TimCode.ok,
    groupApplicationList: im.groupRequests.filter(({ groupId }) => {
      const group = groupOf(im, groupId)
      return group && !group.isDissolved && isManager(group, me.profile.userId)
    }),
  }),

  acceptGroupApplication(im, me, { index }) {
    const request = im.groupRequests[index]
    const group = request && groupOf(im, request.groupId)
    if (!group || !isManager(group, me.profile.userId)) return noRight
    if (request.handleStatus !== UNHANDLED) return refusal(TimCode.badMessage, '申请已处理')
    request.handleStatus = 1
    if (group.members.has(request.fromUser)) return done
    join(im, group, [request.fromUser])
    postTip(im, group, TipType.joined, request.fromUser, [request.fromUser])
    membersChanged(im, group)
    return done
  },
}
