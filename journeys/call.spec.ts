import type { Browser, Page } from '@playwright/test'
import { createGroup } from '../sandbox/im/groups.ts'
import { signUser } from '../sandbox/im/signature.ts'
import { expect, openPhone, screen, test, type Sandbox } from './fixtures'
import { signIn } from './signIn'

const [SHEN, LIN, ZHOU] = ['20001', '20002', '20003'] as const

const button = (page: Page, name: string) => screen(page).getByRole('button', { name, exact: true })
const hangUp = (page: Page) => button(page, '挂断').click()

/** A signed-in phone that can call the others. */
async function open(page: Page, { state }: Sandbox, userId: string, to: string[], group = '') {
  const query = { userId, userSig: signUser(state.im, userId), to: to.join(','), group }
  await page.goto(`/#/pages/dev/call?${new URLSearchParams(query)}`)
  await expect(screen(page)).toContainText('已登录')
  return page
}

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

const openSecond = async (browser: Browser, sandbox: Sandbox, userId: string) =>
  open(await openPhone(browser, sandbox), sandbox, userId, [SHEN])

const expectNoCall = (page: Page) => expect(screen(page)).toHaveAttribute('data-route', '/pages/dev/call')

/** The other's picture is there, and it moves. */
async function expectMovingPicture(page: Page) {
  const picture = screen(page).locator('.remote-view video')
  await expect(picture).toHaveCSS('opacity', '1')
  const readTime = () => picture.evaluate((video: HTMLVideoElement) => video.videoWidth && video.currentTime)
  const before = await readTime()
  await expect.poll(readTime).toBeGreaterThan(before)
}

test('two people see and hear each other; the chat tells how long', async ({
  page: shen,
  browser,
  sandbox,
}) => {
  const lin = await openPhone(browser, sandbox)
  await keepPlayers(shen)
  await Promise.all([signIn(shen, '13800000001'), signIn(lin, '13800000002')])
  await screen(shen).getByText('林晓燕', { exact: true }).click()
  await expect(screen(lin)).toContainText('沈国梁')
  await expect(screen(shen).getByPlaceholder('说几句吧')).toBeVisible()

  await button(shen, '更多').click()
  await screen(shen).getByText('视频通话').click()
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
  await expect(screen(lin)).toHaveAttribute('data-route', '/pages/index/index')
})

test('a call is refused, one is withdrawn, one is left with the back key', async ({
  page: shen,
  browser,
  sandbox,
}) => {
  await open(shen, sandbox, SHEN, [LIN])
  const lin = await openSecond(browser, sandbox, LIN)
  const endings = [() => button(lin, '拒绝').click(), () => hangUp(shen), () => lin.goBack()]
  for (const end of endings) {
    await button(shen, '语音通话').click()
    await expect(button(lin, '接听')).toBeVisible()
    await end()
    await Promise.all([expectNoCall(shen), expectNoCall(lin)])
  }
})

test('whoever calls somebody in a call is told so', async ({ page: shen, browser, sandbox }) => {
  await open(shen, sandbox, SHEN, [LIN])
  const zhou = await open(await openPhone(browser, sandbox), sandbox, ZHOU, [LIN])
  await button(shen, '语音通话').click()
  await expect(screen(shen)).toContainText('林晓燕等待对方接受邀请...')
  await button(zhou, '语音通话').click()
  await expect(zhou.getByText('对方忙线中')).toBeVisible()
  await expectNoCall(zhou)
  await expect(button(shen, '挂断')).toBeVisible()
})

test('a call that nobody answers ends after half a minute', async ({ page: shen, browser, sandbox }) => {
  await shen.clock.install()
  await open(shen, sandbox, SHEN, [LIN])
  const lin = await openSecond(browser, sandbox, LIN)
  await button(shen, '语音通话').click()
  await expect(button(lin, '接听')).toBeVisible()
  await shen.clock.runFor(31_000)
  await Promise.all([expectNoCall(shen), expectNoCall(lin)])
})

test('the caller of a group gives up: nobody can answer any more', async ({
  page: shen,
  browser,
  sandbox,
}) => {
  const members = [LIN, ZHOU].map(userId => ({ userId, role: 200 }))
  createGroup(sandbox.state.im, SHEN, { groupId: 'buyers', groupName: '采购群' }, members)
  await open(shen, sandbox, SHEN, [LIN, ZHOU], 'buyers')
  const invited = [await openSecond(browser, sandbox, LIN), await openSecond(browser, sandbox, ZHOU)]
  await button(shen, '语音通话').click()
  for (const page of invited) await expect(screen(page)).toContainText('邀请你加入多人通话...')
  await hangUp(shen)
  await Promise.all([shen, ...invited].map(expectNoCall))
})
