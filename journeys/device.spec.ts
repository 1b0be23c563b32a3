import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { button, databasesOf, expect, pickFiles, playsVideos, screen, test } from './fixtures.ts'

const answer = (page: Page) => screen(page).locator('output')
const pictures = (page: Page) => screen(page).locator('img')

/** A picture of one colour on the left half and another on the right. */
async function draw(page: Page, name: string, colours: [string, string], [width, height] = [80, 40]) {
  const url = await page.evaluate(
    ({ colours: [left, right], width, height }) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      const context = canvas.getContext('2d')!
      context.fillStyle = left
      context.fillRect(0, 0, width / 2, height)
      context.fillStyle = right
      context.fillRect(width / 2, 0, width / 2, height)
      return canvas.toDataURL('image/png')
    },
    { colours, width: width!, height: height! },
  )
  return { name, mimeType: 'image/png', buffer: Buffer.from(url.split(',')[1]!, 'base64') }
}

type Upload = Awaited<ReturnType<typeof draw>>

async function choose(page: Page, name: string, files: Upload[]) {
  await pickFiles(button(page, name), files)
}

/** What stands at a place of each picture, from 0 to 1 across, and how large the pictures are. */
const look = (page: Page, across = 0.25) =>
  pictures(page).evaluateAll(
    (images, across) =>
      Promise.all(
        (images as HTMLImageElement[]).map(async image => {
          await image.decode()
          const { naturalWidth: width, naturalHeight: height } = image
          const canvas = Object.assign(document.createElement('canvas'), { width, height })
          const context = canvas.getContext('2d')!
          context.drawImage(image, 0, 0)
          const [red, green, blue] = context.getImageData(width * across, height / 2, 1, 1).data
          const colour = ['red', 'green', 'blue'][
            [red!, green!, blue!].indexOf(Math.max(red!, green!, blue!))
          ]
          return `${colour} ${width}x${height}`
        }),
      ),
    across,
  )

test.beforeEach(async ({ page }) => {
  await page.goto('/#/pages/dev/start')
  await button(page, '/pages/dev/device').click()
})

test('pictures keep their order, and go to the file service; the phone keeps no copy', async ({ page }) => {
  const chosen = [
    await draw(page, '三.png', ['red', 'red'], [800, 800]),
    await draw(page, '一.png', ['blue', 'blue']),
    await draw(page, '二.png', ['lime', 'lime'], [20, 20]),
  ]
  const expected = ['red 800x800', 'blue 80x40', 'green 20x20']
  await choose(page, '选择图片', chosen)
  await expect(answer(page)).toHaveText('三.png 一.png 二.png')
  expect(await look(page)).toEqual(expected)

  await button(page, '上传图片').click()
  await expect(answer(page)).toHaveText('kept kept kept')
  await expect(pictures(page).first()).toHaveAttribute('src', /^http.*\/oss\/files\//)
  expect(await look(page)).toEqual(expected)

  const download = page.waitForEvent('download')
  await button(page, '保存图片').click()
  expect((await download).suggestedFilename()).toMatch(/\.png$/)

  expect(await databasesOf(page)).not.toContain('files')
})

test('files of another format are refused', async ({ page }) => {
  const { buffer } = await draw(page, '', ['red', 'red'])
  await choose(page, '选择图片', [{ name: 'a.webp', mimeType: 'image/webp', buffer }])
  await expect(page.getByText('暂不支持上传此格式的图片！')).toBeVisible()
  await expect(pictures(page)).toHaveCount(0)
  await choose(page, '选择视频', [{ name: 'a.avi', mimeType: 'video/x-msvideo', buffer }])
  await expect(page.getByText('暂不支持上传此格式的视频！')).toBeVisible()
})

test('a portrait is cut where the finger moves it', async ({ page }) => {
  const wide = await draw(page, '头像.png', ['red', 'blue'], [1200, 600])
  const crop = page.getByRole('dialog', { name: '裁剪图片' })

  await choose(page, '选择头像', [wide])
  await crop.getByRole('button', { name: '完成' }).click()
  await expect(answer(page)).toHaveText('头像.jpg')
  expect([await look(page, 0.25), await look(page, 0.75)]).toEqual([['red 600x600'], ['blue 600x600']])

  await choose(page, '选择头像', [wide])
  const { x, y, width, height } = (await crop.locator('img').locator('..').boundingBox())!
  await page.mouse.move(x + width * 0.9, y + height / 2)
  await page.mouse.down()
  await page.mouse.move(x - width, y + height / 2, { steps: 4 })
  await page.mouse.up()
  await crop.getByRole('button', { name: '完成' }).click()
  await expect(crop).toBeHidden()
  await expect.poll(() => look(page)).toEqual(['blue 600x600'])

  await choose(page, '选择头像', [wide])
  await expect(crop).toBeVisible()
  await page.goBack()
  await expect(crop).toBeHidden()
  await expect(answer(page)).toHaveText('refused: chooseImage:fail cancel')
})

test('a large video becomes smaller, and has a cover', async ({ page }) => {
  test.skip(!(await playsVideos(page)), 'This browser plays no H.264.')
  // Unused space is part of the format: it makes the file large at once.
  const space = Buffer.alloc(6_000_000)
  space.writeUInt32BE(space.length)
  space.write('free', 4)
  const video = {
    name: 'a.mp4',
    mimeType: 'video/mp4',
    buffer: Buffer.concat([await readFile('journeys/media/clip.mp4'), space]),
  }

  await choose(page, '选择视频', [video])
  await expect(answer(page)).toHaveText(/^\{"duration":1,"size":\d{3,6}\}$/)
  await expect
    .poll(() =>
      screen(page)
        .locator('video')
        .evaluate(element => (element as HTMLVideoElement).videoWidth),
    )
    .toBe(320)
  expect(await look(page)).toEqual(['blue 640x360'])
})

test('a sound is recorded and played', async ({ page }) => {
  await button(page, '录音').click()
  // The microphone of a test browser beeps.
  await expect(screen(page).getByText('有声音')).toBeVisible()
  await button(page, '停止录音').click()
  await expect(answer(page)).toHaveText('sound play ended')

  await button(page, '录音').click()
  await button(page, '取消录音').click()
  await expect(answer(page)).toHaveText('nothing recorded')
})

test('what a browser lacks is answered, or refused as a user would', async ({ page }) => {
  await button(page, '微信登录').click()
  await expect(answer(page)).toContainText('"openId"')
  await page.evaluate(() => {
    window.__phone = { wechat: null, contacts: null, location: undefined }
  })
  await button(page, '微信登录').click()
  await expect(answer(page)).toHaveText('refused: login:fail')
  await button(page, /^通讯录/).click()
  await expect(answer(page)).toHaveText('refused: getContacts:fail auth deny')

  await button(page, '复制').click()
  await expect(answer(page)).toHaveText('copied')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('柯素终端')
})
