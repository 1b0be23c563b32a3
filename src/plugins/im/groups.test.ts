import { beforeEach, describe, expect, test, vi } from 'vitest'
import { makeFriends } from '../../../sandbox/im/friends'
import { inviteToGroup } from '../../../sandbox/im/groups'
import { saveAccount } from '../../../sandbox/im/state'
import { getAllGroupMembers } from '.'
import {
  openPhone,
  say,
  serviceNames,
  startEachTestAfresh,
  textOf,
  unread,
  world,
  type Phone,
} from '../../../testing/chatPhones'

describe.each(serviceNames)('%s', service => {
  startEachTestAfresh(service)

  const SHEN = '20001'
  const LIN = '20002'
  const ZHOU = '20003'
  const MA = '20005'
  const groupId = '3ABCDEFGH'

  const tell = ({ kit }: Phone, textMsg: string) =>
    kit.sendMessage({ groupId, createMessageId: kit.createTextMessage({ textMsg }).createMessageId })

  const history = async ({ kit }: Phone) => {
    const { msgs = [] } = await kit.getGroupHistoryMessageList({ groupId, count: 30 })
    return msgs.map(message => textOf(message) ?? message.groupTipsElem?.type)
  }

  /** Shen's group with Lin and Zhou, each of whom came as an "owner". */
  async function createGroup(phone: Phone) {
    const answer = await phone.kit.createGroupWithMemberList({
      groupId,
      groupType: 'Public',
      groupName: '群聊',
      memberList: [LIN, ZHOU, SHEN].map(userId => ({ userId, role: userId === SHEN ? 200 : 400 })),
    })
    expect(answer).toEqual({ code: 0, groupId })
    await tell(phone, '发起群聊')
  }

  beforeEach(() => {
    makeFriends(world.im, SHEN, LIN)
    makeFriends(world.im, SHEN, MA)
  })

  test('whoever creates a group owns it, and only he gives it away', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    await createGroup(shen)
    await vi.waitFor(async () => expect(await unread(lin)).toEqual([['群聊', 1]]))
    const { members } = await getAllGroupMembers(groupId, lin.kit)
    expect(members.map(({ userId, role }) => [userId, role])).toEqual([
      [SHEN, 400],
      [LIN, 200],
      [ZHOU, 200],
    ])
    const refused = await Promise.all([
      lin.kit.transferGroupOwner({ groupId, userId: LIN }),
      lin.kit.setGroupInfo({ groupId, groupName: '我的群' }),
      lin.kit.kickGroupMember({ groupId, userIdList: [ZHOU] }),
      lin.kit.deleteGroup({ groupId }),
      shen.kit.quitGroup({ groupId }),
    ])
    expect(refused.filter(({ code }) => code === 0)).toEqual([])
    expect((await shen.kit.transferGroupOwner({ groupId, userId: LIN })).code).toBe(0)
    expect((await shen.kit.deleteConversation({ conversationId: `group_${groupId}` })).code).toBe(0)
    expect((await shen.kit.quitGroup({ groupId })).code).toBe(0)
    expect(await unread(shen)).toEqual([])
    expect((await tell(shen, '还能说话吗')).code).toBe(10007)
    expect((await history(lin))[0]).toBe(3)
    expect((await lin.kit.deleteGroup({ groupId })).code).toBe(0)
    expect((await getAllGroupMembers(groupId, lin.kit)).code).toBe(10010)
  })

  test('where the managers decide, a member’s guest waits for them, and reads nothing older', async () => {
    const shen = await openPhone(SHEN)
    const ma = await openPhone(MA)
    await createGroup(shen)
    await shen.kit.setGroupInfo({ groupId, groupAddOpt: 1 })
    const heard: string[] = []
    shen.kit.onGroup(({ type }) => heard.push(type))
    expect(inviteToGroup(world.im, LIN, groupId, [MA]).code).not.toBe(0)
    await vi.waitFor(() => expect(heard).toContain('onReceiveJoinApplication'))
    expect((await ma.kit.getGroupMemberList({ groupId, filter: 0, nextSeq: 0 })).code).toBe(10007)
    const { groupApplicationList } = await shen.kit.getGroupApplicationList()
    expect(groupApplicationList).toMatchObject([{ handleStatus: 0, fromUser: MA, fromUserName: '马建军' }])
    expect((await ma.kit.acceptGroupApplication({ index: 0 })).code).not.toBe(0)
    expect((await shen.kit.acceptGroupApplication({ index: 0 })).code).toBe(0)
    expect(await history(ma)).toEqual([1])
  })

  test('members of a group that no search finds read its details', async () => {
    const { kit } = await openPhone(SHEN)
    await kit.createGroupWithMemberList({ groupId, groupType: 'Work', groupName: '装柜组', memberList: [] })
    const { groupInfoList } = await kit.getGroupsInfo({ groupIdList: [groupId] })
    expect(groupInfoList).toMatchObject([{ code: 0, info: { groupName: '装柜组', groupType: 'Work' } }])
  })

  test('long member lists are read to their end', async () => {
    const shen = await openPhone(SHEN)
    const guests = Array.from({ length: 230 }, (_, place) => `guest${place}`)
    for (const userId of guests) saveAccount(world.im, { userId })
    await createGroup(shen)
    inviteToGroup(world.im, SHEN, groupId, guests)
    expect((await shen.kit.getGroupMemberList({ groupId, filter: 0, nextSeq: 0 })).members).toHaveLength(100)
    const { members } = await getAllGroupMembers(groupId, shen.kit)
    expect(new Set(members.map(({ userId }) => userId)).size).toBe(233)
  })

  test('a merged record carries its messages to somebody who was not there; nothing else leaves the chat', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    const ma = await openPhone(MA)
    const { msg: first } = await say(shen, LIN, '牛腱 51.5')
    const { msg: second } = await say(lin, SHEN, '成交')
    const merger = shen.kit.createMergerMessage({
      msgIdList: [second!.msgId, first!.msgId],
      title: '和林晓燕的聊天',
      abstractList: ['沈国梁:消息'],
      compatibleText: '合并消息',
    })
    await shen.kit.sendMessage({ createMessageId: merger.createMessageId, userId: MA })
    const { msgs } = await ma.kit.getC2CHistoryMessageList({ userId: SHEN, count: 30 })
    expect(msgs).toMatchObject([{ elemType: 10, mergerElem: { title: '和林晓燕的聊天' } }])
    const inside = await ma.kit.downloadMergerMessage({ msgId: msgs![0]!.msgId })
    expect(inside.msgs!.map(message => [message.userName, textOf(message)])).toEqual([
      ['沈国梁', '牛腱 51.5'],
      ['林晓燕', '成交'],
    ])
    const stolen = ma.kit.createForwardMessage({ msgId: first!.msgId })
    expect(
      (await ma.kit.sendMessage({ createMessageId: stolen.createMessageId, userId: SHEN })).code,
    ).not.toBe(0)
  })

  test('a record holds a message once, and records of records do not grow without end', async () => {
    const shen = await openPhone(SHEN)
    function merge(msgIdList: string[]) {
      const { createMessageId } = shen.kit.createMergerMessage({
        msgIdList,
        title: '',
        abstractList: [],
        compatibleText: '',
      })
      return shen.kit.sendMessage({ createMessageId, userId: LIN })
    }
    const { msg } = await say(shen, LIN, '牛腱 51.5')
    const record = (await merge(Array(1000).fill(msg!.msgId))).msg!
    expect((await shen.kit.downloadMergerMessage(record)).msgs).toHaveLength(1)

    // Each record of all earlier ones is twice as large as the last.
    const ids = [msg!.msgId, record.msgId]
    while (ids.length < 9) ids.push((await merge(ids)).msg!.msgId)
    expect((await merge(ids)).code).not.toBe(0)
  })

  test('a search finds the words that people read, in their own chats only', async () => {
    const shen = await openPhone(SHEN)
    const ma = await openPhone(MA)
    await say(shen, LIN, 'SIF 337 牛腱到港')
    world.clock += 1000
    const post = JSON.stringify({ goodsName: '牛腱子', countryDesc: '巴西' })
    await shen.kit.sendC2CCustomMessage({
      userId: MA,
      customMsg: JSON.stringify({ data: 'product', extension: post }),
    })
    const find = async ({ kit }: Phone, word: string) =>
      (
        await kit.searchLocalMessages({ keywordList: [word], messageTypeList: [1, 2, 3] })
      ).messageSearchResultItems!.map(({ conversationId }) => conversationId)
    expect(await find(shen, '牛腱')).toEqual([`c2c_${MA}`, `c2c_${LIN}`])
    expect(await find(shen, 'sif')).toEqual([`c2c_${LIN}`])
    expect(await find(shen, 'goodsName')).toEqual([])
    await vi.waitFor(async () => expect(await find(ma, '牛腱')).toEqual([`c2c_${SHEN}`]))
  })

  test('deleting is for oneself, and for thirty messages at most', async () => {
    const shen = await openPhone(SHEN)
    const lin = await openPhone(LIN)
    const { msg } = await say(shen, LIN, '1')
    await say(shen, LIN, '2')
    expect((await shen.kit.deleteMessages({ msgIdList: Array(31).fill(msg!.msgId) })).code).toBe(6017)
    expect((await shen.kit.deleteMessages({ msgIdList: [msg!.msgId] })).code).toBe(0)
    const texts = async ({ kit }: Phone, userId: string) =>
      (await kit.getC2CHistoryMessageList({ userId, count: 30 })).msgs!.map(textOf)
    expect(await texts(shen, LIN)).toEqual(['2'])
    expect(await texts(lin, SHEN)).toEqual(['2', '1'])
  })
})
