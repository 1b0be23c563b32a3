/** What a user sees on the phone, and the gestures that many screens share. */
import { expect, type Locator, type Page } from '@playwright/test'

/** The page on top of the stack; the ones below are still in the document. */
export const screen = (page: Page) => page.locator('.page--top')

export const button = (page: Page, name: string | RegExp) =>
  screen(page).getByRole('button', { name, exact: true })

/** A row of a form, by its label. */
export const field = (page: Page, label: string) =>
  screen(page).getByRole('group', { name: label, exact: true })

/** The cards of the list that is shown. */
export const rows = (page: Page) => screen(page).getByRole('article').filter({ visible: true })

/** The sheet or dialog that is open; closed ones stay in the document. */
export const sheet = (page: Page) => screen(page).getByRole('dialog').filter({ visible: true })

export const expectRoute = (page: Page, path: string) =>
  expect(screen(page)).toHaveAttribute('data-route', path)

export const openTab = (page: Page, name: string) =>
  screen(page).locator('.tab-bar').getByRole('button', { name }).click()

/** Opens a route on top of the current page, without the taps that lead there. */
export async function openPage(page: Page, route: string) {
  await page.evaluate(`navigateTo(${JSON.stringify(route)}).then(() => {})`)
  await expectRoute(page, route.split('?')[0]!)
}

/** Turns the open wheel to a text, and confirms. */
export async function turnWheelTo(page: Page, text: string) {
  const wheel = screen(page).locator('.van-popup:visible', { has: page.locator('.van-picker-column') })
  await wheel.getByRole('button', { name: text, exact: true }).click()
  await wheel.getByRole('button', { name: '确定' }).click()
  await expect(wheel).toBeHidden()
}

/** A finger rests on a place until something shows. */
export async function hold(page: Page, place: Locator, until: Locator) {
  await place.hover()
  await page.mouse.down()
  await expect(until).toBeVisible()
  await page.mouse.up()
}

/** Uncovers the buttons behind a row. */
export async function swipeLeft(row: Locator) {
  const at = (clientX: number) => ({ touches: [{ identifier: 0, clientX, clientY: 0 }] })
  await row.dispatchEvent('touchstart', at(300))
  await row.dispatchEvent('touchmove', at(60))
  await row.dispatchEvent('touchend')
}
