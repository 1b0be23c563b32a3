/** What a user sees on the phone, and the gestures that many screens share. */
import { expect, type FileChooser, type Locator, type Page } from '@playwright/test'

/**
 * The page on top of the stack, once no other is on its way: what bears the same text on the page being left is not
 * meant, and stays in the document below the next one.
 */
export const screen = (page: Page) => page.locator('.page--top:not([aria-busy="true"])')

export const button = (page: Page, name: string | RegExp) =>
  screen(page).getByRole('button', { name, exact: true })

/** A row of a form, by its label. */
export const field = (page: Page, label: string) =>
  screen(page).getByRole('group', { name: label, exact: true })

export const input = (page: Page, label: string) => field(page, label).getByRole('textbox')

/** A label with what stands beside it. */
export const cell = (page: Page, label: string) =>
  screen(page).getByText(label, { exact: true }).locator('..')

/** A tab within the page; for those of the tab bar see `openTab`. */
export const tab = (page: Page, name: string | RegExp) => screen(page).getByRole('tab', { name, exact: true })

export const region = (page: Page, name: string) => screen(page).getByRole('region', { name })

export const searchBox = (page: Page) => screen(page).getByRole('searchbox').filter({ visible: true })

/** The cards of the list that is shown, once they are those of the newest answer. */
export const rows = (page: Page) =>
  screen(page)
    .locator('article, [role=article], .ui-card[role=link]')
    .and(page.locator(':not([aria-busy="true"] *)'))
    .filter({ visible: true })

export const row = (page: Page, text: string) => rows(page).filter({ hasText: text })

/** The sheet or dialog that is open; closed ones stay in the document. */
export const sheet = (page: Page) => screen(page).getByRole('dialog').filter({ visible: true })

/** Taps a button of the open sheet or dialog: the page's own, or the shell's, which lies outside the page. */
export const answer = (page: Page, name = '确定') =>
  sheet(page).or(page.locator('.modal')).getByRole('button', { name, exact: true }).click()

export const expectToast = (page: Page, text: string) =>
  expect(page.getByText(text, { exact: true })).toBeVisible()

export const expectRoute = (page: Page, path: string) =>
  expect(screen(page)).toHaveAttribute('data-route', path)

export const openTab = (page: Page, name: string) =>
  screen(page).locator('.tab-bar').getByRole('button', { name }).click()

/** Opens a route on top of the current page, without the taps that lead there. */
export async function openPage(page: Page, route: string) {
  await page.evaluate(`navigateTo(${JSON.stringify(route)}).then(() => {})`)
  await expectRoute(page, route.split('?')[0]!)
}

/**
 * Closes all pages and opens this one. It waits for the page, and not for the promise: under load Chromium now and then
 * tells the driver that one was collected, though the page has opened.
 */
export async function relaunch(page: Page, route: string) {
  await page.evaluate(`document.querySelector('.page--top').dataset.left = ''
    void reLaunch(${JSON.stringify(route)})`)
  await expect(page.locator('.page--top:not([data-left])')).toBeAttached()
}

/** Turns the open wheel to a text, and confirms. */
export async function turnWheelTo(page: Page, text: string) {
  const wheel = screen(page).locator('.van-popup:visible', { has: page.locator('.van-picker-column') })
  await wheel.getByRole('button', { name: text, exact: true }).click()
  await wheel.getByRole('button', { name: '确定' }).click()
  await expect(wheel).toBeHidden()
}

/** Opens the menu behind the "更多" of a row, and taps an entry. */
export async function chooseFromMenu(row: Locator, entry: string) {
  await row.getByLabel('更多').click()
  await screen(row.page()).getByRole('menuitem', { name: entry }).click()
}

/** Takes one record in the chooser that is open, by a tap on its card. */
export async function chooseRow(page: Page, name: string) {
  await rows(page)
    .filter({ has: page.getByRole('radio', { name }) })
    .click()
  await button(page, /^确认/).click()
}

/** Taps what opens the file chooser, and answers it. */
export async function pickFiles(opener: Locator, files: Parameters<FileChooser['setFiles']>[0]) {
  const chooser = opener.page().waitForEvent('filechooser')
  await opener.click()
  await (await chooser).setFiles(files)
}

/** A finger rests on a place until something shows. */
export async function hold(page: Page, place: Locator, until: Locator) {
  await place.hover()
  await page.mouse.down()
  await expect(until).toBeVisible()
  await page.mouse.up()
}

/** A finger as the browser itself sees it, which then scrolls or turns its history unless the app has said no. */
export async function dragFinger(page: Page, [x, y]: [number, number], [across, down]: [number, number]) {
  const device = await page.context().newCDPSession(page)
  for (const share of [0, 0.1, 0.25, 0.5, 0.75, 1])
    await device.send('Input.dispatchTouchEvent', {
      type: share ? 'touchMove' : 'touchStart',
      touchPoints: [{ x: x + across * share, y: y + down * share }],
    })
  await device.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/**
 * A slow double tap: the second one comes half a second later, and finds what has come meanwhile. A busy machine may
 * deliver it late, but not with a later time.
 */
export async function tapTwice(place: Locator, until: Locator) {
  await place.click({ trial: true })
  const box = (await place.boundingBox())!
  const touchPoints = [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }]
  const page = place.page()
  const device = await page.context().newCDPSession(page)
  const start = Date.now()
  for (const time of [start, start + 500]) {
    await page.waitForTimeout(Math.max(0, time - Date.now()))
    const timestamp = time / 1000
    await device.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp })
    await device.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
    await expect(until).toBeVisible()
  }
}

/** Uncovers the buttons behind a row. */
export async function swipeLeft(row: Locator) {
  const at = (clientX: number) => ({ touches: [{ identifier: 0, clientX, clientY: 0 }] })
  await row.dispatchEvent('touchstart', at(300))
  await row.dispatchEvent('touchmove', at(60))
  await row.dispatchEvent('touchend')
}

/** Whether the browser would ask before it reloads: something typed is not saved. */
export const asksBeforeReload = (page: Page) =>
  page.evaluate(() => !dispatchEvent(new Event('beforeunload', { cancelable: true })))

/** Not every build of Chromium has the codec of phones' videos. */
export const playsVideos = (page: Page) =>
  page.evaluate(() => document.createElement('video').canPlayType('video/mp4; codecs="avc1.42E01E"') !== '')
