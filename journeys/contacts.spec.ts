import type { Page } from '@playwright/test'
import { makeFriends } from '../sandbox/im/friends.ts'
import { addManyFriends } from '../sandbox/im/samples/crowd.ts'
import { addFriend, listFriends } from '../src/api/uac/friend.ts'
import { loadProfile } from '../src/api/uac/user.ts'
import {
  answer,
  button,
  chooseFromMenu,
  delayCall,
  dropCall,
  expect,
  expectRoute,
  expectToast,
  field,
  LIN,
  openPage,
  refuseCall,
  rows,
  screen,
  sheet,
  SHEN,
  test,
  watchCall,
  ZHOU,
} from './fixtures.ts'
import {
  chatField,
  conversation,
  messageRow,
  openChat,
  openChatDetails,
  pickPeople,
  say,
} from './helpers/chat.ts'

const [SHEN_ID, LIN_ID, MA_ID, WU_ID, ZHENG_ID] = ['20001', '20002', '20005', '20011', '20012'] as const
const [WU, ZHENG] = ['13800000011', '13800000012'] as const
const HOME = '/pages/index/index'
const POPUP = '/pages/common/userDetail'
const CONTACT = '/pages/index/Contact'

const friends = (page: Page) => screen(page).locator('.friend-rows li')
const friend = (page: Page, name: string) => friends(page).filter({ hasText: name })
const application = (page: Page, name: string) => rows(page).filter({ hasText: name })

test.use({ user: SHEN })

test('a stranger asks, is accepted, writes, and is deleted: the other side follows each step @messages', async ({
  page: shen,
  openPhone,
}) => {
  const zheng = await openPhone(ZHENG)
  const requests = watchCall(zheng, addFriend)
  await expect(button(shen, /^通讯录/)).toHaveText('1')

  await button(zheng, /^通讯录/).click()
  await button(zheng, '添加好友').click()
  await screen(zheng).getByRole('textbox').fill('沈国梁')
  await screen(zheng).locator('.user-card').getByText('沈国梁').click()
  await expect(sheet(zheng)).toContainText('沪东冻品贸易有限公司')
  await button(zheng, '加好友').dblclick()
  await expectToast(zheng, '等待对方验证')
  expect(requests).toHaveLength(1)

  await expect(button(shen, /^通讯录/)).toHaveText('2')
  await button(shen, /^通讯录/).click()
  await expect(button(shen, /新的朋友/)).toContainText(/2人.*郑海涛.*吴倩/)
  await button(shen, /新的朋友/).click()
  await expect(application(shen, '吴倩')).toContainText('来源：报盘 巴西牛腱子')
  await application(shen, '郑海涛').getByText('查看').click()
  await button(shen, '同意加为好友').click()
  await expectToast(shen, '同意好友申请')
  await expectRoute(shen, HOME)
  await expect(button(shen, /^通讯录/)).toHaveText('')
  await expect(friend(shen, '郑海涛')).toHaveCount(1)

  // His popup has been open all along.
  await button(zheng, '消息').click()
  await say(zheng, '沈总，厦门要两柜牛腱')
  await friend(shen, '郑海涛').getByRole('button', { name: '聊天' }).click()
  await messageRow(shen, '厦门要两柜牛腱').locator('.cover').click()
  await sheet(shen).getByLabel('更多').click()
  await screen(shen).getByRole('menuitem', { name: '删除好友' }).click()
  await answer(shen, '确定')
  await expectToast(zheng, '沈国梁解除好友关系')
  await expect(chatField(zheng)).toHaveCount(0)
  await expectRoute(shen, '/pages/index/Chat/chat')
  await expect(chatField(shen)).toHaveCount(0)
  await shen.goBack()
  await expect(friend(shen, '林晓燕')).toBeVisible()
  await expect(friend(shen, '郑海涛')).toHaveCount(0)

  await openPage(zheng, `${POPUP}?id=${SHEN_ID}`)
  await button(zheng, '加好友').click()
  await expectToast(zheng, '好友申请三天内只能发送一次')
  expect(requests).toHaveLength(1)
})

test('the popup offers what fits the person, and shows no refusal as done', async ({ page, sandbox }) => {
  const { uac, im } = sandbox.state
  const actions = screen(page).locator('.user-actions button')
  const posts = screen(page).getByRole('region', { name: 'TA的报盘/求购' })
  async function leave() {
    await page.mouse.click(200, 20)
    await expectRoute(page, HOME)
  }

  uac.people.find(({ userId }) => userId === MA_ID)!.isShowMobile = false
  await openPage(page, `${POPUP}?id=${MA_ID}`)
  await expect(actions).toHaveText(['视频', '语音', '消息'])
  await expect(sheet(page)).toContainText('************')
  await expect(posts.getByRole('article')).toHaveCount(1)
  await posts.getByRole('button', { name: '加载更多' }).click()
  await expect(posts).toContainText('最多只显示7天内数据')
  await expect(posts.getByRole('article').nth(1)).toBeAttached()
  await leave()

  await openPage(page, `${POPUP}?id=${SHEN_ID}`)
  await expect(sheet(page)).toContainText(SHEN)
  await expect(actions).toHaveCount(0)
  await page.goBack()
  await expectRoute(page, HOME)

  im.friendRequests.length = 0
  await openPage(page, `${POPUP}?id=${WU_ID}&isShowAccessBtn=1`)
  await button(page, '同意加为好友').click()
  await expectToast(page, '好友申请不存在')
  await expectRoute(page, POPUP)
  await expect(page.getByText('好友申请不存在')).toBeHidden()
  await leave()

  // A sheet that never comes leaves no invisible page in the way.
  await dropCall(page, loadProfile)
  await openPage(page, `${POPUP}?id=${LIN_ID}`)
  await expectToast(page, '网络连接不可用')
  await expect(page.getByText('网络连接不可用')).toBeHidden()
  await leave()
})

test('of 2,000 friends a screenful is drawn, the place is kept, and the newest keyword wins', async ({
  page,
  sandbox,
}) => {
  const last = addManyFriends(sandbox.state, SHEN_ID).at(-1)!
  await button(page, /^通讯录/).click()
  await expect(friend(page, '林晓燕')).toBeVisible()
  await screen(page)
    .locator('.friend-rows')
    .evaluate(list => list.scrollTo(0, list.scrollHeight))
  await expect(friend(page, last)).toBeInViewport()
  expect(await friends(page).count()).toBeLessThan(30)
  await screen(page).getByRole('navigation').getByRole('button', { name: '聊天' }).click()
  await button(page, /^通讯录/).click()
  await expect(friend(page, last)).toBeInViewport()

  await button(page, '搜索好友/公司').click()
  const keyword = screen(page).getByPlaceholder('搜索好友/公司')
  await keyword.fill('沪东')
  await expect(friends(page)).toContainText(['林晓燕', '周文博', '顾雅琴'])
  const release = await delayCall(page, listFriends)
  const asked = page.waitForRequest(/getMyNewFriend/)
  await keyword.fill('上海')
  const slow = await asked
  await button(page, '清空').click()
  release()
  await (await slow.response())!.finished()
  await expect(friends(page)).toHaveCount(0)
  await keyword.fill(last)
  await expect(friends(page)).toHaveCount(1)

  const recover = await refuseCall(page, listFriends)
  await button(page, '取消').click()
  await expectRoute(page, HOME)
  await expect(friends(page)).toHaveCount(0)
  await button(page, /新的朋友/).click()
  await expectRoute(page, `${CONTACT}/applyList`)
  await expect(screen(page).getByText('加载失败')).toBeVisible()
  recover()
  await button(page, '重试').click()
  await expect(application(page, '吴倩')).toBeVisible()
})

test('the friend pages: requests are accepted, refused and sent; a remark, the black list, a deletion @messages', async ({
  page: shen,
  openPhone,
  sandbox,
}) => {
  const { im } = sandbox.state
  const wu = await openPhone(WU)
  const openInfo = (page: Page, query: string) =>
    openPage(page, `${CONTACT}/subPage/userInfo?userID=${query}`)

  await openInfo(shen, `${WU_ID}&source=applyList&wording=沈总您好`)
  await button(shen, '通过').click()
  await expect(screen(shen)).toContainText('沈总您好')
  await screen(shen).getByPlaceholder('请输入备注').fill('杭州小吴')
  await button(shen, '通过验证').click()
  await expect(friend(shen, '吴倩')).toHaveCount(1)
  await expect(conversation(wu, '沈国梁')).toContainText('我已通过你的好友验证请求')

  await openInfo(shen, WU_ID)
  await button(shen, '发消息').click()
  await expect(screen(shen).getByRole('heading', { name: '杭州小吴' })).toBeVisible()
  await expect(shen.locator(`[data-route$="userInfo"]`)).toHaveCount(0)

  await openInfo(shen, WU_ID)
  await button(shen, '更多').click()
  await field(shen, '设置备注').click()
  await screen(shen).getByRole('textbox').fill('吴经理')
  await button(shen, /保存|完成|提交/).click()
  await expect(field(shen, '设置备注')).toContainText('吴经理')
  const blackSwitch = screen(shen).getByRole('switch', { name: '加入黑名单' })
  await blackSwitch.click()
  await answer(shen, '取消')
  await expect(blackSwitch).not.toBeChecked()
  await blackSwitch.click()
  await answer(shen, '确定')
  await expectToast(shen, '已加入黑名单')
  await button(shen, '删除好友').click()
  await answer(shen, '确定')
  await expect(friend(shen, '林晓燕')).toBeVisible()
  await expect(friend(shen, '吴倩')).toHaveCount(0)

  // She is refused with the reason, and keeps what she wrote until he has taken her off the list.
  await openPage(wu, `${CONTACT}/subPage/addFriend?userID=${SHEN_ID}&allowType=1`)
  await expect(screen(wu).getByPlaceholder('请输入添加好友附言')).toHaveValue('我是吴倩')
  await button(wu, '发送').click()
  await expectToast(wu, '你在对方黑名单中')
  await openInfo(shen, WU_ID)
  await button(shen, '更多').click()
  await expect(blackSwitch).toBeChecked()
  await blackSwitch.click()
  await expectToast(shen, '已移出黑名单')
  await button(wu, '发送').click()
  await expectToast(wu, '发送成功，等待对方验证！')

  await openInfo(shen, `${WU_ID}&source=applyList`)
  await button(shen, '拒绝').click()
  await answer(shen, '确定')
  await button(shen, /新的朋友/).click()
  await expect(application(shen, '吴倩').first()).toContainText('已拒绝')
  await expectRoute(wu, HOME)

  im.accounts.get(ZHENG_ID)!.profile.allowType = 2
  await openInfo(shen, ZHENG_ID)
  await button(shen, '添加好友').click()
  await button(shen, '发送').click()
  await expect(shen.getByText('对方拒接添加好友！')).toBeVisible()
})

test('a friend group is made, renamed twice, filled, emptied and deleted @messages', async ({
  page,
  sandbox,
}) => {
  const name = screen(page).getByPlaceholder('例如家人、朋友')
  const tiles = screen(page).locator('.member-tile__name')
  makeFriends(sandbox.state.im, SHEN_ID, ZHENG_ID)
  await openPage(page, `${CONTACT}/friendGroupList`)
  await button(page, '新建').click()
  await expect(button(page, '创建')).toBeDisabled()
  await name.fill('客户')
  await button(page, '创建').click()
  await rows(page).getByText('客户（0）').click()

  await name.fill('同事')
  await name.blur()
  await expectToast(page, '分组已存在')
  await expect(name).toHaveValue('同事')
  // The tap that leaves the field counts, and the members go to the group under its new name.
  await name.fill('A&B=客户#')
  await button(page, '添加成员').click()
  await pickPeople(page, '郑海涛', '陈嘉豪')
  await expect(tiles).toHaveText(['郑海涛', '陈嘉豪'])
  await button(page, '移除成员').click()
  await pickPeople(page, '陈嘉豪')
  await expect(tiles).toHaveText(['郑海涛'])
  await name.fill('福建客户')
  await page.goBack()
  await expect(rows(page)).toHaveText(['同事（2）', '供应商（1）', '福建客户（1）'])

  await button(page, '管理').click()
  await rows(page).first().click()
  await button(page, '取消').click()
  await button(page, '管理').click()
  await button(page, '删除').click()
  await expectToast(page, '请选择要删除的好友分组')
  await rows(page).last().click()
  await button(page, '删除').click()
  await expect(rows(page)).toHaveText(['同事（2）', '供应商（1）'])
})

test('a dismissed group shows in the lists of the two other members', async ({ page: shen, openPhone }) => {
  const GROUP = '沪东销售每日报价'
  const [lin, zhou] = await Promise.all([openPhone(LIN), openPhone(ZHOU)])
  await openPage(lin, `${CONTACT}/groupList`)
  await screen(lin).getByPlaceholder('搜索').fill('沪东')
  await expect(rows(lin)).toContainText([GROUP])
  await expect(conversation(zhou, GROUP)).not.toContainText('群组已解散')

  await openPage(shen, `${CONTACT}/groupList`)
  await rows(shen).getByText(GROUP).click()
  await openChatDetails(shen)
  await field(shen, '群管理').click()
  await button(shen, '解散该群聊').click()
  await answer(shen, '确定')

  await expect(screen(lin).getByText('未找到群组：沪东~')).toBeVisible()
  await expect(conversation(zhou, GROUP)).toContainText('群组已解散')
  await zhou.reload()
  await expect(conversation(zhou, GROUP)).toContainText('群组已解散')
  await openChat(zhou, GROUP)
  await expect(chatField(zhou)).toHaveCount(0)
})

test('among 2,000 friends the picker finds a letter at once, and keeps a tick out of sight', async ({
  page,
  sandbox,
}) => {
  addManyFriends(sandbox.state, SHEN_ID)
  await page.reload()
  await chooseFromMenu(screen(page).locator('.conversations header'), '发起群聊')
  const people = screen(page).getByRole('listitem')
  const first = people.filter({ hasText: '武汉王总' })
  const tapLetter = (letter: string) => screen(page).locator(`[data-index=${letter}]`).click()
  await tapLetter('W')
  await expect(screen(page).locator('.van-index-anchor', { hasText: 'W' })).toBeInViewport()
  await expect(first).toBeInViewport()
  await first.click()
  await tapLetter('Z')
  await expect(people.filter({ hasText: '郑州王总' })).toBeInViewport()
  await expect(first).toHaveCount(0)
  expect(await people.count()).toBeLessThan(30)
  await tapLetter('W')
  await expect(first.locator('.checked')).toBeVisible()

  await screen(page).getByPlaceholder('搜索好友').fill('王总')
  await expect(people.filter({ hasText: '成都王总' })).toBeInViewport()
  await screen(page).getByPlaceholder('搜索好友').fill('林晓燕')
  await expect(people).toHaveText([/林晓燕/])
  await people.click()
  await expect(screen(page).getByText('已选择：2人')).toBeVisible()
})
