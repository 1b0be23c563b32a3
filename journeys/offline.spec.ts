import {
  answer,
  button,
  codeOf,
  dropCall,
  expect,
  expectRoute,
  LIN,
  openPage,
  openTab,
  screen,
  SHEN,
  signIn,
  test,
} from './fixtures.ts'
import { openChat, openChatDetails } from './helpers/chat.ts'

test('a picture that was sent without a connection goes out when the app starts again', async ({
  page: shen,
  context,
  openPhone,
}) => {
  let isAway = false
  await context.routeWebSocket(/\/im$/, socket => void (isAway ? socket.close() : socket.connectToServer()))
  await context.route('**/oss/minio/upload', route => (isAway ? route.abort() : route.continue()))
  const lin = await openPhone()
  await Promise.all([signIn(shen, SHEN), signIn(lin, LIN)])
  await screen(lin).getByText('沈国梁', { exact: true }).click()
  const received = screen(lin).getByAltText('图片')
  await expect(received).toHaveCount(2)
  await expect(screen(shen).getByText('林晓燕', { exact: true })).toBeVisible()

  isAway = true
  await shen.reload()
  await screen(shen).getByText('林晓燕', { exact: true }).click()
  await expect(screen(shen).getByPlaceholder('说几句吧')).toBeVisible()
  await screen(shen).getByRole('button', { name: '更多', exact: true }).click()
  await screen(shen).getByText('照片').click()
  const chooser = shen.waitForEvent('filechooser')
  await shen.getByText('图片', { exact: true }).click()
  const upload = shen.waitForRequest('**/oss/minio/upload')
  await (await chooser).setFiles('sandbox/im/samples/media/cold.jpg')
  await upload
  await expect(screen(shen).getByAltText('图片')).toHaveCount(3)

  isAway = false
  await shen.reload()
  await expect(received).toHaveCount(3)
})

test('conversations that never came are not shown as none', async ({ page, context }) => {
  let isAway = true
  await context.routeWebSocket(/\/im$/, socket => void (isAway ? socket.close() : socket.connectToServer()))
  await page.clock.install()
  const signedIn = signIn(page, SHEN)
  await expect(async () => {
    await page.clock.fastForward(2000)
    await expect(button(page, '重试')).toBeVisible({ timeout: 100 })
  }).toPass({ intervals: [100] })
  await signedIn
  await expect(screen(page).getByText('暂无数据')).toHaveCount(0)

  isAway = false
  await page.clock.fastForward(15_000)
  await expect(screen(page).getByText('林晓燕', { exact: true })).toBeVisible()
  await expect(button(page, '重试')).toHaveCount(0)
})

test('without a network the phone tells at once what it knows, and what it can’t do', async ({ page }) => {
  await signIn(page, SHEN)
  // Its code has been fetched.
  await openChat(page, '林晓燕')
  await openChatDetails(page)
  await page.goBack()
  await page.goBack()
  await openTab(page, '情报')
  await screen(page).getByText('巴西牛前报价连涨三周', { exact: false }).first().click()
  await expect(screen(page).getByText('本文来自')).toBeVisible()
  await page.context().setOffline(true)
  await button(page, '分享').first().click()
  await expectRoute(page, '/pages/common/selectUser')
  await page.goBack()
  await expectRoute(page, '/pages/cia/subPackage/articleDetail/index')
  await page.goBack()
  await openTab(page, '社交')
  await openChat(page, '林晓燕')
  await openChatDetails(page)
  await expect(screen(page).getByText('林晓燕', { exact: true })).toBeVisible()

  await page.goBack()
  await page.goBack()
  await openChat(page, '孙立强')
  await expect(screen(page).getByText('没有网络，图片稍后显示')).toBeVisible()
  // A line that has just come back may still drop what is asked first.
  await page.route(/\/oss\/files\/[\w-]+\.jpg/, route => route.abort(), { times: 1 })
  await page.context().setOffline(false)
  await expect(screen(page).locator('img[alt="图片"]:not([data-lost], [data-unmeasured])')).toBeVisible()
})

test('who logs out while the login page can’t be loaded leaves no chat open', async ({ page }) => {
  await signIn(page, SHEN)
  const restore = await dropCall(page, codeOf('login'))
  await page.reload()
  await expect(screen(page).getByText('林晓燕', { exact: true })).toBeVisible()
  await openPage(page, '/pages/my/userSetting')
  await button(page, '退出登录').click()
  await answer(page)
  await expect(page.getByText('网络连接不可用')).toBeVisible()
  await answer(page, '取消')
  await expect(page.locator('.page')).toHaveCount(0)
  // The second try has failed, too.
  await expect(page.getByText('网络连接不可用')).toBeVisible()
  restore()
  await answer(page, '重试')
  await expectRoute(page, '/pages/login/login')
})
