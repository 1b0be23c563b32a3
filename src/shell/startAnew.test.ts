import { expect, it, vi } from 'vitest'

const half = (event: Event) => event.preventDefault()
const hugeFile = new File([new Uint8Array(4_000_000)], '柜.mp4')

it.each<[string, () => unknown, () => unknown]>([
  [
    'half a comment stands there',
    () => addEventListener('beforeunload', half),
    () => removeEventListener('beforeunload', half),
  ],
  [
    'another section than the chats is shown',
    () => (document.body.className = ''),
    () => (document.body.className = 'page--top'),
  ],
  [
    'what was written is kept nowhere yet',
    async () => (await import('./spares')).keepSpares('drafts', [['forms', 'a', hugeFile]]),
    async () => (await import('./spares')).dropSpares('drafts', [['forms', 'a']]),
  ],
])('waits while %s', async (_, hinder, clear) => {
  vi.useFakeTimers()
  vi.resetModules()
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  document.body.className = 'page--top'
  document.body.innerHTML = '<div class="conversations"></div>'
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as never)
  await hinder()
  ;(await import('./startAnew')).startAnewSoon()
  await vi.advanceTimersByTimeAsync(70_000)
  expect(reload).not.toHaveBeenCalled()
  await clear()
  await vi.advanceTimersByTimeAsync(3000)
  expect(reload).toHaveBeenCalledOnce()
  vi.useRealTimers()
})
