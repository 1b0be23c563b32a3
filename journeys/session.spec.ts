import type { WebSocketRoute } from '@playwright/test'
import { loadProfile, loginAfter, renewTokens } from '../src/api/uac/user.ts'
import {
  button,
  databasesOf,
  delayCall,
  dropCall,
  expect,
  expectRoute,
  LIN,
  openPage,
  openTab,
  refuseCall,
  screen,
  SHEN,
  signIn,
  signInByHand,
  test,
  waitForAllCode,
  watchCall,
} from './fixtures.ts'
import { chatField, conversation, say } from './helpers/chat.ts'

const LOGIN = '/pages/login/login'

test('without an answer at the start the conversations stand, and the load finishes later', async ({
  page,
}) => {
  await signIn(page, SHEN)
  await expect(conversation(page, '林晓燕').first()).toBeVisible()

  await test.step('the gateway can’t be reached, then the network is back', async () => {
    const recover = await dropCall(page, loginAfter)
    await page.reload()
    await expect(conversation(page, '林晓燕').first()).toBeVisible()
    await openPage(page, '/pages/information/sale/index')
    const entry = screen(page).getByText('现货销售单', { exact: true })
    await expect(button(page, '重试')).toBeVisible()
    await expect(entry).toBeHidden()
    recover()
    await page.evaluate(() => dispatchEvent(new Event('online')))
    await expect(entry).toBeVisible()
    await expect(button(page, '新增现货销售单')).toBeVisible()
  })

  await test.step('the gateway stumbles', async () => {
    const stumbles = [
      { status: 500 },
      { status: 429, json: {} },
      { contentType: 'text/html', body: '<html>' },
      { json: { code: 500, message: '服务繁忙', result: null } },
      { json: { code: 429, message: '请求过于频繁', result: null } },
    ]
    const { path } = loginAfter.declaration
    for (const stumble of stumbles)
      await page.route(`**${path}`, route => route.fulfill(stumble), { times: 1 })
    const asked = watchCall(page, loginAfter)
    await page.clock.install()
    await page.reload()
    await expect(conversation(page, '林晓燕').first()).toBeVisible()
    const askAgain = () => page.clock.fastForward(5000).then(() => asked.length)
    await expect.poll(askAgain).toBeGreaterThan(stumbles.length)
    await expectRoute(page, '/pages/index/index')
  })

  await test.step('the gateway is silent, then it refuses', async () => {
    await refuseCall(page, loginAfter, '账号已停用', 403)
    const release = await delayCall(page, loginAfter)
    // No timer runs: the start waits for nothing.
    await page.clock.install()
    await page.clock.pauseAt(Date.now() + 60_000)
    await page.reload()
    await expect(conversation(page, '林晓燕').first()).toBeVisible()
    await page.clock.resume()
    release()
    await expectRoute(page, LOGIN)
  })
})

test('an expired token is renewed without a word: at work, at the start, and in two tabs at once', async ({
  page,
  context,
  sandbox,
}) => {
  const expire = () => sandbox.state.uac.sessions.forEach(session => (session.access_token += '-expired'))
  await signIn(page, SHEN)
  expire()
  await openTab(page, '经营')
  await expect(screen(page).locator('.amount')).toHaveText(/\d{3}/)

  const second = await context.newPage()
  await second.goto('/')
  // A renewal that a reload cuts off would end the login.
  await waitForAllCode(second)
  const renewals = [page, second].map(phone => watchCall(phone, renewTokens))
  expire()
  await Promise.all([page.reload(), second.reload()])
  for (const phone of [page, second]) await expect(conversation(phone, '林晓燕').first()).toBeVisible()
  expect(renewals.flat()).toHaveLength(1)
})

test('what was not sent when the login ended waits for its user, and for nobody else', async ({
  page,
  openPhone,
  sandbox,
}) => {
  let isAway = false
  let line: WebSocketRoute | undefined
  await page.routeWebSocket(/\/im$/, socket => {
    line = socket
    return isAway ? socket.close() : void socket.connectToServer()
  })
  await signIn(page, SHEN)
  isAway = true
  await line!.close()
  await conversation(page, '林晓燕').first().click()
  await say(page, '明早八点到货')
  await chatField(page).fill('还有两柜')

  await test.step('a logout names it first', async () => {
    await openPage(page, '/pages/my/userSetting')
    await button(page, '退出登录').click()
    const question = page.getByRole('dialog', { name: '退出后将不再保留' })
    await expect(question).toContainText('发给“林晓燕”的1条消息还没有确认发出，写给“林晓燕”的消息还没有写完')
    await question.getByRole('button', { name: '取消' }).click()
    await page.goBack()
  })

  await test.step('another phone has signed him out', async () => {
    await openPhone(SHEN)
    isAway = false
    await page.evaluate(() => dispatchEvent(new Event('online')))
    const notice = page.getByRole('dialog', { name: '账号已在其他设备登录' })
    await expect(notice).toContainText('未发出的消息留在本机')
    await notice.getByText('确定').click()
    await expectRoute(page, LOGIN)
    await page.reload()
    await expectRoute(page, LOGIN)
    // A slow sign-in is given up, and tried again.
    const release = await delayCall(page, loginAfter)
    await signInByHand(page, SHEN)
    await expect(page.getByText('获取登录信息')).toBeVisible()
    await page.goBack()
    await expect(page.getByText('获取登录信息')).toBeHidden()
    release()
    await page.reload()
    await signInByHand(page, SHEN)
    await expect(conversation(page, '林晓燕').first()).toContainText('明早八点到货')
  })

  await test.step('his login has expired for good', async () => {
    sandbox.state.uac.sessions.length = 0
    await page.reload()
    await expectRoute(page, LOGIN)
    expect(await databasesOf(page)).toContain('im-20001')
    await signInByHand(page, LIN)
    await expect(conversation(page, '沈国梁').first()).toBeVisible()
    await expect.poll(() => databasesOf(page)).toEqual(['im-20002'])
  })
})

test('the session ends when another tab signs in as somebody else, and that one goes on', async ({
  page,
  context,
}) => {
  await signIn(page, SHEN)
  const second = await context.newPage()
  await signIn(second, LIN)
  await expectRoute(page, LOGIN)
  const profiles = watchCall(second, loadProfile)
  await second.reload()
  await expect(conversation(second, '沈国梁').first()).toBeVisible()
  await expect.poll(() => profiles[0]?.url()).toContain('20002')
})

for (const [state, sentence] of [
  ['denied', '浏览器禁止了本机存储'],
  ['full', '本机存储空间已满'],
] as const)
  test(`with a storage that is ${state} the user reads that, and can work`, async ({ page }) => {
    await page.addInitScript(state => {
      const refuse = (name: string) => () => {
        throw new DOMException('refused', name)
      }
      if (state === 'full') return void (Storage.prototype.setItem = refuse('QuotaExceededError'))
      Object.defineProperty(window, 'localStorage', { get: refuse('SecurityError') })
      IDBFactory.prototype.open = refuse('SecurityError')
    }, state)
    const warning = page.getByRole('dialog', { name: sentence })
    let warnings = 0
    await page.addLocatorHandler(warning, async () => {
      warnings++
      await warning.getByRole('button', { name: '确定' }).click()
    })
    await signInByHand(page, SHEN)
    await conversation(page, '林晓燕').first().click()
    await expect(screen(page).getByPlaceholder('说几句吧')).toBeVisible()
    expect(warnings).toBe(1)
  })

test('what is written after the databases have died outlasts the app, which is loaded anew in a quiet moment', async ({
  page,
  context,
  sandbox,
}) => {
  let isAway = false
  let line: WebSocketRoute | undefined
  await page.routeWebSocket(/\/im$/, socket => {
    line = socket
    return isAway ? socket.close() : void socket.connectToServer()
  })
  await page.clock.install()
  await signIn(page, SHEN)
  await conversation(page, '林晓燕').first().click()
  await expect(screen(page).locator('[data-key]').first()).toBeVisible()

  // An iPhone that has slept loses the connection alone, here all databases go.
  const devtools = await context.newCDPSession(page)
  const { origin } = new URL(page.url())
  await devtools.send('Storage.clearDataForOrigin', { origin, storageTypes: 'indexeddb' })
  isAway = true
  await line!.close()
  await say(page, '明早八点到货')
  await chatField(page).fill('还有两柜')
  await page.clock.fastForward(60_000)
  await expect(chatField(page)).toHaveValue('还有两柜')

  const restarted = page.waitForEvent('domcontentloaded')
  await page.goBack()
  isAway = false
  await restarted
  await conversation(page, '林晓燕').first().click()
  await expect(chatField(page)).toHaveValue('还有两柜')
  const sent = () => sandbox.state.im.chats.get('20001-20002')!.messages.map(({ content }) => content)
  await expect.poll(() => JSON.stringify(sent())).toContain('明早八点到货')
})
