import sharp from 'sharp'
import { buildRoute } from '../src/shell/routes.ts'
import { delayCall, expect, openPage, row, screen, SHEN, signIn, test } from './fixtures.ts'

test('a portrait of some kilobytes that would fill the memory is never drawn, and all others are', async ({
  page,
  sandbox,
}) => {
  const create = { width: 5000, height: 5000, channels: 3, background: 'red' } as const
  const bytes = await sharp({ create, limitInputPixels: false }).png({ palette: true }).toBuffer()
  const path = sandbox.state.files.keep({ type: 'image/png', bytes: new Uint8Array(bytes) }, 'png')
  sandbox.state.im.accounts.get('20002')!.profile.userAvatar = path
  await signIn(page, SHEN)
  const huge = screen(page).locator(`img[src$="${path}"]`)
  await expect(huge).toHaveJSProperty('naturalWidth', 5000)
  await expect(huge).toHaveCSS('content', /svg/)
  await expect(page.locator('img[data-unmeasured]')).toHaveCount(1)
})

test('a picture that is still on its way can be tapped', async ({ page }) => {
  await signIn(page, SHEN)
  const release = await delayCall(page, '/oss/files/social/:name')
  await openPage(page, buildRoute('/pages/index/Trading/Offer/list', { category: 1, categoryDesc: '牛肉' }))
  await row(page, '肥牛').getByRole('button', { name: '图片' }).first().click()
  await expect(screen(page).locator('.van-image-preview')).toBeVisible()
  release()
  await expect(page.locator('.van-image-preview img').first()).toBeVisible()
})
