import { expect, onTestFinished, test, vi } from 'vitest'
import { onPage } from '../../../../../../../testing/page'
import { useClaim } from './useClaim'

test('who was denied by a busy gateway is cleared once it answers', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const answers = [undefined, undefined, { name: '林晓燕' }]
  const [{ standing }] = onPage(() => useClaim('林晓燕', async () => answers.shift()))
  const seen: string[] = []
  for (const seconds of [0, 3, 6, 60]) {
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    seen.push(standing.value)
  }
  expect(seen).toEqual(['open', 'denied', 'confirmed', 'confirmed'])
})
