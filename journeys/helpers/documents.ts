/** What a user does on the forms of many documents. */
import { expect, type Page } from '@playwright/test'
import { button, chooseRow, field, rows, screen } from './screen.ts'

/** The bar with the amount due and the buttons. */
export const total = (page: Page) => screen(page).locator('footer.bottom-bar')

/** Opens a row's chooser, and takes one record there. */
export async function choose(page: Page, label: string, name: string) {
  await field(page, label).click()
  await chooseRow(page, name)
}

export async function findGoods(page: Page, name: string) {
  await button(page, /添加商品/).click()
  await screen(page).getByRole('searchbox').fill(name)
  await expect(rows(page)).toHaveCount(1)
}

/** A new line on a purchase. */
export async function addGoods(page: Page, name: string) {
  await findGoods(page, name)
  await screen(page).getByRole('checkbox', { name }).click()
  await button(page, '确认').click()
}
