import { expect, it, onTestFinished, vi } from 'vitest'
import { getLocation } from './location'

vi.mock('./answers', () => ({ getSimulated: async () => undefined }))

it('gives up when the permission prompt is never answered', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition() {} } })
  onTestFinished(() => void vi.useRealTimers().unstubAllGlobals())
  const outcome = getLocation().catch((error: Error) => error.message)
  await vi.runAllTimersAsync()
  expect(await outcome).toBe('getLocation:fail no position')
})
