import { beforeEach, expect, test, vi } from 'vitest'
import { feedback, showLoading } from './feedback'
import {
  closePage,
  navigateTo,
  reLaunch,
  replacePage,
  startNavigation,
  windows,
  type PageWindow,
} from './navigation'
import { buildRoute } from './routes'

// The browser's history does not move here.
vi.mock('./browserHistory', () => ({
  setHistoryDepth: async () => undefined,
  listenToBackButton: () => undefined,
}))

const route = (name: string) => buildRoute('/pages/webview/webview', { url: name })
const names = () => windows.stack.map(({ query }) => query.url).join(' ')
let form: PageWindow

beforeEach(async () => {
  await reLaunch(route('home'))
  for (const name of ['list', 'form', 'call']) await navigateTo(route(name))
  form = windows.stack[2]!
})

test.each([
  ['closes itself', () => closePage(form), 'home list call'],
  ['closes the page below with it', () => closePage(form, 2), 'home call'],
  ['never closes the lowest page', () => closePage(form, 9), 'home call'],
  ['replaces itself', () => replacePage(form, route('view')), 'home list view call'],
])('a page under another one %s', async (_, leave, stack) => {
  expect(await leave()).toBe(true)
  expect(names()).toBe(stack)
  expect(windows.stack.filter(({ isShown }) => isShown)).toEqual([windows.stack.at(-1)])
})

test('a mask goes with the page that it was shown on, and with no other', async () => {
  showLoading('上传中')
  await closePage(form)
  expect(feedback.notice?.title).toBe('上传中')
  await closePage(windows.stack.at(-1)!)
  expect(feedback.notice).toBeUndefined()
})

test('a page that has gone does nothing', async () => {
  const tries = [closePage(form), closePage(form), replacePage(form, route('view'))]
  expect(await Promise.all(tries)).toEqual([true, false, false])
  expect(names()).toBe('home list call')
})

test('only the page on top hears that the app is back from the background', () => {
  startNavigation()
  const heard: (string | undefined)[] = []
  for (const { hooks, query } of windows.stack) hooks.return.add(() => heard.push(query.url))
  const look = (hidden: boolean) => {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  look(true)
  expect(heard).toEqual([])
  look(false)
  expect(heard).toEqual(['call'])
})
