/** Each operation of the app as the SDK does it. A refusal of the SDK becomes an answer in `connection.ts`. */
import type {
  Friend,
  FriendApplication,
  FriendGroup,
  Group,
  GroupMember,
  Message,
  Profile,
} from '@tencentcloud/chat'
import { wordsOf } from '../words'
import { ReceiveOpt, Relation, TimCode, UNHANDLED, type TimFriendInfo, type TimMessage } from '../types'
import type { Answer, Args, Operation } from '../protocol'
import type { ConnectionHooks } from '../service'
import {
  fromApplication,
  fromConversation,
  fromFriend,
  fromFriendGroup,
  fromGroup,
  fromMember,
  fromProfile,
  toGroup,
  toProfile,
  toSdkConversation,
} from './convert'
import { createHistory } from './history'
import { refused, refusedBy } from './refusals'
import { groupTypes, JoinStatus, Remind, relations, roles, Sns, word, type ChatSdk } from './sdk'
import { createSender } from './sending'

type Handlers = {
  [Name in Exclude<Operation, 'login' | 'ping'>]: (args: Args<Name>) => Promise<Answer<Name>>
}

export interface Context extends Pick<ConnectionHooks, 'listKept' | 'readKept'> {
  sdk: ChatSdk
  me: string
  /** The user's remarks on friends, by their ids: messages don't bear them. */
  remarks: Record<string, string>
}

/** The SDK wraps each answer. */
interface Wrapped<Data> {
  data: Data
}

const MEMBERS_PER_PAGE = 100
const MOST_FRIENDS_ASKED = 100
const FRIEND_WAITS = 30539

const done = { code: TimCode.ok }
const dataOf = async <Data>(answer: Promise<unknown>) => ((await answer) as Wrapped<Data>).data

function inPieces<Item>(items: Item[], size: number) {
  return Array.from({ length: Math.ceil(items.length / size) }, (_, place) =>
    items.slice(place * size, (place + 1) * size),
  )
}

export function createOperations(context: Context): Handlers {
  const { sdk, me, remarks } = context
  const history = createHistory(context)
  const send = createSender(context, history)

  async function getProfiles(userIdList: string[]) {
    const pages = await Promise.all(
      inPieces(userIdList, MOST_FRIENDS_ASKED).map(userIDList =>
        dataOf<Profile[]>(sdk.getUserProfile({ userIDList })),
      ),
    )
    return pages.flat().map(fromProfile)
  }

  /** The group, also for somebody who is no member; rejects when it is gone. */
  async function findGroup(groupID: string) {
    const found = sdk.searchGroupByID(groupID).catch((error: { code?: number }) => {
      if (error.code === TimCode.groupDissolved) throw error
      // No search finds a "Work" group: its members ask for it.
      return sdk.getGroupProfile({ groupID })
    })
    return fromGroup((await dataOf<{ group: Group }>(found)).group)
  }

  async function readConversation(id: string) {
    const { conversation } = await dataOf<{ conversation: Parameters<typeof fromConversation>[0] }>(
      sdk.getConversationProfile(toSdkConversation(id)),
    )
    return fromConversation(conversation, me, remarks)
  }

  const remind = (opt: number) => word(opt === ReceiveOpt.notify ? Remind.notify : Remind.silent)

  /** What the user may answer: the list and its places, as the app was told them last. */
  let applications: { groupID: string; applicant: string }[] = []

  return {
    ...send,
    ...history.operations,

    async revokeMessage({ msgId }) {
      const place = history.placeOf(msgId)
      if (!place) return refused(TimCode.badMessage)
      await sdk.revokeMessage(place as unknown as Message)
      return done
    },
    async deleteMessages({ msgIdList }) {
      const places = msgIdList.flatMap(id => history.placeOf(id) ?? [])
      const chats = new Set(places.map(({ conversationID }) => conversationID))
      for (const chat of chats)
        await sdk.deleteMessage(
          places.filter(({ conversationID }) => conversationID === chat) as unknown as Message[],
        )
      return done
    },
    async searchLocalMessages({ keywordList, messageTypeList, conversationId }) {
      const keywords = keywordList.map(word => word.trim().toLowerCase()).filter(Boolean)
      const isHit = (message: TimMessage) =>
        (!messageTypeList || messageTypeList.includes(message.elemType)) &&
        keywords.some(keyword => wordsOf(message).toLowerCase().includes(keyword))
      const found = await Promise.all(
        (conversationId ? [conversationId] : context.listKept().map(kept => kept.conversationId)).map(
          async id => {
            // One chat is read to its end; in all of them, what the phone has.
            const messages = conversationId ? await history.readAll(id) : await context.readKept(id)
            const messageList = keywords.length ? messages.filter(isHit) : []
            return { conversationId: id, messageCount: messageList.length, messageList }
          },
        ),
      )
      const items = found.filter(({ messageCount }) => messageCount)
      items.sort((a, b) => b.messageList[0]!.time - a.messageList[0]!.time)
      return { code: TimCode.ok, messageSearchResultItems: items }
    },

    getConversation: async ({ conversationId }) => ({
      code: TimCode.ok,
      conversation: await readConversation(conversationId),
    }),
    async markRead({ conversationId, upTo }) {
      const { lastMessage } = await readConversation(conversationId)
      // The service marks all of a chat, also what has come since.
      if (lastMessage?.msgId === upTo || lastMessage?.isSelf)
        await sdk.setMessageRead({ conversationID: toSdkConversation(conversationId) })
      return done
    },
    async deleteConversation({ conversationId }) {
      await sdk.deleteConversation(toSdkConversation(conversationId))
      return done
    },
    async pinConversation({ conversationId, isPinned }) {
      await sdk.pinConversation({ conversationID: toSdkConversation(conversationId), isPinned })
      return done
    },
    async setC2CReceiveMessageOpt({ userIdList, opt }) {
      await sdk.setMessageRemindType({ userIDList: userIdList, messageRemindType: remind(opt) })
      return done
    },
    async setGroupReceiveMessageOpt({ groupId, opt }) {
      await sdk.setMessageRemindType({ groupID: groupId, messageRemindType: remind(opt) })
      return done
    },

    getUsersInfo: async ({ userIdList }) => ({ code: TimCode.ok, members: await getProfiles(userIdList) }),
    async setSelfProfile(fields) {
      await sdk.updateMyProfile(toProfile(fields))
      return done
    },
    async getFriendList() {
      const friends = await dataOf<Friend[]>(sdk.getFriendList())
      return { code: TimCode.ok, friendList: friends.map(fromFriend) }
    },
    async getFriendsInfo({ userIdList }) {
      const { friendList } = await dataOf<{ friendList: Friend[] }>(
        sdk.getFriendProfile({ userIDList: userIdList }),
      )
      return { code: TimCode.ok, friendList: friendList.map(friend => ({ friendInfo: fromFriend(friend) })) }
    },
    async setFriendInfo({ userId, friendRemark }) {
      await sdk.updateFriend({ userID: userId, remark: friendRemark })
      return done
    },
    async checkFriend({ userIdList, checkType }) {
      const type = word(checkType === 2 ? Sns.checkBoth : Sns.checkSingle)
      const { successUserIDList: checked } = await dataOf<{
        successUserIDList: { userID: string; relation: string }[]
      }>(sdk.checkFriend({ userIDList: userIdList, type }))
      const relationOf = (userId: string) => {
        const found = checked.find(({ userID }) => userID === userId)
        return Math.max(Relation.none, (relations as readonly unknown[]).indexOf(found?.relation))
      }
      return {
        code: TimCode.ok,
        list: userIdList.map(userId => ({ userId, relationType: relationOf(userId) })),
      }
    },
    async addFriend({ userId, addWording, friendRemark, addSource = 'App', addType }) {
      const refusal = await sdk
        .addFriend({
          to: userId,
          source: `AddSource_Type_${addSource.replace(/\W/g, '').slice(0, 8) || 'App'}`,
          wording: addWording,
          remark: friendRemark,
          type: word(addType === 1 ? Sns.addSingle : Sns.addBoth),
        })
        .then(() => undefined, refusedBy)
      // He is asked first: the request has arrived.
      if (!refusal || refusal.code === FRIEND_WAITS) return done
      return { ...refusal, data: { message: refusal.errMsg || '添加好友异常' } }
    },
    async deleteFromFriendList({ userIdList, deleteType }) {
      const type = word(deleteType === 2 ? Sns.deleteBoth : Sns.deleteSingle)
      await sdk.deleteFriend({ userIDList: userIdList, type })
      return done
    },
    async getFriendApplicationList() {
      const { friendApplicationList: list, unreadCount } = await dataOf<{
        friendApplicationList: FriendApplication[]
        unreadCount: number
      }>(sdk.getFriendApplicationList())
      return { code: TimCode.ok, unreadCount, friendList: list.map(fromApplication) }
    },
    async setFriendApplicationRead() {
      await sdk.setFriendApplicationRead()
      return done
    },
    async acceptFriendApplication({ userId, friendRemark, type }) {
      await sdk.acceptFriendApplication({
        userID: userId,
        remark: friendRemark,
        type: word(type === 1 ? Sns.agreeAndAdd : Sns.agree),
      })
      return done
    },
    async refuseFriendApplication({ userId }) {
      await sdk.refuseFriendApplication({ userID: userId })
      return done
    },
    async getBlackList() {
      const ids = await dataOf<string[]>(sdk.getBlacklist())
      const toEntry = (userFullInfo: TimFriendInfo['userFullInfo']): TimFriendInfo => ({
        userId: userFullInfo.userId,
        friendRemark: remarks[userFullInfo.userId] ?? '',
        userFullInfo,
      })
      return { code: TimCode.ok, blackList: ids.length ? (await getProfiles(ids)).map(toEntry) : [] }
    },
    async addToBlackList({ userIdList }) {
      await sdk.addToBlacklist({ userIDList: userIdList })
      return done
    },
    async deleteFromBlackList({ userIdList }) {
      await sdk.removeFromBlacklist({ userIDList: userIdList })
      return done
    },

    async getFriendGroupList({ groupNameList }) {
      const groups = await dataOf<FriendGroup[]>(sdk.getFriendGroupList())
      const wanted = groups.filter(({ name }) => groupNameList?.includes(name) ?? true)
      return { code: TimCode.ok, friendGroupList: wanted.map(fromFriendGroup) }
    },
    async createFriendGroup({ groupName, userIdList = [] }) {
      await sdk.createFriendGroup({ name: groupName, userIDList: userIdList })
      return done
    },
    async deleteFriendGroup({ groupNameList }) {
      for (const name of groupNameList) await sdk.deleteFriendGroup({ name })
      return done
    },
    async renameFriendGroup(names) {
      await sdk.renameFriendGroup(names)
      return done
    },
    async addFriendsToFriendGroup({ groupName, userIdList }) {
      await sdk.addToFriendGroup({ name: groupName, userIDList: userIdList })
      return done
    },
    async deleteFriendsFromFriendGroup({ groupName, userIdList }) {
      await sdk.removeFromFriendGroup({ name: groupName, userIDList: userIdList })
      return done
    },

    async createGroupWithMemberList({ groupId, groupType, groupName, memberList }) {
      const { group } = await dataOf<{ group: Group }>(
        sdk.createGroup({
          name: groupName,
          type: word(groupTypes[groupType as keyof typeof groupTypes] ?? groupTypes.Public),
          groupID: groupId,
          memberList: memberList
            .filter(({ userId }) => userId !== me)
            .map(({ userId }) => ({ userID: userId })),
        }),
      )
      return { code: TimCode.ok, groupId: group.groupID }
    },
    async getGroupsInfo({ groupIdList }) {
      const entries = groupIdList.map(id =>
        findGroup(id).then(
          info => ({ code: TimCode.ok, info }),
          (error: { code?: number }) => ({ code: refusedBy(error).code }),
        ),
      )
      return { code: TimCode.ok, groupInfoList: await Promise.all(entries) }
    },
    async getJoinedGroupList() {
      const { groupList } = await dataOf<{ groupList: Group[] }>(sdk.getGroupList())
      return { code: TimCode.ok, groupList: groupList.map(fromGroup) }
    },
    async searchGroups({ keywordList, isSearchGroupId, isSearchGroupName }) {
      const { groupList } = await dataOf<{ groupList: Group[] }>(sdk.getGroupList())
      const isWanted = ({ groupID, name }: Group) =>
        keywordList.some(
          keyword =>
            (isSearchGroupId && groupID.includes(keyword)) || (isSearchGroupName && name.includes(keyword)),
        )
      return { code: TimCode.ok, groupList: groupList.filter(isWanted).map(fromGroup) }
    },
    async getGroupMemberList({ groupId, filter, nextSeq }) {
      const { memberList } = await dataOf<{ memberList: GroupMember[] }>(
        sdk.getGroupMemberList({
          groupID: groupId,
          count: MEMBERS_PER_PAGE,
          offset: nextSeq,
          role: filter ? roles[filter as keyof typeof roles] : undefined,
        }),
      )
      // For a dissolved group the SDK answers an empty list: this rejects then.
      if (!memberList.length && !nextSeq) await findGroup(groupId)
      const isFull = memberList.length === MEMBERS_PER_PAGE
      return {
        code: TimCode.ok,
        members: memberList.map(member => fromMember(member, remarks)),
        nextSeq: isFull ? nextSeq + MEMBERS_PER_PAGE : 0,
      }
    },
    async setGroupInfo({ groupId, ...fields }) {
      await sdk.updateGroupProfile({ groupID: groupId, ...toGroup(fields) })
      return done
    },
    async setGroupMemberRole({ groupId, userId, role }) {
      const name = word(roles[role as keyof typeof roles] ?? roles[200])
      await sdk.setGroupMemberRole({ groupID: groupId, userID: userId, role: name })
      return done
    },
    async muteGroupMember({ groupId, userId, stime }) {
      await sdk.setGroupMemberMuteTime({ groupID: groupId, userID: userId, muteTime: stime })
      return done
    },
    async kickGroupMember({ groupId, userIdList, reason }) {
      await sdk.deleteGroupMember({ groupID: groupId, userIDList: userIdList, reason })
      return done
    },
    async transferGroupOwner({ groupId, userId }) {
      await sdk.changeGroupOwner({ groupID: groupId, newOwnerID: userId })
      return done
    },
    async joinGroup({ groupId, message }) {
      const { status } = await dataOf<{ status: string }>(
        sdk.joinGroup({ groupID: groupId, applyMessage: message }),
      )
      if (status === JoinStatus.alreadyMember) return refused(TimCode.alreadyMember)
      return status === JoinStatus.waits ? refused(TimCode.waitsForConsent) : done
    },
    async quitGroup({ groupId }) {
      await sdk.quitGroup(groupId)
      return done
    },
    async deleteGroup({ groupId }) {
      await sdk.dismissGroup(groupId)
      return done
    },
    async getGroupApplicationList() {
      const { applicationList } = await dataOf<{ applicationList: typeof applications }>(
        sdk.getGroupApplicationList(),
      )
      applications = applicationList
      const people = applications.length
        ? await getProfiles([...new Set(applications.map(({ applicant }) => applicant))])
        : []
      const toEntry = ({ groupID, applicant }: (typeof applications)[number], index: number) => {
        const person = people.find(({ userId }) => userId === applicant)
        return {
          index,
          groupId: groupID,
          handleStatus: UNHANDLED,
          fromUser: applicant,
          fromUserName: person?.userName ?? '',
          fromUserAvatar: person?.userAvatar ?? '',
        }
      }
      return { code: TimCode.ok, groupApplicationList: applications.map(toEntry) }
    },
    async acceptGroupApplication({ index }) {
      const application = applications[index]
      if (!application) return refused(TimCode.badMessage)
      await sdk.handleGroupApplication({ handleAction: 'Agree', application })
      return done
    },
  }
}
