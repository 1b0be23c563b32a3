import sharp from 'sharp'
import { expect, screen, SHEN, signIn, test } from './fixtures.ts'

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
  await expect(huge).toBeHidden()
  await expect(page.locator('img[data-unmeasured]')).toHaveCount(1)
})
