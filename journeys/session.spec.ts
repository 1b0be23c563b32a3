import type { Page } from '@playwright/test'
import { loadProfile, loginAfter, renewTokens } from '../src/api/uac/user.ts'
import {
  button,
  delayCall,
  dropCall,
  expect,
  expectRoute,
  LIN,
  openPage,
  refuseCall,
  screen,
  SHEN,
  signIn,
  signInByHand,
  test,
  watchCall,
} from './fixtures.ts'

const LOGIN = '/pages/login/login'
const conversation = (page: Page, name: string) => screen(page).locator('.conversation', { hasText: name })

test('without an answer at the start the conversations stand, and the load finishes later', async ({
  page,
}) => {
  await signIn(page, SHEN)
  await expect(conversation(page, '林晓燕').first()).toBeVisible()

  await test.step('the gateway can’t be reached, then the network is back', async () => {
    const recover = await dropCall(page, loginAfter)
    await page.reload()
    await expect(conversation(page, '林晓燕').first()).toBeVisible()
    await openPage(page, '/pages/information/sale/index')
    const entry = screen(page).getByText('现货销售单', { exact: true })
    await expect(screen(page).locator('.van-loading')).toBeVisible()
    await expect(entry).toBeHidden()
    recover()
    await page.evaluate(() => dispatchEvent(new Event('online')))
    await expect(entry).toBeVisible()
    await expect(button(page, '新增现货销售单')).toBeVisible()
  })

  await test.step('the gateway is silent, then it refuses', async () => {
    await refuseCall(page, loginAfter)
    const release = await delayCall(page, loginAfter)
    await page.reload()
    await expect(conversation(page, '林晓燕').first()).toBeVisible()
    release()
    await expectRoute(page, LOGIN)
  })
})

test('a refused refresh ends the session, and nothing of the user stays on the phone', async ({
  page,
  sandbox,
}) => {
  await signIn(page, SHEN)
  const refreshes = watchCall(page, renewTokens)
  sandbox.state.uac.sessions.length = 0
  await page.reload()
  await expectRoute(page, LOGIN)
  await expect.poll(() => page.evaluate(() => localStorage.getItem('KESU_mobileNo'))).toBeNull()
  expect(refreshes).toHaveLength(1)
  await expect.poll(() => page.evaluate(() => indexedDB.databases())).toEqual([])
})

test('the session ends when another tab signs in as somebody else, and that one goes on', async ({
  page,
  context,
}) => {
  await signIn(page, SHEN)
  const second = await context.newPage()
  await signIn(second, LIN)
  await expectRoute(page, LOGIN)
  const profiles = watchCall(second, loadProfile)
  await second.reload()
  await expect(conversation(second, '沈国梁').first()).toBeVisible()
  await expect.poll(() => profiles[0]?.url()).toContain('20002')
})

for (const [state, sentence] of [
  ['denied', '浏览器禁止了本机存储'],
  ['full', '本机存储空间已满'],
] as const)
  test(`with a storage that is ${state} the user reads that, and can work`, async ({ page }) => {
    await page.addInitScript(state => {
      const refuse = (name: string) => () => {
        throw new DOMException('refused', name)
      }
      if (state === 'full') return void (Storage.prototype.setItem = refuse('QuotaExceededError'))
      Object.defineProperty(window, 'localStorage', { get: refuse('SecurityError') })
      IDBFactory.prototype.open = refuse('SecurityError')
    }, state)
    const warning = page.getByRole('dialog', { name: sentence })
    let warnings = 0
    await page.addLocatorHandler(warning, async () => {
      warnings++
      await warning.getByRole('button', { name: '确定' }).click()
    })
    await signInByHand(page, SHEN)
    await conversation(page, '林晓燕').first().click()
    await expect(screen(page).getByPlaceholder('说几句吧')).toBeVisible()
    expect(warnings).toBe(1)
  })
