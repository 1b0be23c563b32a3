import type { Locator, Page } from '@playwright/test'
import { holdingsOf } from '../sandbox/erp/stock.ts'
import { SMS_CODE } from '../sandbox/people.ts'
import {
  booksIn,
  button,
  expect,
  expectRoute,
  field,
  input,
  openPage,
  openTab,
  pickFiles,
  row,
  rows,
  screen,
  searchBox,
  sheet,
  SHEN,
  signIn,
  signInByHand,
  test,
} from './fixtures.ts'
import { chatField, messageRow } from './helpers/chat.ts'
import { pickPicture } from './helpers/myTab.ts'
import { expectNoBarriers } from './helpers/barriers.ts'

test('a phone with iOS 15.0 signs in, chats and reads the figures', async ({ page }) => {
  await page.addInitScript(() => {
    const missing: [object, string[]][] = [
      [Array.prototype, ['at', 'findLast', 'findLastIndex', 'toSorted', 'toReversed', 'toSpliced', 'with']],
      [Object, ['hasOwn', 'groupBy']],
      [Promise, ['withResolvers']],
      [AbortSignal, ['timeout', 'any']],
      [Crypto.prototype, ['randomUUID']],
      [URL, ['canParse', 'parse']],
      [Navigator.prototype, ['locks', 'userActivation', 'wakeLock']],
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

test('texts are as large as the user reads them, as far as the screens carry it', async ({ page }) => {
  const device = await page.context().newCDPSession(page)
  const readAt = async (standard: number) => {
    await device.send('Page.setFontSizes', { fontSizes: { standard } })
    await page.goto('/')
    await expect(page.getByText('已阅读并同意')).toBeVisible()
    return page.evaluate(() => parseFloat(getComputedStyle(document.body).fontSize))
  }
  const usual = await readAt(16)
  expect((await readAt(20)) / usual).toBeCloseTo(1.25)
  expect((await readAt(32)) / usual).toBeCloseTo(1.3)
})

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

  /** Presses the tab key until a place has the focus, and there another key. */
  async function press(page: Page, place: Locator, key = 'Enter') {
    await expect(place).toBeVisible()
    for (let tabs = 0; tabs < 60; tabs++) {
      if (await place.evaluate(element => element === document.activeElement)) return page.keyboard.press(key)
      await page.keyboard.press('Tab')
    }
    throw new Error(`no way by keys to ${place}`)
  }

  async function type(page: Page, place: Locator, text: string) {
    await press(page, place, 'Control+a')
    await page.keyboard.type(text)
  }

  test('the keyboard alone signs in, sends a message and posts a sale', async ({ page, sandbox }) => {
    const books = booksIn(sandbox)
    const lot = holdingsOf(books).find(({ purchaseId, weight }) => purchaseId && weight > 200)!
    const goods = books.goods.find(({ id }) => id === lot.goodsId)!
    const storage = books.storages.find(({ id }) => id === lot.storageId)!

    await test.step('a dialog takes the focus, keeps it, and gives it back', async () => {
      await page.goto('/')
      await press(page, page.getByRole('checkbox', { name: '已阅读并同意' }), 'Space')
      const opener = page.getByRole('button', { name: '手机号登录' })
      await press(page, opener)
      const dialog = page.getByRole('dialog', { name: '欢迎登录' })
      await expect(dialog).toBeVisible()
      await expectNoBarriers(page)
      await page.keyboard.press('Shift+Tab')
      await expect(dialog.locator(':focus')).toHaveCount(1)
      await page.keyboard.press('Escape')
      await expect(dialog).toBeHidden()
      await expect(opener).toBeFocused()

      await page.keyboard.press('Enter')
      await type(page, dialog.getByPlaceholder('输入手机号'), SHEN)
      await press(page, dialog.getByRole('button', { name: '获取验证码' }))
      await expect(page.getByText('s后获取')).toBeVisible()
      await page.keyboard.type(SMS_CODE)
      await press(page, dialog.getByRole('button', { name: '登录', exact: true }))
      await expectRoute(page, '/pages/index/index')
    })

    await test.step('a chat is pinned', async () => {
      const chat = screen(page).locator('.van-swipe-cell', { hasText: '马建军' })
      await press(page, chat.getByRole('button', { name: '操作' }))
      await press(page, page.getByRole('dialog').getByRole('button', { name: '置顶' }))
      await expect(page.getByText('已置顶')).toBeVisible()
      await expect(screen(page).locator('.conversation').nth(1)).toContainText('马建军')
      await expect(chat.getByRole('button', { name: '操作' })).toBeFocused()
    })

    await test.step('a message', async () => {
      await press(
        page,
        screen(page)
          .getByRole('link', { name: /林晓燕/ })
          .first(),
      )
      await expect(chatField(page)).toBeFocused()
      await page.keyboard.type('明早八点装车')
      await press(page, button(page, '发送'))
      // Only what has arrived can be taken back.
      const sending = page.getByLabel('发送中')
      await expect(messageRow(page, '明早八点装车').filter({ hasNot: sending })).toBeVisible()
      await page.keyboard.press('Shift+Tab')
      await page.keyboard.press('Shift+Tab')
      await expect(messageRow(page, '明早八点装车').getByRole('button', { name: '操作' })).toBeFocused()
      await page.keyboard.press('Enter')
      await expect(screen(page).getByRole('menuitem', { name: '撤回' })).toBeVisible()
      await page.keyboard.press('Escape')
      await press(page, button(page, '返回'))
      await expectRoute(page, '/pages/index/index')
    })

    await test.step('a sale', async () => {
      await press(page, screen(page).locator('.tab-bar').getByRole('button', { name: '经营' }))
      await press(page, button(page, '销售'))
      await press(page, button(page, '新增现货销售单'))
      await press(page, screen(page).getByRole('checkbox', { name: '新增客户' }), 'Space')
      await type(page, input(page, '客户名称'), '江湾路烤肉店')
      await press(page, field(page, '出库店仓').getByRole('button'))
      await press(page, screen(page).getByRole('radio', { name: storage.storageName }), 'Space')
      await press(page, button(page, '确认'))
      await press(page, button(page, /添加商品/))
      await type(page, searchBox(page), goods.goodsNo)
      await expect(rows(page)).toHaveCount(1)
      await press(page, screen(page).getByRole('radio', { name: goods.goodsName, exact: true }), 'Space')
      await press(page, button(page, '确认'))
      await type(page, rows(page).first().getByLabel('调用库存(kg)'), '100')
      await press(page, button(page, '确认'))
      await type(page, screen(page).getByLabel('销售单价'), '60')
      await press(page, button(page, '过账'))
      await press(page, sheet(page).getByRole('button', { name: '确定' }))
      await expectRoute(page, '/pages/information/sale/invoice/index')
      await expect(row(page, '江湾路烤肉店')).toContainText('已过账')
    })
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
