import { messageFor, postMessage } from '../sandbox/im/chats.ts'
import { toMessage } from '../sandbox/im/sdk/records.ts'
import type { Message } from '../sandbox/im/state.ts'
import { toId } from '../src/plugins/im/tencent/convert.ts'
import {
  button,
  expect,
  expectRoute,
  expectToast,
  hold,
  LIN,
  openPage,
  pickFiles,
  screen,
  SHEN,
  signIn,
  test,
} from './fixtures.ts'
import {
  chatField,
  chooseAction,
  conversation,
  interceptService,
  messageRow,
  openChat,
  pickPeople,
  say,
} from './helpers/chat.ts'

const [SHEN_ID, LIN_ID] = ['20001', '20002'] as const
const MARKET = { groupId: '8NRHQJLQZ' }

test(
  'two people write, send and take back; each sees it at once @messages',
  { tag: '@old-phones' },
  async ({ page: shen, openPhone }) => {
    const lin = await openPhone()
    await Promise.all([signIn(shen, SHEN), signIn(lin, LIN)])
    await openChat(shen, '林晓燕')
    const unread = conversation(lin, '沈国梁').locator('.count-badge')
    await expect(conversation(lin, '沈国梁')).toBeVisible()
    await expect(unread).toHaveCount(0)
    await say(shen, '可以发给司机')
    await say(shen, '车牌写错了')
    await expect(unread).toHaveText('2')
    await expect(conversation(lin, '沈国梁')).toContainText('车牌写错了')
    await openChat(lin, '沈国梁')
    await say(lin, '收到')
    await expect(messageRow(shen, '收到')).toBeVisible()

    await chooseAction(shen, '车牌写错了', '撤回')
    for (const page of [shen, lin]) {
      await expect(messageRow(page, '沈国梁撤回了一条消息')).toBeVisible()
      await expect(messageRow(page, '车牌写错了')).toHaveCount(0)
    }

    const pictures = screen(lin).getByAltText('图片')
    const seen = await pictures.count()
    await button(shen, '更多').click()
    await button(shen, '照片').click()
    // The second is ready before the first, and waits for it.
    await pickFiles(shen.getByText('图片', { exact: true }), [
      'sandbox/im/samples/media/cold.jpg',
      'public/static/icon/user/sale.png',
    ])
    await expect(pictures).toHaveCount(seen + 2)
    await expect
      .poll(() =>
        pictures.evaluateAll((all: HTMLImageElement[]) => all.slice(-2).map(image => image.naturalHeight)),
      )
      .toEqual([360, 303])

    await button(shen, '名片').click()
    await expect(messageRow(lin, '沪东冻品贸易有限公司')).toContainText('沈国梁')

    await chatField(shen).fill('司机说')
    await button(shen, '语音').click()
    await hold(shen, button(shen, '按住说话'), screen(shen).getByText('00:02'))
    await expect(chatField(shen)).toHaveValue('司机说')
    // The newest row, not the older voice note of the sample talk.
    await screen(lin).locator('[data-key]').last().getByRole('button', { name: '播放语音' }).click()
    await expect(button(lin, /^暂停/)).toBeVisible()

    await lin.goBack()
    await expect(unread).toHaveCount(0)
    await expect(conversation(lin, '沈国梁')).toContainText('[语音]')
  },
)

test('pictures open large in every chat, and back closes only them; one that the service has dropped says so @messages', async ({
  page,
  sandbox,
}) => {
  const imageList = [{ url: '/oss/files/dropped.jpg' }]
  const dropped = { elemType: 3, imageElem: { path: '', imageList } }
  postMessage(sandbox.state.im, LIN_ID, { userId: SHEN_ID }, dropped)
  await signIn(page, SHEN)
  const preview = screen(page).locator('.van-image-preview')
  for (const name of ['林晓燕', '孙立强']) {
    await openChat(page, name)
    await screen(page).getByAltText('图片').last().click()
    await expect(preview).toBeVisible()
    await page.goBack()
    await expect(preview).toHaveCount(0)
    await expect(chatField(page)).toBeVisible()
    if (name === '林晓燕') await expect(screen(page).getByText('图片无法加载，可能已过期')).toBeVisible()
    await page.goBack()
  }
})

test('nothing that was written is lost @messages', async ({ page: shen, openPhone, sandbox }) => {
  const lin = await openPhone()
  await Promise.all([signIn(shen, SHEN), signIn(lin, LIN)])
  await Promise.all([openChat(shen, '林晓燕'), openChat(lin, '沈国梁')])
  const unsent = button(shen, '发送失败，点击重发')
  const listed = conversation(shen, '林晓燕')

  // What was chosen goes out, also when the user writes on and leaves while it is prepared.
  const videos = screen(lin).getByAltText('视频')
  const seen = await videos.count()
  await chooseAction(shen, '提货单开好了', '引用')
  await button(shen, '更多').click()
  await button(shen, '照片').click()
  await pickFiles(shen.getByText('视频', { exact: true }), 'journeys/media/clip.mp4')
  await chatField(shen).fill('还没写完')
  await shen.goBack()
  await expect(videos).toHaveCount(seen + 1)
  await openChat(shen, '林晓燕')
  await expect(chatField(shen)).toHaveValue('还没写完')
  await expect(button(shen, '取消引用')).toBeVisible()

  await shen.context().setOffline(true)
  await say(shen, '冷库里没信号')
  await expect(messageRow(shen, '冷库里没信号')).toContainText('联网后自动发送')
  await shen.goBack()
  await expect(listed).toContainText('联网后自动发送')
  await shen.context().setOffline(false)
  await expect(messageRow(lin, '冷库里没信号')).toBeVisible()
  await expect(listed).not.toContainText('联网后自动发送')
  await openChat(shen, '林晓燕')

  const { friends } = sandbox.state.im.accounts.get(LIN_ID)!
  friends.delete(SHEN_ID)
  await say(shen, '加回来了吗')
  await expect(shen.getByText('你和对方还不是好友')).toBeVisible()
  await expect(unsent).toBeVisible()
  // Who plans by the list of chats sees it there, too.
  await shen.goBack()
  await expect(listed).toContainText('加回来了吗')
  await shen.reload()
  await expect(listed).toContainText('加回来了吗')
  await expect(listed.getByLabel('未发出')).toBeVisible()
  friends.set(SHEN_ID, '')
  await openChat(shen, '林晓燕')
  await unsent.click()
  await expect(messageRow(lin, '加回来了吗')).toHaveCount(1)
  await expect(unsent).toHaveCount(0)
  await expect(messageRow(shen, '加回来了吗')).toHaveCount(1)
})

test('on a silent line the phone goes on with what it knows, and says what it could not undo @messages', async ({
  page: shen,
  openPhone,
  sandbox,
}) => {
  const service = await interceptService(shen)
  const lin = await openPhone()
  await Promise.all([signIn(shen, SHEN), signIn(lin, LIN)])
  await Promise.all([openChat(shen, '林晓燕'), openChat(lin, '沈国梁')])
  const comeBack = service.silence()
  await say(shen, '38元给你')
  await expect(messageRow(lin, '38元给你')).toBeVisible()
  await shen.goBack()
  await expect(conversation(shen, '林晓燕')).toContainText('38元给你')
  await openChat(shen, '林晓燕')
  await chooseAction(shen, '提货单开好了', '转发')
  await pickPeople(shen, '马建军')
  await expectToast(shen, '网络恢复后自动转发')

  const { messages } = sandbox.state.im.chats.get([SHEN_ID, LIN_ID].join('-'))!
  messages.at(-1)!.time -= 300
  await chooseAction(shen, '38元给你', '删除')
  await expect(messageRow(shen, '38元给你')).toHaveCount(0)
  await openPage(shen, '/pages/my/userSetting')
  await button(shen, '退出登录').click()
  const question = shen.getByRole('dialog', { name: '退出后将不再保留' })
  await expect(question).toContainText('发给“林晓燕”的1条消息已删除，还没有撤回')
  await question.getByRole('button', { name: '取消' }).click()
  await shen.goBack()
  await comeBack()
  await expect(shen.getByText('“38元给你”已超过撤回时限')).toBeVisible()
  await shen.getByRole('button', { name: '确定' }).click()
  await expect(messageRow(shen, '38元给你')).toBeVisible()
})

test('in a group: mentions, quotes, and a long way back @messages', async ({
  page: shen,
  openPhone,
  sandbox,
}) => {
  const lin = await openPhone()
  await Promise.all([signIn(shen, SHEN), signIn(lin, LIN)])
  await Promise.all([openChat(shen, '华东牛肉行情交流'), openChat(lin, '华东牛肉行情交流')])

  await chatField(shen).fill('还有吗')
  await shen.keyboard.press('Home')
  await shen.keyboard.type('@')
  await expectRoute(shen, '/pages/common/selectUser')
  await screen(shen).getByText('林晓燕', { exact: true }).click()
  await expect(chatField(shen)).toHaveValue('@林晓燕 还有吗')
  await expect(chatField(shen)).toBeFocused()
  await shen.keyboard.type('牛腱')
  await button(shen, '发送').click()
  await expect(messageRow(lin, '牛腱还有吗')).toBeVisible()
  const { messages } = sandbox.state.im.groups.get(MARKET.groupId)!.chat
  expect(messages.at(-1)!.content.atUserList).toEqual([LIN_ID])

  await chooseAction(lin, '牛腱还有吗', '引用')
  await say(lin, '还有两吨')
  for (const page of [shen, lin]) {
    const quote = messageRow(page, '还有两吨').locator('.quote')
    await expect(quote).toContainText('引用自 沈国梁：@林晓燕 牛腱还有吗')
    await expect(quote).not.toHaveClass(/claimed/)
  }

  // Whoever reads further up stays there, and goes through everything that was said.
  const read = new Set<string>()
  const scroller = screen(shen).locator('.scroller')
  await expect
    .poll(
      async () => {
        for (const key of await scroller.evaluate(element => {
          element.scrollBy(0, -600)
          return [...element.querySelectorAll<HTMLElement>('[data-key]')].map(({ dataset }) => dataset.key!)
        }))
          read.add(key)
        return read.size
      },
      { intervals: [50] },
    )
    .toBeGreaterThan(300)
  const said = messages.slice(-read.size).filter(({ createMessageId }) => !createMessageId)
  const { im } = sandbox.state
  /** The vendor's service has names of its own. */
  const idsOf = (message: Message) => [
    message.msgId,
    toId(toMessage(messageFor(im, im.accounts.get(SHEN_ID)!, message), SHEN_ID)),
  ]
  expect(said.filter(message => !idsOf(message).some(id => read.has(id)))).toEqual([])

  const place = () =>
    scroller.evaluate(element => {
      const rows = [...element.querySelectorAll('[data-key]')]
      const middle = rows.find(row => row.getBoundingClientRect().top > innerHeight / 2)!
      return [middle.textContent, Math.round(middle.getBoundingClientRect().top)]
    })
  await expect.poll(async () => JSON.stringify(await place()) === JSON.stringify(await place())).toBe(true)
  const before = await place()
  postMessage(sandbox.state.im, LIN_ID, MARKET, { elemType: 1, textElem: { msg: '最后两吨' } })
  const arrived = screen(shen).getByText('1条新消息')
  await expect(arrived).toBeVisible()
  expect(await place()).toEqual(before)
  await arrived.click()
  await expect(messageRow(shen, '最后两吨')).toBeVisible()
})

test('a signature that the service no longer takes is renewed, and messages arrive again @messages', async ({
  page,
  sandbox,
}) => {
  const { im } = sandbox.state
  await signIn(page, SHEN)
  await expect(conversation(page, '林晓燕')).toBeVisible()
  await page.evaluate(() => localStorage.setItem('KESU_userSig', JSON.stringify('expired')))
  await page.reload()
  postMessage(im, LIN_ID, { userId: SHEN_ID }, { elemType: 1, textElem: { msg: '司机到了' } })
  await expect(conversation(page, '林晓燕')).toContainText('司机到了')
})

test('without a microphone, a voice note and a call say so', async ({ page }) => {
  await page.addInitScript(() => {
    navigator.mediaDevices.enumerateDevices = async () => []
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotFoundError'))
  })
  await signIn(page, SHEN)
  await openChat(page, '林晓燕')
  await button(page, '语音').click()
  await hold(page, button(page, '按住说话'), page.getByText('没有找到麦克风'))
  await button(page, '更多').click()
  await button(page, '语音通话').click()
  await expect(page.getByText('没有找到麦克风，对方听不到你的声音')).toBeVisible()
})
