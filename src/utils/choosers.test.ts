import { afterEach, expect, test, vi } from 'vitest'
import { createApp, watch } from 'vue'
import { closePage, reLaunch, topPage, windows, type PageWindow } from '@/shell/navigation'
import { PAGE } from '@/shell/page'
import { buildRoute } from '@/shell/routes'
import { askPage, useChooserPage } from './choosers'

const page = buildRoute('/pages/webview/webview', { url: '/' })
const isOpen = (count: number) => vi.waitFor(() => expect(screens.size).toBe(count))

// The browser's history does not move here.
vi.mock('@/shell/browserHistory', () => ({ setHistoryDepth: async () => undefined }))

/** Every page of the stack is a chooser. */
const screens = new Map<
  PageWindow,
  ReturnType<typeof useChooserPage<string, string>> & { close: () => void }
>()
const chooser = () => screens.get(topPage()!)!

watch(
  () => windows.stack,
  stack => {
    for (const [window, { close }] of screens)
      if (!stack.includes(window)) {
        screens.delete(window)
        close()
      }
    for (const window of stack)
      if (!screens.has(window)) {
        const app = createApp({
          setup() {
            screens.set(window, { ...useChooserPage<string, string>(), close: () => app.unmount() })
            return () => null
          },
        }).provide(PAGE, window)
        app.mount(document.createElement('div'))
      }
  },
  { flush: 'sync' },
)
afterEach(() => reLaunch(page))

test('each answer goes to the question that opened the page, after it has closed', async () => {
  await reLaunch(page)
  const documents = askPage<string, string>(page, '单据')
  await isOpen(2)
  expect(chooser().question).toBe('单据')
  const warehouse = askPage<string, string>(page, '店仓')
  await isOpen(3)
  expect(chooser().question).toBe('店仓')

  void chooser().answer('洋山冷库')
  await expect(warehouse).resolves.toBe('洋山冷库')
  expect(windows.stack).toHaveLength(2)
  const { answer } = chooser()
  await Promise.all([answer('XS1'), answer('XS2')])
  await expect(documents).resolves.toBe('XS1')
  expect(windows.stack).toHaveLength(1)
})

test('who leaves without choosing answers nothing, also past several pages', async () => {
  await reLaunch(page)
  const outer = askPage(page)
  await isOpen(2)
  const inner = askPage(page)
  await isOpen(3)
  void closePage(topPage()!, 2)
  await expect(inner).rejects.toBe('navigate back')
  await expect(outer).rejects.toBe('navigate back')
})

test('the page that takes the place of a chooser answers for it', async () => {
  await reLaunch(page)
  const product = askPage<string, string>(page, '商品')
  await isOpen(2)
  const first = topPage()
  await chooser().passOn(page)
  expect(topPage()).not.toBe(first)
  expect(chooser().question).toBe('商品')
  await chooser().answer('牛腱子')
  await expect(product).resolves.toBe('牛腱子')
})

test('a chooser that does not open rejects, and its question waits for nobody', async () => {
  await expect(askPage('/pages/dev/nowhere')).rejects.toThrow('/pages/dev/nowhere')
})
