import type { TimFriendApplication, TimFriendInfo } from '../../src/plugins/im/types.ts'
import { AllowType, TimCode } from '../../src/plugins/im/types.ts'
import { DAY_MS } from '../durations.ts'
import { storedPath } from '../files/state.ts'
import { isOfficialName } from '../people.ts'
import { done, nameTaken, refusal, type Handlers } from './operation.ts'
import { saveAccount, tell, type Account, type FriendRequest, type ImState } from './state.ts'

const MOST_FRIENDS = 3000

/** How a friend request ended; the gateway hands these codes on. */
export const FriendCode = {
  added: 0,
  waiting: 30539,
  listFull: 30010,
  otherListFull: 30014,
  refusedByRule: 30516,
  onOwnBlackList: 30515,
  onTheirBlackList: 30525,
  unknownUser: 30003,
} as const

const friendInfo = (im: ImState, me: Account, userId: string): TimFriendInfo => ({
  userId,
  friendRemark: me.friends.get(userId) ?? '',
  userFullInfo: im.accounts.get(userId)!.profile,
})

export const areFriends = (im: ImState, userId: string, other: string) =>
  !!im.accounts.get(userId)?.friends.has(other) && !!im.accounts.get(other)?.friends.has(userId)

const pendingBetween = (im: ImState, from: string, to: string) =>
  im.friendRequests.find(
    request => request.from === from && request.to === to && request.status === 'pending',
  )

function addToList(im: ImState, userId: string, other: string, remark = '') {
  const account = im.accounts.get(userId)!
  if (account.friends.has(other)) return
  account.friends.set(other, remark)
  tell(
    account,
    () => ['friend', { type: 'onFriendListAdded', infoList: [friendInfo(im, account, other)] }],
    `c2c_${other}`,
  )
}

export function makeFriends(im: ImState, userId: string, other: string, remarks: [string?, string?] = []) {
  addToList(im, userId, other, remarks[0])
  addToList(im, other, userId, remarks[1])
}

function closeRequest(im: ImState, request: FriendRequest, status: 'accepted' | 'refused') {
  request.status = status
  for (const [userId, other] of [
    [request.from, request.to],
    [request.to, request.from],
  ] as const)
    tell(im.accounts.get(userId), () => [
      'friend',
      { type: 'onFriendApplicationListDeleted', userIdList: [other] },
    ])
}

/** A friend request, from a phone or through the gateway. Answers one of `FriendCode`. */
export function requestFriend(
  im: ImState,
  from: string,
  to: string,
  extra: Partial<Pick<FriendRequest, 'wording' | 'remark' | 'source'>> = {},
): number {
  const me = im.accounts.get(from)
  const other = im.accounts.get(to)
  if (!me || !other || me === other) return FriendCode.unknownUser
  if (me.blackList.has(to)) return FriendCode.onOwnBlackList
  if (other.blackList.has(from)) return FriendCode.onTheirBlackList
  if (areFriends(im, from, to)) return FriendCode.added
  if (me.friends.size >= MOST_FRIENDS) return FriendCode.listFull
  if (other.friends.size >= MOST_FRIENDS) return FriendCode.otherListFull
  const theirs = pendingBetween(im, to, from)
  if (theirs || other.profile.allowType === AllowType.anybody) {
    if (theirs) closeRequest(im, theirs, 'accepted')
    makeFriends(im, from, to, [extra.remark, theirs?.remark])
    return FriendCode.added
  }
  if (other.profile.allowType === AllowType.nobody) return FriendCode.refusedByRule
  const earlier = pendingBetween(im, from, to)
  const request: FriendRequest = {
    wording: '',
    remark: '',
    source: {},
    ...extra,
    from,
    to,
    time: im.now(),
    status: 'pending',
    isRead: false,
  }
  im.friendRequests = [request, ...im.friendRequests.filter(old => old !== earlier)]
  for (const account of [me, other])
    tell(account, () => [
      'friend',
      { type: 'onFriendApplicationListAdded', applicationList: [applicationFor(im, account, request)] },
    ])
  return FriendCode.waiting
}

/** A request to the same person may go out again after three days. */
export const mayRequestAgain = (im: ImState, from: string, to: string) =>
  !im.friendRequests.some(old => old.from === from && old.to === to && im.now() - old.time < 3 * DAY_MS)

function applicationFor(im: ImState, me: Account, request: FriendRequest): TimFriendApplication {
  const isReceived = request.to === me.profile.userId
  const { userId, userName, userAvatar } = im.accounts.get(isReceived ? request.from : request.to)!.profile
  return { userId, type: isReceived ? 1 : 2, userName, userAvatar, addWording: request.wording }
}

/** Changes a profile and shows it to everybody who has the user on a list. */
export function changeProfile(im: ImState, profile: Parameters<typeof saveAccount>[1]) {
  const { userId } = saveAccount(im, profile).profile
  for (const account of im.accounts.values()) {
    const isFriend = account.friends.has(userId)
    if (isFriend || account.views.has(`c2c_${userId}`))
      tell(
        account,
        isFriend
          ? () => ['friend', { type: 'onFriendInfoChanged', infoList: [friendInfo(im, account, userId)] }]
          : undefined,
        `c2c_${userId}`,
      )
  }
}

const known = (im: ImState, ids: string[]) => ids.filter(id => im.accounts.has(id))

export const friends: Handlers<
  | 'getUsersInfo'
  | 'setSelfProfile'
  | 'getFriendList'
  | 'getFriendsInfo'
  | 'setFriendInfo'
  | 'checkFriend'
  | 'addFriend'
  | 'deleteFromFriendList'
  | 'getFriendApplicationList'
  | 'setFriendApplicationRead'
  | 'acceptFriendApplication'
  | 'refuseFriendApplication'
  | 'getBlackList'
  | 'addToBlackList'
  | 'deleteFromBlackList'
> = {
  getUsersInfo: (im, _me, { userIdList }) => ({
    code: TimCode.ok,
    members: known(im, userIdList).map(id => im.accounts.get(id)!.profile),
  }),

  setSelfProfile(im, me, fields) {
    const { userName, userAvatar, selfSignature, gender, allowType } = fields
    if (isOfficialName(String(userName ?? ''))) return nameTaken
    const picture = userAvatar && storedPath(userAvatar)
    const given = Object.entries({ userName, userAvatar: picture, selfSignature, gender, allowType }).filter(
      ([, value]) => value !== undefined,
    )
    changeProfile(im, { ...Object.fromEntries(given), userId: me.profile.userId })
    return done
  },

  getFriendList: (im, me) => ({
    code: TimCode.ok,
    friendList: [...me.friends.keys()].map(id => friendInfo(im, me, id)),
  }),

  getFriendsInfo: (im, me, { userIdList }) => ({
    code: TimCode.ok,
    friendList: userIdList
      .filter(id => me.friends.has(id))
      .map(id => ({ friendInfo: friendInfo(im, me, id) })),
  }),

  setFriendInfo(im, me, { userId, friendRemark }) {
    if (!me.friends.has(userId)) return refusal(TimCode.noRight, '对方不是你的好友')
    me.friends.set(userId, String(friendRemark))
    tell(
      me,
      () => ['friend', { type: 'onFriendInfoChanged', infoList: [friendInfo(im, me, userId)] }],
      `c2c_${userId}`,
    )
    return done
  },

  checkFriend: (im, me, { userIdList, checkType }) => ({
    code: TimCode.ok,
    list: userIdList.map(userId => {
      const isOnMine = me.friends.has(userId) ? 1 : 0
      const isOnTheirs = checkType === 2 && im.accounts.get(userId)?.friends.has(me.profile.userId) ? 2 : 0
      return { userId, relationType: isOnMine + isOnTheirs }
    }),
  }),

  addFriend(im, me, { userId, addWording = '', friendRemark = '' }) {
    const code = requestFriend(im, me.profile.userId, userId, { wording: addWording, remark: friendRemark })
    if (code === FriendCode.added || code === FriendCode.waiting) return done
    const messages: Record<number, string> = {
      [FriendCode.listFull]: '好友列表已达上限',
      [FriendCode.otherListFull]: '对方好友列表已达上限',
      [FriendCode.refusedByRule]: '对方不允许添加',
      [FriendCode.onOwnBlackList]: '对方在你的黑名单中',
      [FriendCode.onTheirBlackList]: '你在对方黑名单中',
      [FriendCode.unknownUser]: '请求的用户账号不存在',
    }
    const message = messages[code] ?? '添加好友异常'
    return { code, errMsg: message, data: { message } }
  },

  deleteFromFriendList(im, me, { userIdList, deleteType }) {
    const remove = (account: Account | undefined, other: string) => {
      if (!account?.friends.delete(other)) return
      for (const members of account.friendGroups.values()) members.delete(other)
      tell(account, () => ['friend', { type: 'onFriendListDeleted', userIdList: [other] }], `c2c_${other}`)
    }
    for (const userId of userIdList) {
      remove(me, userId)
      if (deleteType === 2) remove(im.accounts.get(userId), me.profile.userId)
    }
    return done
  },

  getFriendApplicationList(im, me) {
    const { userId } = me.profile
    const pending = im.friendRequests.filter(
      ({ from, to, status }) => status === 'pending' && (from === userId || to === userId),
    )
    const isUnread = (request: FriendRequest) => request.to === userId && !request.isRead
    const unread = pending.filter(isUnread)
    return {
      code: TimCode.ok,
      unreadCount: unread.length,
      friendList: [...unread, ...pending.filter(request => !isUnread(request))].map(request =>
        applicationFor(im, me, request),
      ),
    }
  },

  setFriendApplicationRead(im, me) {
    for (const request of im.friendRequests) if (request.to === me.profile.userId) request.isRead = true
    tell(me, () => ['friend', { type: 'onFriendApplicationListRead' }])
    return done
  },

  acceptFriendApplication(im, me, { userId, friendRemark = '', type }) {
    const request = pendingBetween(im, userId, me.profile.userId)
    if (!request) return refusal(TimCode.badMessage, '好友申请不存在')
    closeRequest(im, request, 'accepted')
    if (type === 1) makeFriends(im, me.profile.userId, userId, [friendRemark, request.remark])
    else addToList(im, userId, me.profile.userId, request.remark)
    return done
  },

  refuseFriendApplication(im, me, { userId }) {
    const request = pendingBetween(im, userId, me.profile.userId)
    if (!request) return refusal(TimCode.badMessage, '好友申请不存在')
    closeRequest(im, request, 'refused')
    return done
  },

  getBlackList: (im, me) => ({
    code: TimCode.ok,
    blackList: [...me.blackList].map(id => friendInfo(im, me, id)),
  }),

  addToBlackList(im, me, { userIdList }) {
    for (const id of known(im, userIdList)) me.blackList.add(id)
    tell(me, () => ['friend', { type: 'onBlackListChanged' }])
    return done
  },

  deleteFromBlackList(_im, me, { userIdList }) {
    for (const id of userIdList) me.blackList.delete(id)
    tell(me, () => ['friend', { type: 'onBlackListChanged' }])
    return done
  },
}
