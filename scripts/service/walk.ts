/** Two phones go through everything that the app asks of a messaging service, and name what does not answer as expected. */
import {
  AllowType,
  BothWays,
  ElemType,
  GroupRole,
  JoinOption,
  MessageStatus,
  ReceiveOpt,
  Relation,
  TimCode,
  type TimAnswer,
  type TimKit,
  type TimMessage,
  type TimTarget,
} from '../../src/plugins/im/types.ts'

/** The kit, which may run in a browser: every answer is awaited. */
type Remote = {
  [Name in Exclude<keyof TimKit, `on${string}`>]: (
    ...args: Parameters<TimKit[Name]>
  ) => Promise<Awaited<ReturnType<TimKit[Name]>>>
}

export interface Caller {
  userId: string
  kit: Remote
  /** What the service has told so far. */
  events: () => Promise<{ type: string; msg?: TimMessage; groupId?: string }[]>
}

/** Addresses that the phones can read. */
export interface Samples {
  picture: string
  voice: string
  video: string
}

const PATIENCE_MS = 10_000
const POLL_MS = 200
/** A message whose file finds no way would wait for ever. */
const STEP_MS = 60_000
const MARK = '服务检查'

/** As many Chinese characters as the service's documentation has room for. */
const fill = (bytes: number) => '肉'.repeat(bytes / 3)

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

function accept<Answer extends TimAnswer>(answer: Answer) {
  if (answer.code !== TimCode.ok) throw new Error(`code ${answer.code} ${answer.errMsg ?? ''}`.trim())
  return answer
}

function expectThat(isRight: unknown, otherwise: string) {
  if (!isRight) throw new Error(otherwise)
}

async function until(isRight: () => Promise<unknown>, otherwise: string) {
  for (const deadline = Date.now() + PATIENCE_MS; Date.now() < deadline; await pause(POLL_MS))
    if (await isRight()) return
  throw new Error(otherwise)
}

async function inTime(run: () => Promise<unknown>) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise((_, reject) => {
    timer = setTimeout(() => reject(new Error('no answer within a minute')), STEP_MS)
  })
  await Promise.race([run(), late]).finally(() => clearTimeout(timer))
}

const textOf = ({ textElem }: TimMessage) => (Array.isArray(textElem) ? textElem[0] : textElem)?.msg

type Step = [name: string, run: () => Promise<unknown>]

function stepsFor(one: Caller, other: Caller, samples: Samples): Step[] {
  const [me, you] = [one.kit, other.kit]
  const [toOther, toOne] = [{ userId: other.userId }, { userId: one.userId }]
  const chat = `c2c_${other.userId}`
  const groupId = `3CHECK${Date.now().toString(36).toUpperCase()}`
  const sent: Record<string, TimMessage> = {}
  let created: { createMessageId: string }

  /** Sends what was created, and waits until the other phone has heard it. */
  async function deliver(name: string, target: TimTarget = toOther) {
    const { msg } = accept(await me.sendMessage({ createMessageId: created.createMessageId, ...target }))
    sent[name] = msg!
    const hasHeard = async () =>
      (await other.events()).some(
        event => event.type === 'onRecvNewMessage' && event.msg?.msgId === msg!.msgId,
      )
    await until(hasHeard, 'the other phone does not hear it, or under another id')
  }
  const history = async (kit: Remote, { userId }: { userId: string }) =>
    accept(await kit.getC2CHistoryMessageList({ userId, count: 30 })).msgs!
  const conversation = async (kit: Remote, conversationId: string) =>
    accept(await kit.getConversation({ conversationId })).conversation!
  const relation = async () =>
    accept(await me.checkFriend({ userIdList: [other.userId], checkType: 2 })).list![0]!.relationType
  const members = async () => accept(await me.getGroupMemberList({ groupId, filter: 0, nextSeq: 0 })).members!

  return [
    [
      'own profile',
      async () => expectThat(accept(await me.getMyProfile()).data!.userID === one.userId, 'another user'),
    ],
    [
      'profile of others',
      async () => {
        accept(await you.setSelfProfile({ selfSignature: MARK, allowType: AllowType.byConsent }))
        const read = async () => accept(await me.getUsersInfo({ userIdList: [other.userId] })).members![0]
        await until(async () => (await read())?.selfSignature === MARK, 'a change does not arrive')
      },
    ],
    [
      'friend request',
      async () => {
        if ((await relation()) === Relation.mutual)
          accept(await me.deleteFromFriendList({ userIdList: [other.userId], deleteType: 2 }))
        accept(await me.addFriend({ ...toOther, addWording: MARK, addType: BothWays.add }))
        const pending = async () =>
          accept(await you.getFriendApplicationList()).friendList!.some(({ userId }) => userId === one.userId)
        await until(pending, 'the request does not arrive')
        accept(await you.setFriendApplicationRead())
        accept(await you.acceptFriendApplication({ ...toOne, type: BothWays.accept }))
        await until(async () => (await relation()) === Relation.mutual, 'no friends afterwards')
      },
    ],
    [
      'remark on a friend',
      async () => {
        accept(await me.setFriendInfo({ ...toOther, friendRemark: MARK }))
        const read = async () => accept(await me.getFriendList()).friendList!
        await until(async () => (await read()).some(friend => friend.friendRemark === MARK), 'it is not kept')
        const [found] = accept(await me.getFriendsInfo({ userIdList: [other.userId] })).friendList!
        expectThat(found?.friendInfo.friendRemark === MARK, 'one friend alone has none')
      },
    ],
    [
      'folders of friends',
      async () => {
        const name = `${MARK}${Date.now() % 1000}`
        accept(await me.createFriendGroup({ groupName: name }))
        accept(await me.addFriendsToFriendGroup({ groupName: name, userIdList: [other.userId] }))
        accept(await me.renameFriendGroup({ oldName: name, newName: `${name}b` }))
        const [folder] = accept(await me.getFriendGroupList({ groupNameList: [`${name}b`] })).friendGroupList!
        expectThat(folder?.friendList.includes(other.userId), 'the friend is not in it')
        accept(await me.deleteFriendsFromFriendGroup({ groupName: `${name}b`, userIdList: [other.userId] }))
        accept(await me.deleteFriendGroup({ groupNameList: [`${name}b`] }))
      },
    ],
    [
      'text',
      async () => {
        created = await me.createTextMessage({ textMsg: MARK })
        await deliver('text')
        expectThat(textOf(sent.text!) === MARK, 'other words arrive')
      },
    ],
    [
      'the longest message',
      async () => {
        created = await me.createTextMessage({ textMsg: fill(11_400) })
        await deliver('long')
        expectThat(textOf(sent.long!) === fill(11_400), 'it is cut off')
      },
    ],
    [
      'the longest texts about people',
      async () => {
        accept(await me.setSelfProfile({ selfSignature: fill(498) }))
        accept(await me.setFriendInfo({ ...toOther, friendRemark: fill(96) }))
        accept(await me.setFriendInfo({ ...toOther, friendRemark: MARK }))
        accept(await me.createFriendGroup({ groupName: fill(30) }))
        accept(await me.deleteFriendGroup({ groupNameList: [fill(30)] }))
      },
    ],
    [
      'history',
      async () => {
        for (const [kit, peer] of [
          [me, toOther],
          [you, toOne],
        ] as const) {
          const found = (await history(kit, peer)).filter(({ msgId }) => msgId === sent.text!.msgId)
          expectThat(found.length === 1, `the message stands in it ${found.length} times under its id`)
        }
      },
    ],
    [
      'answer with a quote',
      async () => {
        created = await me.createTextMessage({ textMsg: `${MARK} 2` })
        await me.appendElem({ createMessageId: created.createMessageId, data: { quote: sent.text } })
        await deliver('quote')
        const heard = (await history(you, toOne)).find(({ msgId }) => msgId === sent.quote!.msgId)
        expectThat(Array.isArray(heard?.textElem), 'the quote is lost')
      },
    ],
    [
      'card',
      async () => {
        created = await me.createCustomMessage({ customMsg: '{"data":"quoncode","extension":"1"}' })
        await deliver('card')
        expectThat(sent.card!.customElem?.customMsg.includes('quoncode'), 'it is another card')
      },
    ],
    [
      'picture',
      async () => {
        created = await me.createImageMessage({ path: samples.picture })
        await deliver('picture')
        expectThat(sent.picture!.imageElem?.imageList[0]?.url, 'it has no address')
        accept(await you.downloadImage({ msgId: sent.picture!.msgId }))
      },
    ],
    [
      'voice note',
      async () => {
        created = await me.createSoundMessage({ path: samples.voice, duration: 2000 })
        await deliver('voice')
        expectThat(sent.voice!.soundElem?.duration === 2000, 'its length is another')
        accept(await you.downloadSound({ msgId: sent.voice!.msgId }))
      },
    ],
    [
      'video',
      async () => {
        const { video: path, picture: snapshotPath } = samples
        created = await me.createVideoMessage({ path, snapshotPath, duration: 1, type: 'mp4' })
        await deliver('video')
        accept(await you.downloadVideo({ msgId: sent.video!.msgId }))
      },
    ],
    [
      'forwarding',
      async () => {
        created = await me.createForwardMessage({ msgId: sent.text!.msgId })
        await deliver('forwarded')
        expectThat(textOf(sent.forwarded!) === MARK, 'other words arrive')
      },
    ],
    [
      'merged record',
      async () => {
        const msgIdList = [sent.text!.msgId, sent.card!.msgId]
        const texts = { title: MARK, abstractList: [MARK], compatibleText: MARK }
        created = await me.createMergerMessage({ msgIdList, ...texts })
        await deliver('record')
        const { msgs } = accept(await you.downloadMergerMessage({ msgId: sent.record!.msgId }))
        expectThat(
          msgs!.map(({ elemType }) => elemType).join() === `${ElemType.text},${ElemType.custom}`,
          'other messages are inside',
        )
      },
    ],
    [
      'search',
      async () => {
        const args = { keywordList: [MARK], conversationId: chat }
        const [found] = accept(await me.searchLocalMessages(args)).messageSearchResultItems!
        expectThat(
          found?.messageList.some(({ msgId }) => msgId === sent.text!.msgId),
          'the text is not found',
        )
      },
    ],
    [
      'unread count',
      async () => {
        const unread = async () => (await conversation(you, `c2c_${one.userId}`)).unreadCount
        await until(async () => (await unread()) > 0, 'nothing counts as unread')
        accept(await you.markC2CMessageAsRead(toOne))
        await until(async () => (await unread()) === 0, 'it stays after reading')
      },
    ],
    [
      'list of conversations',
      async () => {
        accept(await me.pinConversation({ conversationId: chat, isPinned: true }))
        accept(await me.setC2CReceiveMessageOpt({ userIdList: [other.userId], opt: ReceiveOpt.doNotDisturb }))
        const read = async () =>
          accept(await me.getConversationList({ nextSeq: 0, count: 100 })).conversationList!
        const isSet = async () =>
          (await read()).some(
            entry =>
              entry.conversationId === chat && entry.isPinned && entry.recvOpt === ReceiveOpt.doNotDisturb,
          )
        await until(isSet, 'it is not pinned and silent')
        accept(await me.setC2CReceiveMessageOpt({ userIdList: [other.userId], opt: ReceiveOpt.notify }))
        accept(await me.pinConversation({ conversationId: chat, isPinned: false }))
      },
    ],
    [
      'taking a message back',
      async () => {
        // The others may be too old by now.
        created = await me.createTextMessage({ textMsg: `${MARK} 3` })
        await deliver('fresh')
        accept(await me.revokeMessage({ msgId: sent.fresh!.msgId }))
        const isGone = async () =>
          (await history(you, toOne)).some(
            ({ msgId, status }) => msgId === sent.fresh!.msgId && status === MessageStatus.revoked,
          )
        await until(isGone, 'the other phone still has it')
      },
    ],
    [
      'deleting a message',
      async () => {
        accept(await me.deleteMessages({ msgIdList: [sent.card!.msgId] }))
        const isLeft = (await history(me, toOther)).some(({ msgId }) => msgId === sent.card!.msgId)
        expectThat(!isLeft, 'it is still there')
      },
    ],
    [
      'black list',
      async () => {
        accept(await me.addToBlackList({ userIdList: [other.userId] }))
        const { blackList } = accept(await me.getBlackList())
        expectThat(
          blackList!.some(({ userId }) => userId === other.userId),
          'it is empty',
        )
        accept(await me.deleteFromBlackList({ userIdList: [other.userId] }))
      },
    ],
    [
      'founding a group',
      async () => {
        const memberList = [{ userId: other.userId, role: GroupRole.member }]
        const group = { groupId, groupType: 'Public', groupName: MARK, memberList }
        expectThat(accept(await me.createGroupWithMemberList(group)).groupId === groupId, 'it has another id')
        const [found] = accept(await you.getGroupsInfo({ groupIdList: [groupId] })).groupInfoList!
        expectThat(found?.info?.groupName === MARK, 'the member does not find it')
        expectThat((await members()).length === 2, 'the member is not in it')
        const own = await Promise.all([
          me.getJoinedGroupList(),
          me.searchGroups({ keywordList: [MARK], isSearchGroupId: false, isSearchGroupName: true }),
        ])
        expectThat(
          own.every(list => accept(list).groupList!.some(info => info.groupId === groupId)),
          'it is not among the own ones',
        )
      },
    ],
    [
      'mention in a group',
      async () => {
        created = await me.createTextAtMessage({
          textMsg: `@${other.userId} ${MARK}`,
          userIdList: [other.userId],
        })
        await deliver('mention', { groupId })
        expectThat(sent.mention!.atUserList?.includes(other.userId), 'nobody is mentioned')
        const { msgs } = accept(await you.getGroupHistoryMessageList({ groupId, count: 30 }))
        expectThat(
          msgs!.some(({ msgId }) => msgId === sent.mention!.msgId),
          'it is not in the history',
        )
        accept(await you.markGroupMessageAsRead({ groupId }))
        accept(await you.setGroupReceiveMessageOpt({ groupId, opt: ReceiveOpt.doNotDisturb }))
      },
    ],
    [
      'running a group',
      async () => {
        const changes = { groupName: `${MARK}b`, groupAddOpt: JoinOption.byApproval, notification: MARK }
        const longest = { groupName: fill(30), introduction: fill(240), notification: fill(300) }
        accept(await me.setGroupInfo({ groupId, ...longest }))
        accept(await me.setGroupInfo({ groupId, ...changes }))
        accept(await me.setGroupMemberRole({ groupId, userId: other.userId, role: GroupRole.admin }))
        const isAdmin = async () =>
          (await members()).some(({ userId, role }) => userId === other.userId && role === GroupRole.admin)
        await until(isAdmin, 'the other one is no administrator')
        accept(await me.setGroupMemberRole({ groupId, userId: other.userId, role: GroupRole.member }))
        accept(await me.muteGroupMember({ groupId, userId: other.userId, stime: 60 }))
        accept(await me.muteGroupMember({ groupId, userId: other.userId, stime: 0 }))
        accept(await me.kickGroupMember({ groupId, userIdList: [other.userId], reason: MARK }))
        await until(async () => (await members()).length === 1, 'the removed member stays')
      },
    ],
    [
      'asking to join a group',
      async () => {
        const { code } = await you.joinGroup({ groupId, message: MARK })
        expectThat(
          [TimCode.ok, TimCode.waitsForConsent].some(known => known === code),
          `code ${code}`,
        )
        const find = async () =>
          accept(await me.getGroupApplicationList()).groupApplicationList!.find(
            request => request.groupId === groupId && request.fromUser === other.userId,
          )
        await until(find, 'the request does not arrive')
        accept(await me.acceptGroupApplication({ index: (await find())!.index }))
        await until(async () => (await members()).length === 2, 'the accepted one is no member')
      },
    ],
    [
      'leaving and ending a group',
      async () => {
        accept(await me.transferGroupOwner({ groupId, userId: other.userId }))
        accept(await me.quitGroup({ groupId }))
        accept(await you.deleteGroup({ groupId }))
        const { code } = await you.getGroupMemberList({ groupId, filter: 0, nextSeq: 0 })
        expectThat(code === TimCode.groupDissolved, `a dissolved group answers with code ${code}`)
      },
    ],
    [
      'deleting a conversation',
      async () => {
        accept(await me.deleteConversation({ conversationId: chat }))
        expectThat(!(await history(me, toOther)).length, 'its history stays')
      },
    ],
  ]
}

/** The names of the steps that failed, each with its reason. */
export async function walkService(
  one: Caller,
  other: Caller,
  samples: Samples,
  report: (name: string, fault?: string) => void = () => undefined,
) {
  const faults: string[] = []
  for (const [name, run] of stepsFor(one, other, samples)) {
    const fault = await inTime(run).then(
      () => undefined,
      (error: Error) => error.message,
    )
    if (fault) faults.push(`${name}: ${fault}`)
    report(name, fault)
  }
  return faults
}
