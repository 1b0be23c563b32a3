import {
  answer,
  button,
  codeOf,
  delayCall,
  dropCall,
  expect,
  expectRoute,
  LIN,
  openPage,
  openTab,
  screen,
  sheet,
  SHEN,
  signIn,
  test,
  waitForAllCode,
} from './fixtures.ts'

test(
  'a lost download is told and tried again, and what was typed stays',
  { tag: '@old-phones' },
  async ({ page }) => {
    const restoreStart = await dropCall(page, codeOf('index'))
    await page.goto('/')
    restoreStart()
    await page.getByText('重试').click()
    await expect(page.getByText('手机号登录')).toBeVisible()

    const restoreAreas = await dropCall(page, codeOf('shared', 'business', 'social'))
    const restoreMap = await dropCall(page, codeOf('map'))
    await signIn(page, SHEN)

    await button(page, '冻友圈').click()
    await expect(screen(page).getByText('加载失败')).toBeVisible()
    await openTab(page, '经营')
    await expect(page.getByText('网络连接不可用')).toBeVisible()
    await answer(page, '取消')
    await openTab(page, '经营')
    await expect(page.getByText('网络连接不可用')).toBeVisible()
    restoreAreas()
    await answer(page, '重试')
    await expect(button(page, '销售')).toBeVisible()
    await openTab(page, '社交')
    await button(page, '重试').click()

    await button(page, '发布').click()
    const text = screen(page).getByPlaceholder('这一刻的想法~')
    await text.fill('看货日见')
    await button(page, '位置').click()
    await expect(sheet(page).getByText('加载失败')).toBeVisible()
    await answer(page, '返回')
    await expect(sheet(page)).toBeHidden()
    await button(page, '位置').click()
    await expect(sheet(page).getByText('加载失败')).toBeVisible()
    restoreMap()
    await answer(page, '重试')
    await sheet(page).getByText('港城冻品交易市场').click()
    await answer(page)
    await expect(text).toHaveValue('看货日见')
  },
)

test('when its files are gone because there is a newer app, the user is offered that', async ({ page }) => {
  await page.route('/assets/business-*', route => route.fulfill({ status: 404 }))
  await signIn(page, SHEN)
  const answerStart = (body: string) =>
    page.route('/', route => route.fulfill({ body, contentType: 'text/html' }))
  await answerStart("<p>A hotel's page</p>")
  await openTab(page, '经营')
  await expect(page.getByText('网络连接不可用')).toBeVisible()
  await answerStart('<script type="module" src="/assets/new.js"></script>')
  await answer(page, '重试')
  await expect(page.getByText('应用已更新')).toBeVisible()
  await page.unrouteAll()
  await Promise.all([page.waitForEvent('load'), answer(page)])
  await openTab(page, '经营')
  await expectRoute(page, '/pages/information/index')
})

test('back gives up on a page whose download stalls, and other pages do not wait behind it', async ({
  page,
  openPhone,
}) => {
  const release = await delayCall(page, codeOf('business'))
  await signIn(page, SHEN)
  await openTab(page, '经营')
  await expect(page.getByText('加载中', { exact: true })).toBeVisible()
  await page.goBack()
  await openTab(page, '我的')
  await expectRoute(page, '/pages/my/index')

  // Nor does a call: it rings long before the download would time out.
  const lin = await openPhone(LIN)
  await screen(lin).getByText('沈国梁', { exact: true }).click()
  await button(lin, '更多').click()
  await openTab(page, '经营')
  await screen(lin).getByText('语音通话').click()
  await button(page, '拒绝').click({ timeout: 10_000 })

  release()
  await openTab(page, '经营')
  await expectRoute(page, '/pages/information/index')
})

test('the first screen is fetched beside the start', async ({ page }) => {
  const releaseStart = await delayCall(page, '/assets/index-.*js')
  const firstScreen = page.waitForRequest(/assets\/conversations-.*js/).then(releaseStart)
  await Promise.all([signIn(page, SHEN), firstScreen])
})

test('a picture that did not come stands there as soon as the line is back', async ({ page, context }) => {
  await signIn(page, SHEN)
  await waitForAllCode(page)
  await context.setOffline(true)
  await openPage(page, '/pages/my/userData/approve/onApprove')
  const picture = screen(page).locator('img')
  await expect(picture).toHaveAttribute('data-lost')
  await context.setOffline(false)
  await expect(picture).not.toHaveJSProperty('naturalWidth', 0)
  await expect(picture).not.toHaveAttribute('data-lost')
})
