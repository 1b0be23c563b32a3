/*
 * Plays group chats on one to three phones at once, with the sandbox's chat state as the judge of
 * what really happened. What one phone does has to appear on the others without a reload, so most
 * waits look at another phone than the one that acted. Further journeys change roles behind the
 * app's back, forge a message, and delay or silence the service. Roles and messages are changed
 * directly in the state, whose objects are live: the next request already meets the new value.
 */
import type { Page } from '@playwright/test'
import { postMessage } from '../sandbox/im/chats.ts'
import { addCrowdedGroup, CROWD_NAME } from '../sandbox/im/samples/crowd.ts'
import {
  answer,
  button,
  expect,
  expectRoute,
  expectToast,
  field,
  LIN,
  openPage,
  relaunch,
  rows,
  screen,
  sheet,
  SHEN,
  signIn,
  test,
  ZHOU,
} from './fixtures.ts'
import {
  chatField,
  conversation,
  interceptService,
  messageRow,
  openChat,
  openChatDetails,
  pickPeople,
} from './helpers/chat.ts'

const [SHEN_ID, LIN_ID] = ['20001', '20002']
const PICKUP = { groupId: '5YSTHXTAB', name: '洋山提货协调' }

/**
 * The tiles come in the order on the screen, so comparing them with a list checks the order of the
 * members as well as their names.
 */
const tiles = (page: Page) => screen(page).locator('.member-tile__name')
const toggle = (page: Page, name: string) => screen(page).getByRole('switch', { name })

test.use({ user: SHEN })

test('three people found a group, rename it, let a fourth in, and hand it over @messages', async ({
  page: shen,
  openPhone,
}) => {
  // Three phones, and the whole life of a group.
  const [lin, zhou] = await Promise.all([openPhone(LIN), openPhone(ZHOU)])
  await openChat(shen, '林晓燕')
  await openChatDetails(shen)
  await button(shen, '添加成员').click()
  // Adding somebody to a chat between two people founds a new group; the old chat isn't widened.
  // Both names are picked here, the partner's too.
  await pickPeople(shen, '林晓燕', '周文博')
  await expect(messageRow(shen, '发起群聊')).toBeVisible()
  await Promise.all([openChat(lin, '群聊'), openChat(zhou, '群聊')])

  await openChatDetails(shen)
  await field(shen, '群聊名称').click()
  await screen(shen).getByPlaceholder('请输入群名称').fill('年货备货群')
  await button(shen, '保存').click()
  await expect(field(shen, '群聊名称')).toContainText('年货备货群')
  // The third phone has the chat open and does nothing, so the new heading can only have been sent
  // to it.
  await expect(screen(zhou).getByRole('heading', { name: '年货备货群' })).toBeVisible()

  await field(shen, '群管理').click()
  await toggle(shen, '群聊邀请确认').click()
  // One line stems from the new name and one from the switch. The second proves that the switch
  // has reached the service before the page is left.
  await expect(messageRow(zhou, '修改群组资料')).toHaveCount(2)
  await shen.goBack()
  // The first step back must have finished before the next one, which could otherwise be lost or
  // leave from the wrong page.
  await expectRoute(shen, '/pages/index/Chat/detail/index')
  await shen.goBack()

  // A plain member manages nothing, and her guest waits for the owner.
  await openChatDetails(lin)
  await expect(tiles(lin)).toHaveText(['沈国梁', '周文博', '林晓燕'])
  await expect(button(lin, '移除成员').or(field(lin, '群管理'))).toHaveCount(0)
  // For a plain member this tap opens nothing; the next line still finds its button on the same
  // page.
  await field(lin, '群聊名称').click()
  await button(lin, '添加成员').click()
  await pickPeople(lin, '顾雅琴')
  await button(shen, '去确认').click()
  await expect(tiles(shen)).toHaveText(['顾雅琴'])
  await button(shen, '确认邀请').click()
  // The count rises to 4 only after the owner's consent. Until then the guest waits in the owner's
  // list, which is empty again afterwards.
  await expect(screen(lin).getByText('成员(4人)')).toBeVisible()
  await expect(screen(shen).getByText('有0位朋友想加入群聊')).toBeVisible()
  await shen.goBack()
  await expect(messageRow(shen, '顾雅琴加入了群聊')).toBeVisible()
  await expect(button(shen, '去确认')).toHaveCount(0)

  await openChatDetails(shen)
  await button(shen, '移除成员').click()
  await pickPeople(shen, '周文博')
  await expect(messageRow(zhou, '周文博被沈国梁移出群聊')).toBeVisible()
  // Whoever was removed can still read the chat but has no field to write in.
  await expect(chatField(zhou)).toHaveCount(0)

  // The owner leaves: the group goes to the administrator.
  await field(shen, '群管理').click()
  await field(shen, '群管理员').click()
  await button(shen, '添加成员').click()
  // An administrator has to be named before the owner leaves, as this journey expects the group to
  // pass to her.
  await pickPeople(shen, '林晓燕')
  await expect(tiles(shen)).toHaveText(['林晓燕'])
  await shen.goBack()
  await expectRoute(shen, '/pages/index/Chat/detail/groupManage')
  await shen.goBack()
  await button(shen, '删除并退出').click()
  await answer(shen)
  await expect(conversation(shen, '林晓燕')).toBeVisible()
  await expect(conversation(shen, '年货备货群')).toHaveCount(0)
  // Of the four, one was removed and the owner has left. The new owner comes first, and the button
  // to dismiss the group shows that she has the owner's rights.
  await expect(tiles(lin)).toHaveText(['林晓燕', '顾雅琴'])
  await field(lin, '群管理').click()
  await expect(button(lin, '解散该群聊')).toBeVisible()
})

test('what the service refuses is not shown as done; a new owner dismisses the group @messages', async ({
  page: shen,
  openPhone,
  sandbox,
}) => {
  const lin = await openPhone(LIN)
  const { im } = sandbox.state
  const { members } = im.groups.get(PICKUP.groupId)!
  postMessage(im, SHEN_ID, { groupId: PICKUP.groupId }, { elemType: 1, textElem: { msg: '今晚散伙饭' } })
  await Promise.all([openChat(shen, PICKUP.name), openChat(lin, PICKUP.name)])
  await Promise.all([openChatDetails(shen), openChatDetails(lin)])
  // The group is muted at the start, so the mark has to be there before its disappearance can mean
  // anything.
  const mutedMark = screen(shen).getByRole('img', { name: '已开启免打扰' })
  await expect(mutedMark).toBeVisible()
  await toggle(shen, '消息免打扰').click()
  await expect(mutedMark).toHaveCount(0)
  // The mark on the screen could vanish before the service has agreed, so the setting is also
  // awaited in the sandbox's state.
  await expect.poll(() => im.accounts.get(SHEN_ID)!.views.get(`group_${PICKUP.groupId}`)!.recvOpt).toBe(0)

  await field(lin, '群聊名称').click()
  const name = screen(lin).getByPlaceholder('请输入群名称')
  await name.fill('洋山二号库')
  // The page was opened while she still had the right. The phone isn't told of the new role, so it
  // offers the action and the service has to refuse it.
  members.get(LIN_ID)!.role = 200
  await button(lin, '保存').click()
  await expect(lin.getByText('没有权限')).toBeVisible()
  await expect(name).toHaveValue('洋山二号库')
  await lin.goBack()
  members.get(LIN_ID)!.role = 400
  await button(lin, '删除并退出').click()
  // The question must be on the screen before the role changes again: the right is lost between
  // asking and answering.
  await expect(sheet(lin)).toBeVisible()
  members.get(LIN_ID)!.role = 200
  await answer(lin)
  await expect(lin.getByText('没有权限')).toBeVisible()
  await openPage(lin, `/pages/index/Chat/detail/updateGroup?groupID=${PICKUP.groupId}&type=4`)
  await screen(lin).getByRole('option', { name: '禁止加群' }).click()
  // The refused choice must not stay selected; the option that really applies is marked.
  await expect(screen(lin).getByRole('option', { selected: true })).toHaveText('任何人可以加入')
  await lin.goBack()
  await field(lin, '群管理').click()
  await toggle(lin, '群聊邀请确认').click()
  await expect(lin.getByText('没有权限')).toBeVisible()
  await expect(toggle(lin, '群聊邀请确认')).not.toBeChecked()
  expect(members.has(LIN_ID)).toBe(true)
  // Gives the role back, since the transfer below has to succeed.
  members.get(LIN_ID)!.role = 400

  await field(lin, '群主管理权转让').click()
  await pickPeople(lin, '沈国梁')
  await answer(lin)
  await expect(tiles(lin).first()).toHaveText('沈国梁')
  // It happens while another page lies over her details.
  await field(lin, '查找聊天内容').click()
  await expectRoute(lin, '/pages/index/Chat/detail/record/index')
  await field(shen, '群管理').click()
  await button(shen, '解散该群聊').click()
  await answer(shen)
  await expectRoute(shen, '/pages/index/index')
  // Searches the whole document and not just the visible page: the details that lay underneath
  // must be gone too, so that going back can't reach a group that no longer exists.
  await expect(lin.getByText('删除并退出', { exact: true })).toHaveCount(0)
  await button(lin, '取消').click()
  await expect(lin.getByRole('status').getByText('群组已解散')).toBeVisible()
  await expectRoute(lin, '/pages/index/Chat/chat')
  await expect(chatField(lin)).toHaveCount(0)

  await openPage(lin, '/pages/index/Chat/detail/record/index?type=home')
  await screen(lin).getByPlaceholder('搜索').fill('散伙饭')
  // The message posted at the start is still found after the group was dismissed, and its chat can
  // still be opened.
  await rows(lin).click()
  await expect(screen(lin).getByRole('heading', { name: PICKUP.name })).toBeVisible()
})

test('a group of 500 is counted whole, and a forged request lets nobody in', async ({ page, sandbox }) => {
  const { im } = sandbox.state
  const { info } = addCrowdedGroup(im, SHEN_ID)
  const { groupId } = info
  const request = {
    index: 0,
    groupId,
    handleStatus: 0,
    fromUser: '20012',
    fromUserName: '郑海涛',
    fromUserAvatar: '',
  }
  await openChat(page, CROWD_NAME)
  await openChatDetails(page)
  await expect(screen(page).getByText('成员(500人)')).toBeVisible()
  // Only the first 19 members are drawn until more are asked for, while the count above already
  // covers all 500.
  await expect(tiles(page)).toHaveCount(19)
  await button(page, '查看更多').click()
  await expect(tiles(page)).toHaveCount(500)
  await page.goBack()

  // Only the app itself writes such a line.
  const extension = JSON.stringify({ joinList: [{ ...request, fromUser: LIN_ID, fromUserName: '林晓燕' }] })
  // The line has the form of a request to join but comes from an ordinary account. It must appear
  // as a faulty message, and the wait for it makes the missing button below meaningful.
  postMessage(im, '700001', { groupId }, { elemType: 2, customElem: { customMsg: 'joinMember', extension } })
  await expect(messageRow(page, '[问题消息]')).toBeVisible()
  await expect(button(page, '去确认')).toHaveCount(0)
})

test('a slow service that tells of no change: nothing opens twice, late, or on a guess', async ({
  openPhone,
  sandbox,
}) => {
  // Opened without a number on purpose: the service has to be intercepted before signing in, or
  // the connection would already be running past it.
  const lin = await openPhone()
  const service = await interceptService(lin)
  service.tellsOfGroups = false
  await signIn(lin, LIN)

  await openChat(lin, '沈国梁')
  await openChatDetails(lin)
  const sendFriends = service.delay('getFriendList')
  // The second tap comes while the list of friends is still awaited. Two choosers would otherwise
  // lie on top of each other, and the lower one would remain after picking.
  await button(lin, '添加成员').dblclick()
  sendFriends()
  const found = service.delay('createGroupWithMemberList')
  await pickPeople(lin, '沈国梁', '周文博')
  await expectToast(lin, '正在创建')
  await expect(lin.locator('[data-route="/pages/common/selectUser"]')).toHaveCount(0)
  // The user leaves while the group is still being created. The late answer must not pull him out
  // of the list of chats, where the new group simply turns up.
  await relaunch(lin, '/pages/index/index')
  found()
  await expect(conversation(lin, '群聊')).toContainText('发起群聊')

  await openChat(lin, PICKUP.name)
  await openChatDetails(lin)
  await button(lin, '添加成员').click()
  await pickPeople(lin, '顾雅琴')
  // With no news from the service, the app has to update the tiles from its own successful
  // request, and exactly once.
  await expect(tiles(lin).filter({ hasText: '顾雅琴' })).toHaveCount(1)
  await button(lin, '移除成员').click()
  await pickPeople(lin, '顾雅琴')
  await expectToast(lin, '删除成员成功')
  await expect(tiles(lin).filter({ hasText: '顾雅琴' })).toHaveCount(0)
  await relaunch(lin, '/pages/index/index')

  // The owner leaves before the members have come.
  const sendMembers = service.delay('getGroupMemberList')
  await openChat(lin, PICKUP.name)
  await openChatDetails(lin)
  await button(lin, '删除并退出').click()
  // As long as the members are unknown, no count of 0 may be shown. The question about leaving is
  // answered only after they have come.
  await expect(screen(lin).getByText('成员(0人)')).toHaveCount(0)
  sendMembers()
  await answer(lin)
  await expectToast(lin, '退出成功')
  // The group still exists and has passed to somebody else, so leaving early neither dismissed it
  // nor left it with its old owner.
  expect(sandbox.state.im.groups.get(PICKUP.groupId)!.info.owner).not.toBe(LIN_ID)
})
