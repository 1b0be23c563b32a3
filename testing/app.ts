/** For tests of whole screens: the app as a user sees it, with the sandbox behind it, in one memory. */
import 'fake-indexeddb/auto'
import { onTestFinished, vi } from 'vitest'
import { createApp } from 'vue'
import type { Route } from '@/pages'
import { reloadUser } from '@/pages/login/utils/login'
import { timKit } from '@/plugins/im'
import { forgetDatabases } from '@/shell/databases'
import { reLaunch, startNavigation } from '@/shell/navigation'
import PhoneShell from '@/shell/PhoneShell.vue'
import { store } from '@/store'
import { setItem } from '@/shell/storage'
import { connectInMemory } from '../sandbox/im/memorySocket'
import { signUser } from '../sandbox/im/signature'
import { connectIm } from '../sandbox/im/socket'
import type { State } from '../sandbox/state'
import { startSandbox } from '../sandbox/testing'

startNavigation()

/**
 * Opens the app at `route`, as this user; `prepare` changes the samples before his phone knows of them. A test imports
 * its screens, so that `vitest --changed` knows of them.
 */
export async function openApp(userId: string, route: Route, prepare: (state: State) => void = () => {}) {
  const { state } = startSandbox(userId)
  prepare(state)
  vi.stubGlobal('WebSocket', function connect() {
    const { phone, service } = connectInMemory()
    connectIm(service, state.im)
    return phone
  })
  setItem('userId', userId)
  await reloadUser()
  await timKit.initSDK({ sdkAppID: 0, logLevel: 3 }, () => {})
  await timKit.login({ sdkAppID: 0, userId, userSig: signUser(state.im, userId) })

  const root = document.body.appendChild(document.createElement('div'))
  const app = createApp(PhoneShell).use(store)
  app.mount(root)
  onTestFinished(async () => {
    app.unmount()
    root.remove()
    await timKit.logout()
    localStorage.clear()
    await forgetDatabases()
  })
  await reLaunch(route)

  const screen = () => root.querySelector('.page--top')!
  const read = () => screen().textContent
  const nameOf = (element: Element) =>
    element.getAttribute('aria-label') ?? element.getAttribute('placeholder') ?? element.textContent.trim()
  /** Waits for what bears this name on the page on top, and is not just what was seen there before. */
  const find = (name: string) =>
    vi.waitFor(
      () => {
        const named = screen().querySelectorAll<HTMLElement>('button, input, [role], [aria-label]')
        const found = [...named].findLast(element => nameOf(element) === name)
        if (found && !screen().querySelector('.record-coming')) return found
        throw new Error(`no "${name}" in: ${read()}`)
      },
      { timeout: 10_000 },
    )
  const tap = async (name: string) => (await find(name)).click()
  return {
    state,
    read,
    find,
    tap,
    /** Chooses in the sheet behind a row of a form. */
    async choose(row: string, option: string) {
      ;(await find(row)).querySelector<HTMLElement>('[role=button]')!.click()
      await tap(option)
      await tap('确定')
    },
    /** Types into a field, or into a row of a form. */
    async type(name: string, text: string) {
      const named = await find(name)
      const input = named instanceof HTMLInputElement ? named : named.querySelector('input')!
      input.value = text
      input.dispatchEvent(new Event('input', { bubbles: true }))
    },
  }
}
