/** The conversation list and the chat page. */
import { expect, type Page, type WebSocketRoute } from '@playwright/test'
import type { Operation } from '../../src/plugins/im/protocol.ts'
import type { Frame, Request } from '../../src/plugins/im/socket/frames.ts'
import { button, expectRoute, hold, screen } from './screen.ts'

export const chatField = (page: Page) => screen(page).getByPlaceholder('说几句吧')

export const messageRow = (page: Page, text: string) =>
  screen(page).locator('[data-key]').filter({ hasText: text })

export const conversation = (page: Page, name: string) =>
  screen(page).locator('.conversation', { has: page.locator('.name', { hasText: name }) })

export async function openChat(page: Page, name: string) {
  await conversation(page, name).click()
  await expect(screen(page).locator('[data-key]').first()).toBeVisible()
}

export async function openChatDetails(page: Page) {
  await button(page, '菜单').click()
  await expectRoute(page, '/pages/index/Chat/detail/index')
}

export async function say(page: Page, text: string) {
  await chatField(page).fill(text)
  await button(page, '发送').click()
}

/** Holds a message, and taps an entry of its menu. */
export async function chooseAction(page: Page, text: string, action: string) {
  const entry = screen(page).getByRole('menuitem', { name: action })
  await hold(page, messageRow(page, text).getByText(text), entry)
  await entry.click()
}

/** Taps people in the user picker, and confirms where several can be chosen. */
export async function pickPeople(page: Page, ...names: string[]) {
  await expectRoute(page, '/pages/common/selectUser')
  await expect(screen(page).getByRole('listitem').first()).toBeVisible()
  const isMultiple = await button(page, '完成').isVisible()
  for (const name of names) await screen(page).getByText(name, { exact: true }).click()
  if (isMultiple) await button(page, '完成').click()
}

/** Stands between a phone and the messaging service: call it before the phone signs in. */
export async function interceptService(page: Page) {
  const delays = new Map<Operation, Promise<void>>()
  const phones = new Set<WebSocketRoute>()
  let isSilent = false
  const line = {
    /** The operations that the phone has asked for. */
    asked: [] as Operation[],
    /** False for a service that tells nobody of a group's changes. */
    tellsOfGroups: true,
    /** Requests wait until the returned function is called. */
    delay(op: Operation) {
      let release = () => {}
      delays.set(op, new Promise(resolve => (release = resolve)))
      return release
    },
    /** The phone hears nothing more, on lines that stay open, until the returned function is called. */
    silence() {
      isSilent = true
      return async () => {
        isSilent = false
        await Promise.all([...phones].map(phone => phone.close()))
      }
    },
  }
  await page.routeWebSocket(/\/im$/, phone => {
    const service = phone.connectToServer()
    phones.add(phone)
    phone.onMessage(async text => {
      const { op } = JSON.parse(String(text)) as Request
      line.asked.push(op)
      await delays.get(op)
      service.send(text)
    })
    service.onMessage(text => {
      if (isSilent) return
      const frame = JSON.parse(String(text)) as Frame
      if ('push' in frame && !line.tellsOfGroups)
        frame.push.events = frame.push.events.filter(([channel]) => channel !== 'group')
      phone.send(JSON.stringify(frame))
    })
  })
  return line
}
