import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { endSession } from '@/shell/sessionEnd'
import { repeatUntilDone } from './retry'

const HOUR_MS = 3_600_000

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('tries again until it works, at once when the network is back', async () => {
  const attempt = vi.fn(async () => attempt.mock.calls.length === 3)
  await repeatUntilDone(attempt)()
  dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(0)
  expect(attempt).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(HOUR_MS)
  expect(attempt).toHaveBeenCalledTimes(3)
})

it('a new call takes over from a waiting one, and nothing is tried for a user who has left', async () => {
  const attempt = vi.fn(async () => false)
  const repeat = repeatUntilDone(attempt)
  await Promise.all([repeat(), repeat()])
  await vi.advanceTimersByTimeAsync(3000)
  expect(attempt).toHaveBeenCalledTimes(3)
  await endSession()
  await vi.advanceTimersByTimeAsync(HOUR_MS)
  expect(attempt).toHaveBeenCalledTimes(3)
})
