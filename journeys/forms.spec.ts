/** What every form promises, on the simplest one. */
import type { Page } from '@playwright/test'
import { dismiss, findPerson } from '../sandbox/uac/companies.ts'
import * as storage from '../src/api/erp/storage.ts'
import { loginAfter } from '../src/api/uac/user.ts'
import {
  answer,
  booksIn,
  button,
  delayCall,
  expect,
  expectRoute,
  field,
  loseAnswer,
  openPage,
  openTab,
  pickFiles,
  refuseCall,
  screen,
  sheet,
  SHEN,
  test,
} from './fixtures.ts'

test.use({ user: SHEN })

const FORM = '/pages/information/archives/warehouse/form'
const name = (page: Page) => field(page, '店仓名称').getByRole('textbox')

/** The drafts that the phone keeps, as text. */
const readDrafts = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<string>(resolve => {
        const request = indexedDB.open('drafts')
        // The app has not made it yet, and finds none of this.
        request.onupgradeneeded = () => request.transaction!.abort()
        // The abort above makes the open request fail, so a phone without drafts reads as an empty
        // string, and a poll simply asks again.
        request.addEventListener('error', () => resolve(''))
        request.onsuccess = () => {
          const drafts = request.result.transaction('forms').objectStore('forms').getAll()
          // getAll returns the records in the order of their keys, so a pattern that spans two
          // drafts, like the one that ends in blob:, depends on that order too.
          drafts.onsuccess = () => resolve(drafts.result.map(({ text }) => text).join())
        }
      }),
  )

test('a save without an answer is not sent again unasked, and a reload asks first', async ({
  page,
  sandbox,
}) => {
  const saved = () => booksIn(sandbox).storages.filter(({ storageName }) => storageName === '北仑保税冷库')
  // The save is carried out and only its answer gets lost, which is why the books hold one record
  // although the phone can't know it.
  await loseAnswer(page, storage.save)
  await openPage(page, FORM)
  await name(page).fill('北仑保税冷库')
  await button(page, '确定').click()
  await expect(page.getByText('内容可能已经保存')).toBeVisible()
  await button(page, '确定').click()
  await expect(sheet(page)).toContainText('再次提交可能产生重复记录')
  await sheet(page).getByRole('button', { name: '取消' }).click()
  expect(saved()).toHaveLength(1)

  const warning = page.waitForEvent('dialog')
  // The timeout lets evaluate return before the reload begins; otherwise it would still be waiting
  // for the page while the dialog holds that page up.
  await page.evaluate('setTimeout(() => location.reload())')
  expect((await warning).type()).toBe('beforeunload')
  await (await warning).dismiss()
  await expect(name(page)).toHaveValue('北仑保税冷库')
})

test('a save that hangs can be left, and its late answer closes no other page', async ({ page }) => {
  // The clock has to be in place before the app loads, so that the app's timers run on it and
  // fastForward can skip the 6,000 ms.
  await page.clock.install()
  const release = await delayCall(page, storage.save)
  await openPage(page, FORM)
  await name(page).fill('北仑保税冷库')
  await button(page, '确定').click()
  await expect(page.getByText('正在提交')).toBeVisible()

  await page.clock.fastForward(6000)
  await expect(page.getByText('可以先离开')).toBeVisible()
  await page.goBack()
  await sheet(page).getByRole('button', { name: '离开' }).click()
  await expect(name(page)).toHaveCount(0)

  await openPage(page, FORM)
  await name(page).fill('下一个冷库')
  release()
  await expect(page.getByText('提交成功')).toBeVisible()
  // Waiting until the toast has gone gives the late answer time to do harm; only then do the route
  // and the typed name prove that the second form was left alone.
  await expect(page.getByText('提交成功')).toBeHidden()
  await expectRoute(page, FORM)
  await expect(name(page)).toHaveValue('下一个冷库')

  // One that is refused after its user has gone is there again.
  await refuseCall(page, storage.save)
  // Both apply to the same save: it is held until refuse() is called, and then gets the refusal
  // instead of a success.
  const refuse = await delayCall(page, storage.save)
  await button(page, '确定').click()
  await expect(page.getByText('正在提交')).toBeVisible()
  await page.clock.fastForward(6000)
  await expect(page.getByText('可以先离开')).toBeVisible()
  await page.goBack()
  await sheet(page).getByRole('button', { name: '离开' }).click()
  await expect(name(page)).toHaveCount(0)
  refuse()
  await expect(page.getByText('服务繁忙')).toBeVisible()
  await expect(page.getByText('已为您保留')).toBeVisible()
  await openPage(page, FORM)
  await expect(name(page)).toHaveValue('下一个冷库')
})

test('what was typed and chosen outlasts the app, which a phone short of memory ends', async ({
  page,
  context,
}) => {
  await openPage(page, FORM)
  await name(page).fill('北仑保税冷库')
  await openPage(page, '/pages/index/FriendShip/subPage/pushComment')
  await screen(page).getByPlaceholder('这一刻的想法~').fill('看货日见')
  await button(page, '图片或视频').click()
  await pickFiles(page.getByText('选择图片'), 'sandbox/social/samples/media/cartons.jpg')
  await expect(button(page, '删除图片')).toBeVisible()
  // Drafts are written some time after the typing, so all three parts must be seen in the database
  // before the page is closed.
  await expect.poll(() => readDrafts(page)).toMatch(/北仑保税冷库.*看货日见.*blob:/)
  await page.close()

  // A new page in the same context keeps the session and the database, as a restarted app would.
  // It doesn't pass through the page fixture, so its animations run at normal speed.
  const restarted = await context.newPage()
  await restarted.goto('/')
  await answer(restarted, '继续')
  await expect(screen(restarted).getByPlaceholder('这一刻的想法~')).toHaveValue('看货日见')
  // A broken image has a natural width of 0, so 900 shows that the picture itself was kept and not
  // just its place in the grid.
  await expect(screen(restarted).locator('.picture-grid img')).toHaveJSProperty('naturalWidth', 900)
  await restarted.goBack()
  await expect(name(restarted)).toHaveValue('北仑保税冷库')
  await button(restarted, '确定').click()
  await expect(restarted.getByText('提交成功')).toBeVisible()
  await expect.poll(() => readDrafts(restarted)).not.toContain('北仑保税冷库')
})

test('on a slow line, too, nobody is asked to go on with a form of the company that he has left', async ({
  page,
  context,
  sandbox: { state },
}) => {
  await openPage(page, FORM)
  await name(page).fill('北仑保税冷库')
  await expect.poll(() => readDrafts(page)).toContain('北仑保税冷库')
  await page.close()

  dismiss(state.uac.companies[0]!, findPerson(state, '20001')!)
  const restarted = await context.newPage()
  const release = await delayCall(restarted, loginAfter)
  await restarted.goto('/')
  await openTab(restarted, '情报')
  await expectRoute(restarted, '/pages/cia/index')
  release()
  await openTab(restarted, '经营')
  // This button shows that the held answer has arrived and been used. Without that wait, the
  // missing modal would prove nothing.
  await expect(button(restarted, '加入组织')).toBeVisible()
  await expect(restarted.locator('.modal')).toHaveCount(0)
})
