import type { Page } from '@playwright/test'
import { button, expect, LIN, openPage, screen, SHEN, signIn, test, ZHOU } from './fixtures.ts'
import { pickPicture } from './helpers/myTab.ts'

const hangUp = (page: Page) => button(page, '挂断').click()

/** Signs in and opens a chat, with its calls at hand. */
async function openChat(page: Page, mobile: string, name: string) {
  await signIn(page, mobile)
  await screen(page).getByText(name, { exact: true }).click()
  await expect(screen(page).getByPlaceholder('说几句吧')).toBeVisible()
  await button(page, '更多').click()
}

const call = (page: Page, kind: '语音通话' | '视频通话') => screen(page).getByText(kind).click()

/** Lets the journey listen to what the phone plays. */
const keepPlayers = (page: Page) =>
  page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      if (this.srcObject) Object.assign(window, { voice: this })
      return play.call(this)
    }
  })

/** How loud it is within a second. The test microphone beeps once in that time. */
const measureVoice = (page: Page) =>
  page.evaluate(async () => {
    const { voice } = window as unknown as { voice?: HTMLAudioElement }
    if (!voice || voice.paused || voice.muted) return 0
    const context = new AudioContext()
    const meter = context.createAnalyser()
    context.createMediaStreamSource(voice.srcObject as MediaStream).connect(meter)
    const wave = new Float32Array(meter.fftSize)
    let loudest = 0
    for (let count = 0; count < 60; count++) {
      await new Promise(resolve => setTimeout(resolve, 20))
      meter.getFloatTimeDomainData(wave)
      loudest = Math.max(loudest, ...wave)
    }
    await context.close()
    return loudest * voice.volume
  })

const expectNoCall = (page: Page) =>
  expect(screen(page)).not.toHaveAttribute('data-route', '/pages/common/conversation/conversation')

/** The other's picture is there, and it moves. */
async function expectMovingPicture(page: Page) {
  const picture = screen(page).locator('.remote-view video')
  await expect(picture).toHaveCSS('opacity', '1')
  const readTime = () => picture.evaluate((video: HTMLVideoElement) => video.videoWidth && video.currentTime)
  const before = await readTime()
  await expect.poll(readTime).toBeGreaterThan(before)
}

test('two people see and hear each other; the chat tells how long', async ({ page: shen, openPhone }) => {
  const lin = await openPhone()
  await keepPlayers(shen)
  await Promise.all([openChat(shen, SHEN, '林晓燕'), signIn(lin, LIN)])
  // The picture that she is cutting does not cover the call.
  await openPage(lin, '/pages/my/personalInfo')
  await pickPicture(screen(lin).getByText('头像', { exact: true }))
  await expect(button(lin, '完成')).toBeVisible()
  await call(shen, '视频通话')
  await expect(screen(shen)).toContainText('林晓燕等待对方接受邀请...')
  await expect(screen(lin)).toContainText('沈国梁邀请你视频通话...')
  await button(lin, '接听').click()
  await Promise.all([expectMovingPicture(shen), expectMovingPicture(lin)])
  await expect(screen(shen)).toContainText(/00:0[1-9]/)
  await expect.poll(() => measureVoice(shen)).toBeGreaterThan(0.01)
  await button(lin, '静音').click()
  await expect(button(lin, '静音')).toHaveText('静音已开')
  await expect.poll(() => measureVoice(shen)).toBeLessThan(0.001)

  await hangUp(lin)
  await expect(screen(shen)).toContainText(/已结束视频\s*视频时长：00:00:\d\d/)
  await expectNoCall(lin)
})

test('a call is refused by somebody who has just opened the app, one is withdrawn, one is left with the back key', async ({
  page: shen,
  openPhone,
}) => {
  const lin = await openPhone()
  await Promise.all([openChat(shen, SHEN, '林晓燕'), signIn(lin, LIN)])
  const restartAndRefuse = async () => {
    await lin.reload()
    await button(lin, '拒绝').click()
  }
  const endings = [restartAndRefuse, () => hangUp(shen), () => lin.goBack()]
  for (const end of endings) {
    await call(shen, '语音通话')
    await expect(button(lin, '接听')).toBeVisible()
    await end()
    await Promise.all([expectNoCall(shen), expectNoCall(lin)])
  }
})

test('a call that nobody answers ends after half a minute; meanwhile both are busy', async ({
  page: shen,
  openPhone,
}) => {
  await shen.clock.install()
  const [lin, zhou] = [await openPhone(), await openPhone()]
  await Promise.all([openChat(shen, SHEN, '林晓燕'), signIn(lin, LIN), openChat(zhou, ZHOU, '林晓燕')])
  await call(shen, '语音通话')
  await expect(button(lin, '接听')).toBeVisible()
  await call(zhou, '语音通话')
  await expect(zhou.getByText('对方忙线中')).toBeVisible()
  await expectNoCall(zhou)
  await shen.clock.runFor(31_000)
  await Promise.all([expectNoCall(shen), expectNoCall(lin)])
})

test('the caller of a group gives up: nobody can answer any more', async ({ page: shen, openPhone }) => {
  const invited = [await openPhone(), await openPhone()] as const
  await Promise.all([
    openChat(shen, SHEN, '沪东销售每日报价'),
    signIn(invited[0], LIN),
    signIn(invited[1], ZHOU),
  ])
  await call(shen, '语音通话')
  await expect(screen(shen)).toContainText('选择联系人')
  for (const name of ['林晓燕', '周文博']) await screen(shen).getByText(name, { exact: true }).click()
  await screen(shen).getByText('完成').click()
  for (const page of invited) await expect(screen(page)).toContainText('邀请你加入多人通话...')
  await hangUp(shen)
  await Promise.all([shen, ...invited].map(expectNoCall))
})
