/** What every form promises, on the simplest one. */
import type { Page } from '@playwright/test'
import * as storage from '../src/api/erp/storage.ts'
import {
  booksIn,
  button,
  delayCall,
  expect,
  expectRoute,
  field,
  loseAnswer,
  openPage,
  sheet,
  SHEN,
  test,
} from './fixtures.ts'

test.use({ user: SHEN })

const FORM = '/pages/information/archives/warehouse/form'
const name = (page: Page) => field(page, '店仓名称').getByRole('textbox')

test('a save without an answer is not sent again unasked, and a reload asks first', async ({
  page,
  sandbox,
}) => {
  const saved = () => booksIn(sandbox).storages.filter(({ storageName }) => storageName === '北仑保税冷库')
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
  await page.evaluate('setTimeout(() => location.reload())')
  expect((await warning).type()).toBe('beforeunload')
  await (await warning).dismiss()
  await expect(name(page)).toHaveValue('北仑保税冷库')
})

test('a save that hangs can be left, and its late answer closes no other page', async ({ page }) => {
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
  await expect(page.getByText('提交成功')).toBeHidden()
  await expectRoute(page, FORM)
  await expect(name(page)).toHaveValue('下一个冷库')
})
