import type { Page } from '@playwright/test'
import { expect, expectRoute, LIN, screen, signIn, test } from './fixtures.ts'
import { expectNoBarriers } from './helpers/barriers.ts'

/** One section of the page that shows all components, with a page below it to go back to. */
async function openSection(page: Page, name: string) {
  await page.goto('/#/pages/dev/start')
  await page.getByRole('button', { name: '/pages/dev/components' }).click()
  const section = screen(page).locator(`[data-section="${name}"]`)
  await section.scrollIntoViewIfNeeded()
  return {
    section,
    tap: (button: string) => section.getByRole('button', { name: button, exact: true }).click(),
    /** The text that the section shows as the outcome. */
    outcome: section.locator('output'),
    dialog: section.getByRole('dialog').filter({ visible: true }),
  }
}

test('dialogs answer once, and the back key closes them before their page', async ({ page }) => {
  const { tap, outcome, dialog } = await openSection(page, 'Dialogs')
  const mask = screen(page).locator('.van-overlay').filter({ visible: true })

  await test.step('a question waits for its answer', async () => {
    await tap('询问')
    await expect(dialog).toContainText('商品已存在')
    await mask.click({ position: { x: 10, y: 10 } })
    await dialog.getByRole('button', { name: '确定' }).click()
    await expect(outcome).toHaveText('已确定')
    await tap('询问')
    await page.goBack()
    await expect(outcome).toHaveText('已取消')
    await expect(dialog).toHaveCount(0)
  })

  await test.step('a refusal lists the records in the way', async () => {
    await tap('关联单据')
    await expect(dialog).toContainText('现货销售单XSD20240418-0007详情')
    await expect(dialog).toContainText('收款单SKD20240419-0002')
    await expect(dialog.getByRole('button', { name: '取消' })).toHaveCount(0)
    await expectNoBarriers(page)
    await dialog.getByRole('button', { name: '我知道了' }).click()
    await expect(outcome).toHaveText('已确定')
  })

  await test.step('an option closes the sheet', async () => {
    await tap('推荐')
    await expectNoBarriers(page)
    await dialog.getByRole('button', { name: '招聘' }).click()
    await expect(dialog).toHaveCount(0)
    await tap('招聘')
    await mask.click({ position: { x: 10, y: 10 } })
    await expect(dialog).toHaveCount(0)
  })

  await test.step('a dialog still stands when the user comes back from its link', async () => {
    await tap('带单据的询问')
    await dialog.getByRole('button', { name: '详情' }).click()
    await expectRoute(page, '/pages/dev/start')
    await page.goBack()
    await dialog.getByRole('button', { name: '取消' }).click()
    await expect(outcome).toHaveText('已取消')
  })
})

test('the back key closes a dialog of the lowest page, too', async ({ page }) => {
  await page.goto('/#/pages/dev/components?section=Media')
  await page.getByText('添加图片或视频').click()
  await page.goBack()
  await expect(page.getByText('选择视频')).toHaveCount(0)
  await page.getByAltText('图片').nth(1).click()
  await expect(page.getByText('2 / 4')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('2 / 4')).toBeHidden()
  await expect(page.getByText('添加图片或视频')).toBeVisible()
})

test('menus and panels open beside their anchor and give way to the back key', async ({ page }) => {
  const menus = await openSection(page, 'Menus')
  const list = menus.section.getByRole('menu')
  await menus.section.getByText('牛肉').click()
  await expectNoBarriers(page)
  await list.getByText('羊肉').click()
  await expect(list).toHaveCount(0)
  await menus.section.getByText('羊肉').click()
  await expect(list.locator('.icon-gougou')).toHaveCount(1)
  await page.goBack()
  await expect(list).toHaveCount(0)

  const dialogs = screen(page).locator('[data-section="Dialogs"]')
  await dialogs.getByText('筛选').click()
  await expect(dialogs.getByRole('heading', { name: '筛选' })).toBeVisible()
  await expectNoBarriers(page)
  await page.goBack()
  await expect(dialogs.getByRole('heading', { name: '筛选' })).toHaveCount(0)
  await expectRoute(page, '/pages/dev/components')
})

test('a search reports what was typed, and its word is marked', async ({ page }) => {
  const { section } = await openSection(page, 'Texts')
  const field = section.getByPlaceholder('搜索商品名称')
  const marked = section.locator('.highlight').first().locator('span')
  await expect(marked).toHaveText(['牛腱', '牛腱'])
  await field.fill(' 25 ')
  await expect(marked).toHaveText(['25'])
  await expect(field).toHaveValue(' 25 ')
  await section.getByLabel('清空').click()
  await expect(marked).toHaveCount(0)
  await expect(field).toHaveValue('')
})

test('people are chosen from a list', async ({ page }) => {
  const { tap, outcome } = await openSection(page, 'People')
  const top = screen(page)
  const row = (name: string) => top.getByText(name, { exact: true }).last()

  await test.step('several, also across a search', async () => {
    await tap('添加成员')
    await top.getByRole('button', { name: 'A', exact: true }).press('ArrowDown')
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Enter')
    await expect(top.getByRole('checkbox', { name: '林晓燕' })).toBeFocused()
    await row('Zoe').click()
    await row('安然').click()
    await row('顾雅琴').click({ force: true })
    await top.getByPlaceholder('搜索好友').fill('林')
    await expect(row('安然')).toHaveCount(0)
    await row('林海').click()
    await top.getByLabel('清空').click()
    await row('Zoe').click()
    await expect(top.getByText('已选择')).toHaveText('已选择：2人')
    await top.getByRole('button', { name: '完成' }).click()
    await expect(outcome).toHaveText('安然、林海')
  })

  await test.step('one, after a confirmation', async () => {
    await tap('选择新群主')
    await row('陈志远').click()
    await top.getByRole('dialog').getByRole('button', { name: '取消' }).click()
    await row('周文博').click()
    await top.getByRole('dialog').getByRole('button', { name: '确定' }).click()
    await expect(outcome).toHaveText('周文博')
  })

  await test.step('nobody', async () => {
    await tap('添加成员')
    await row('Zoe').click()
    await page.goBack()
    await expect(outcome).toHaveText('周文博')
  })
})

test('pictures of a post: nothing is lost when an upload fails', async ({ page }) => {
  const { section, tap, outcome } = await openSection(page, 'Media')
  const pixel =
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  const picture = (name: string) => ({ name, mimeType: 'image/png', buffer: Buffer.from(pixel, 'base64') })
  const tiles = section.getByLabel('删除图片')

  const chooser = page.waitForEvent('filechooser')
  await section.getByText('添加图片或视频').click()
  await page.getByRole('button', { name: '选择图片' }).click()
  await (await chooser).setFiles([picture('a.png'), picture('b.png'), picture('c.png')])
  await expect(tiles).toHaveCount(3)
  await tiles.first().click()
  await expect(tiles).toHaveCount(2)

  let isDown = true
  await page.route('**/oss/**', route => (isDown ? route.abort() : route.continue()))
  await tap('上传')
  await expect(page.getByText('图片转换失败')).toBeVisible()
  await expect(outcome).toHaveText('')
  await expect(tiles).toHaveCount(2)
  isDown = false
  await tap('上传')
  await expect(outcome).toHaveText('已上传2个文件')
})

test('a newer version is offered, and can wait', async ({ page, baseURL }) => {
  const version = {
    hasNew: true,
    versionNum: '1.2.0',
    content: '聊天可以引用消息',
    url: `${baseURL}/oss/app.apk`,
  }
  await page.route('**/rest/queryNewVersion', route =>
    route.fulfill({ json: { code: 200, result: version } }),
  )
  await signIn(page, LIN)
  const popup = screen(page).getByRole('dialog')
  await expect(popup).toContainText('V1.2.0聊天可以引用消息')
  await popup.getByRole('button', { name: '立即更新' }).click()
  await expect(page.getByText('更新失败，请重试')).toBeVisible()
  await expect(popup.getByRole('button', { name: '立即更新' })).toBeEnabled()
  await popup.getByRole('button', { name: '以后再说' }).click()
  await expectRoute(page, '/pages/index/index')
})
