import type { Page } from '@playwright/test'
import { postMessage } from '../sandbox/im/chats.ts'
import { sendReportAudit } from '../sandbox/im/notices.ts'
import { findStrangers } from '../src/api/uac/friend.ts'
import { loadProfile } from '../src/api/uac/user.ts'
import {
  button,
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
  signIn,
  test,
} from './fixtures.ts'
import {
  chooseAction,
  conversation,
  interceptService,
  messageRow,
  openChat,
  openChatDetails,
  pickPeople,
} from './helpers/chat.ts'
import { expectNoBarriers } from './helpers/barriers.ts'

const [SHEN_ID, LIN_ID] = ['20001', '20002']

const search = (page: Page, keyword: string) => screen(page).getByPlaceholder(/^搜索/).fill(keyword)

const card = (data: string, extension: unknown) => ({
  elemType: 2,
  customElem: { customMsg: JSON.stringify({ data, extension }), extension: '' },
})

test('a word finds a message 5,000 back, and reading goes on from there in both directions', async ({
  page,
  sandbox,
}) => {
  const { messages } = sandbox.state.im.groups.get('8NRHQJLQZ')!.chat
  const place = messages.length - 5000
  messages[place]!.content = { elemType: 1, textElem: { msg: '蒙古国羊蝎子有人要吗' } }
  const inOtherChat = { elemType: 1, textElem: { msg: '羊蝎子有人报价吗' } }
  postMessage(sandbox.state.im, LIN_ID, { userId: SHEN_ID }, inOtherChat)
  await signIn(page, SHEN)
  await screen(page).getByText('搜索', { exact: true }).click()
  await search(page, '孙立')
  await expect(screen(page).getByRole('heading', { name: '用户' })).toBeVisible()
  await search(page, '羊蝎子有人')
  await expect(rows(page)).toHaveText([/报价/, /蒙古国/])
  await rows(page).filter({ hasText: '蒙古国' }).click()
  await expect(screen(page).getByRole('heading', { name: '华东牛肉行情交流' })).toBeVisible()
  await expect(messageRow(page, '蒙古国羊蝎子')).toBeInViewport()

  const seen = new Set<string>()
  for (const step of [-400, 400]) {
    const goal = messages[place + step / 2]!.msgId
    const scrollOn = async () => {
      const keys = await screen(page)
        .locator('.scroller')
        .evaluate((scroller, by) => {
          scroller.scrollBy(0, by)
          return [...scroller.querySelectorAll<HTMLElement>('[data-key]')].map(({ dataset }) => dataset.key!)
        }, step)
      for (const key of keys) seen.add(key)
      return seen.has(goal)
    }
    await expect.poll(scrollOn, { intervals: [20], timeout: 30_000 }).toBe(true)
  }
  expect(messages.slice(place - 200, place + 200).filter(({ msgId }) => !seen.has(msgId))).toEqual([])

  // From the details, the open chat moves to the hit.
  await openChatDetails(page)
  await field(page, '查找聊天内容').click()
  await search(page, '羊蝎子有人')
  await rows(page).filter({ hasText: '蒙古国' }).click()
  await expect(messageRow(page, '蒙古国羊蝎子')).toBeInViewport()
  await expect(page.locator('[data-route="/pages/index/Chat/chat"]')).toHaveCount(1)
})

test('cards are drawn, also malformed ones; chosen messages travel as one record @messages', async ({
  page: shen,
  openPhone,
  sandbox,
}) => {
  const { im } = sandbox.state
  const quote = { title: '牛腱子', skuCode: '1', countryDesc: '巴西', plantNo: 'SIF 337', entrance: 2 }
  const article = { id: 7001, title: '到港量回升', content: '十一月进口牛肉到港量环比增长' }
  const person = card('usercard', JSON.stringify({ userId: '20003', nickName: '周文博' }))
  for (const content of [card('news', null), person, card('quot', quote), card('news', article)])
    postMessage(im, LIN_ID, { userId: SHEN_ID }, content)
  sendReportAudit(im, SHEN_ID, { offerId: '1', goodsInfo: '巴西牛腱子', text: '周文博提交了新的提报' })
  const service = await interceptService(shen)
  const [ma] = await Promise.all([openPhone('13800000005'), signIn(shen, SHEN)])
  await openChat(shen, '提报审批')
  await expect(messageRow(shen, '周文博提交了新的提报')).toContainText('您有新的审核信息')
  await shen.goBack()
  await openChat(shen, '林晓燕')
  await expect(messageRow(shen, '[问题消息]')).toBeVisible()
  await expect(messageRow(shen, '巴西/SIF 337')).toContainText('发送链接')
  await expectNoBarriers(shen)
  for (const [text, page] of [
    ['巴西/SIF 337', 'marketDetail'],
    ['到港量回升', 'articleDetail'],
  ] as const) {
    await screen(shen).getByText(text, { exact: true }).click()
    await expectRoute(shen, `/pages/cia/subPackage/${page}/index`)
    await shen.goBack()
    await expectRoute(shen, '/pages/index/Chat/chat')
  }

  await chooseAction(shen, '提货单开好了', '多选')
  await messageRow(shen, '发送了名片').click()
  await messageRow(shen, '到港量回升').click()
  await screen(shen).getByAltText('图片').last().click()
  await button(shen, '合并转发').click()
  const letThrough = service.delay('sendMessage')
  await pickPeople(shen, '马建军')
  await expectToast(shen, '正在转发')
  letThrough()
  await expect(conversation(ma, '沈国梁')).toContainText('[聊天记录]')
  await openChat(ma, '沈国梁')
  await screen(ma).getByText('和林晓燕的聊天').click()
  await expectRoute(ma, '/pages/index/Chat/mergeRecord')
  await expect(rows(ma)).toHaveText([
    /林晓燕/,
    /林晓燕.*提货单开好了/,
    /林晓燕.*发送了名片/,
    /林晓燕.*到港量回升/,
  ])
  await screen(ma).getByAltText('图片').click()
  await expect(screen(ma).locator('.van-image-preview')).toBeVisible()
  await ma.goBack()
  await rows(ma).locator('.person .cover').click()
  await expect(sheet(ma)).toContainText('采购经理')

  // Among search results a card opens the chat, not its own page.
  await openChatDetails(shen)
  await field(shen, '查看聊天内容').click()
  await search(shen, '环比')
  await rows(shen).click()
  await expect(messageRow(shen, '到港量回升')).toBeInViewport()

  // What is shared from a page above the chat stands in it, also while it is on its way.
  await screen(shen).getByText('到港量回升', { exact: true }).click()
  await button(shen, '分享').first().click()
  const deliver = service.delay('sendMessage')
  await pickPeople(shen, '林晓燕')
  await expectRoute(shen, '/pages/cia/subPackage/articleDetail/index')
  await shen.goBack()
  const newest = screen(shen).locator('[data-key]').last()
  await expect(newest.getByLabel('发送中')).toBeVisible()
  deliver()
  await expect(newest.getByLabel('发送中')).toHaveCount(0)
  await expect(newest).toContainText(/沈国梁.*发送链接/)
})

test('the search for new friends shows the answer to the newest keyword', async ({ page }) => {
  await signIn(page, LIN)
  let release!: () => void
  const released = new Promise<void>(resolve => (release = resolve))
  const isSlow = (url: URL) =>
    url.pathname === findStrangers.declaration.path && url.searchParams.get('keywords') === '马'
  await page.route(isSlow, route => released.then(() => route.continue()))
  await screen(page).getByLabel('更多').click()
  await page.getByText('添加好友').click()
  await expect(screen(page).getByText('哈斯巴根')).toBeVisible()
  await Promise.all([page.waitForRequest(request => isSlow(new URL(request.url()))), search(page, '马')])
  await search(page, '查无此人')
  await expect(screen(page).getByText('未找到此用户~')).toBeVisible()
  const slowAnswer = page.waitForEvent('requestfinished', request => isSlow(new URL(request.url())))
  release()
  await slowAnswer
  await expect(screen(page).getByText('未找到此用户~')).toBeVisible()
  await expect(screen(page).getByText('马建军')).toHaveCount(0)
})

test('somebody who is not certified is shown the way to a business card', async ({ page }) => {
  await signIn(page, '13800000011')
  await openChat(page, '马建军')
  await button(page, '更多').click()
  await button(page, '名片').click()
  await expect(screen(page).getByText('自由经纪，撮合冻品现货')).toBeVisible()
  await button(page, '立即认证').click()
  await expectRoute(page, '/pages/my/userData/approve/onApprove')
  await page.goBack()
  await expectRoute(page, '/pages/index/Chat/chat')
})

test('who has proved his name is not asked for it again because his profile did not come', async ({
  page,
}) => {
  await signIn(page, LIN)
  const recover = await refuseCall(page, loadProfile)
  await openPage(page, '/pages/index/Chat/openCard/openCard?userId=20002')
  await expectToast(page, '获取用户信息失败')
  recover()
  await button(page, '立即认证').click()
  await expectRoute(page, '/pages/my/myOrg/myOrganiz')
})
