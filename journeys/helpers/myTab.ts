import { expect, type Locator, type Page } from '@playwright/test'
import { expectRoute, openTab, pickFiles, screen } from './screen.ts'

export const menuRow = (page: Page, name: string) => screen(page).getByRole('link', { name })

/** Taps a row of the my tab once the profile, which says where it leads, is there. */
export async function openFromMyTab(page: Page, name: string) {
  await openTab(page, '我的')
  await expectRoute(page, '/pages/my/index')
  await expect(screen(page).getByRole('heading')).not.toBeEmpty()
  await menuRow(page, name).click()
}

export const pickPicture = (opener: Locator) => pickFiles(opener, 'public/static/icon/user/sale.png')
