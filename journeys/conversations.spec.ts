import type { Locator, Page } from '@playwright/test'
import { expect, expectRoute, screen, SHEN, signIn, swipeLeft, test } from './fixtures.ts'

const row = (page: Page, name: string) =>
  screen(page).locator('.van-swipe-cell', { has: page.locator('.name', { hasText: name }) })
const names = (page: Page) => screen(page).locator('.conversation .name')
const badge = (place: Locator) => place.locator('.count-badge')

async function choose(row: Locator, option: string) {
  await swipeLeft(row)
  await row.getByRole('button', { name: option, exact: true }).click()
}

test('conversations are pinned, read and deleted by a swipe @messages', async ({ page }) => {
  await signIn(page, SHEN)
  const unread = badge(page.getByRole('button', { name: '聊天' }))
  await expect(unread).toHaveText('7')

  await choose(row(page, '马建军'), '标记为已读')
  await expect(badge(row(page, '马建军'))).toHaveCount(0)
  await expect(unread).toHaveText('6')
  // What does not disturb is not counted.
  await choose(row(page, '华东牛肉行情交流'), '标记为已读')
  await expect(badge(row(page, '华东牛肉行情交流'))).toHaveCount(0)
  await expect(unread).toHaveText('6')

  await choose(row(page, '陈嘉豪'), '置顶')
  await expect(page.getByText('已置顶')).toBeVisible()
  await expect(names(page).filter({ hasText: /陈嘉豪|马建军/ })).toHaveText(['陈嘉豪', '马建军'])

  await choose(row(page, '马建军'), '删除')
  await page.getByRole('button', { name: '取消', exact: true }).click()
  await expect(row(page, '马建军')).toBeVisible()
  await choose(row(page, '马建军'), '删除')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('已删除')).toBeVisible()
  await expect(row(page, '马建军')).toHaveCount(0)
})

test('a group begins with chosen friends', async ({ page }) => {
  await signIn(page, SHEN)
  const start = async (...friends: string[]) => {
    await screen(page).getByLabel('更多').click()
    await page.getByRole('menuitem', { name: '发起群聊' }).click()
    await expectRoute(page, '/pages/common/selectUser')
    for (const friend of friends) await screen(page).getByText(friend, { exact: true }).click()
    await screen(page).getByRole('button', { name: '完成' }).click()
  }
  await start('林晓燕')
  await expect(page.getByText('群组成员不少于三人')).toBeVisible()
  await start('林晓燕', '马建军')
  await expectRoute(page, '/pages/index/Chat/chat')
  await expect(screen(page).getByText('发起群聊')).toBeVisible()
  await page.goBack()
  await expect(screen(page).locator('.conversation', { hasText: '沈国梁:发起群聊' })).toBeVisible()
})
