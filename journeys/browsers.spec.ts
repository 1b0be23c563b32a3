import type { Locator } from '@playwright/test'
import { SMS_CODE } from '../sandbox/people.ts'
import {
  button,
  expect,
  expectRoute,
  openPage,
  openTab,
  pickFiles,
  screen,
  SHEN,
  signIn,
  signInByHand,
  test,
} from './fixtures.ts'
import { pickPicture } from './helpers/myTab.ts'

test('a phone with iOS 15.0 signs in, chats and reads the figures', async ({ page }) => {
  await page.addInitScript(() => {
    const missing: [object, string[]][] = [
      [Array.prototype, ['at', 'findLast', 'findLastIndex', 'toSorted', 'toReversed', 'toSpliced', 'with']],
      [Object, ['hasOwn', 'groupBy']],
      [Promise, ['withResolvers']],
      [AbortSignal, ['timeout', 'any']],
      [Crypto.prototype, ['randomUUID']],
      [HTMLElement.prototype, ['inert']],
      [ResizeObserverEntry.prototype, ['borderBoxSize']],
      [window, ['structuredClone', 'reportError', 'requestIdleCallback', 'BroadcastChannel']],
    ]
    for (const [owner, names] of missing) for (const name of names) Reflect.deleteProperty(owner, name)
    // A loop of resize observers is reported to the page only, and other browsers log it.
    addEventListener('error', ({ error, message }) => {
      if (!error) setTimeout(() => Promise.reject(new Error(message)))
    })
  })
  await signInByHand(page, SHEN)
  await screen(page).getByText('华东牛肉行情交流', { exact: true }).click()
  await screen(page).getByPlaceholder('说几句吧').fill('牛腱还有吗')
  await screen(page).getByRole('button', { name: '发送' }).click()
  await expect(screen(page).locator('[data-key]', { hasText: '牛腱还有吗' })).toBeVisible()
  await page.goBack()
  await openTab(page, '经营')
  await expect(screen(page).getByRole('region', { name: '销售', exact: true })).toContainText('日环比')
})

test(
  'a file chooser that is left without a choice holds nothing up',
  { tag: '@old-phones' },
  async ({ page }) => {
    /** Before iOS 16.4 and Chromium 113 the page hears nothing of it. */
    const cancel = (opener: Locator) => Promise.all([page.waitForEvent('filechooser'), opener.click()])
    const contract = '/pages/information/stock/fetures/form'
    await signIn(page, SHEN)
    await openPage(page, contract)
    await button(page, '订购单').click()
    await cancel(button(page, '上传'))
    await pickPicture(button(page, '上传'))
    await expect(screen(page).getByText('已上传1个附件')).toBeVisible()
    await cancel(button(page, '上传'))
    await page.goBack()
    await expect(button(page, '订购单（1）')).toBeVisible()

    await openPage(page, '/pages/information/sale/invoice/form')
    await cancel(button(page, '添加图片'))
    await pickPicture(button(page, '添加图片'))
    await expect(button(page, '删除图片')).toHaveCount(1)

    // Some phones answer with a choice of no files.
    await openPage(page, '/pages/information/archives/member/customer/form')
    await pickFiles(button(page, '更换头像'), [])
    await pickPicture(button(page, '更换头像'))
    await expect(screen(page).getByAltText('头像')).toHaveAttribute('src', /\/oss\/files\//)
  },
)

test.describe('an older web view', () => {
  test.use({
    userAgent: 'Mozilla/5.0 (Linux; Android 9) AppleWebKit/537.36 Chrome/99.0.0.0 Mobile Safari/537.36',
  })

  test('reads a sentence', async ({ page }) => {
    await page.goto('/')
    await expect(page.getByText('系统或浏览器版本过低')).toBeVisible()
  })
})

test.describe('on a desk', () => {
  test.use({ hasTouch: false, isMobile: false, viewport: { width: 1280, height: 800 } })

  test('the keyboard alone signs in', async ({ page }) => {
    await page.goto('/')
    await page.getByRole('checkbox', { name: '已阅读并同意' }).press('Space')
    await page.keyboard.press('Tab')
    await expect(page.getByRole('link', { name: '服务条款' })).toBeFocused()
    await page.getByRole('button', { name: '手机号登录' }).press('Enter')
    await page.getByRole('dialog', { name: '欢迎登录' }).getByPlaceholder('输入手机号').fill(SHEN)
    await page.getByRole('button', { name: '获取验证码' }).press('Enter')
    await expect(page.getByText('s后获取')).toBeVisible()
    await page.keyboard.type(SMS_CODE)
    await page.getByRole('button', { name: '登录', exact: true }).press('Enter')
    await expectRoute(page, '/pages/index/index')
  })

  test('the mouse swipes a row without opening it', async ({ page }) => {
    await signIn(page, SHEN)
    const row = screen(page).locator('.van-swipe-cell').filter({ hasText: '马建军' }).first()
    await row.hover({ position: { x: 300, y: 30 } })
    const { x, y } = (await row.boundingBox())!
    await page.mouse.down()
    await page.mouse.move(x + 40, y + 30, { steps: 5 })
    await page.mouse.up()
    await row.getByRole('button', { name: '置顶', exact: true }).click()
    await expect(page.getByText('已置顶')).toBeVisible()
    await expectRoute(page, '/pages/index/index')
  })
})
