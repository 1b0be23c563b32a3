import { afterEach, expect, test, vi } from 'vitest'
import { emit } from '@/shell/events'
import { closePage, reLaunch, topPage, windows } from '@/shell/navigation'
import { buildRoute } from '@/shell/routes'
import { chooseList } from './choosers'

const page = buildRoute('/pages/webview/webview', { url: '/' })
const navigateBack = (delta = 1) => closePage(topPage()!, delta)
const isOpen = (count: number) => vi.waitFor(() => expect(windows.stack).toHaveLength(count))

// The browser's history does not move here.
vi.mock('@/shell/browserHistory', () => ({ setHistoryDepth: async () => undefined }))
afterEach(() => reLaunch(page))

test('an answer goes only to the page that asked last', async () => {
  await reLaunch(page)
  const documents = chooseList(page)
  await isOpen(2)
  const warehouse = chooseList(page)
  await isOpen(3)

  await navigateBack()
  emit('checkFormList', [{ storageName: '洋山冷库' }])
  await expect(warehouse).resolves.toEqual([{ storageName: '洋山冷库' }])

  await navigateBack()
  emit('checkFormList', [])
  await expect(documents).resolves.toEqual([])
})

test('a page that has closed gets nobody else’s answer', async () => {
  await reLaunch(page)
  const documents = chooseList(page)
  await isOpen(2)
  const lost = chooseList(page)
  await isOpen(3)
  await navigateBack(2)
  emit('checkFormList', ['单据'])
  await expect(lost).rejects.toBe('navigate back')
  await expect(documents).resolves.toEqual(['单据'])
})

test('asking anew ends what the same page asked before, and leaving answers nothing', async () => {
  await reLaunch(page)
  const first = chooseList(page)
  await isOpen(2)
  await navigateBack()
  const second = chooseList(page)
  await expect(first).rejects.toBe('navigate back')
  await isOpen(2)
  await navigateBack()
  emit('checkFormList', null)
  await expect(second).rejects.toBe('navigate back')
})

test('a chooser that does not open rejects', async () => {
  await expect(chooseList('/pages/dev/nowhere')).rejects.toThrow('/pages/dev/nowhere')
})
