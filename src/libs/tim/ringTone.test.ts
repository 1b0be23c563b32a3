import { expect, test, vi } from 'vitest'
import { emit } from '@/shell/events'
import { installRingTone } from './ringTone'

const sounds = vi.hoisted(() => ({
  play: vi.fn(async () => undefined),
  stop: vi.fn(),
  prepare: vi.fn(),
  isPlaying: () => false,
}))
const vibrate = vi.hoisted(() => vi.fn())
vi.mock('@/shell/sound', () => ({ createPlayer: () => sounds }))
vi.mock('@/shell/vibration', () => ({ vibrate }))

test('an invitation rings and vibrates once a second, a call of the own only rings', () => {
  vi.useFakeTimers()
  installRingTone()
  const vibrationsIn = (ms: number) => {
    vibrate.mockClear()
    vi.advanceTimersByTime(ms)
    return vibrate.mock.calls.length
  }

  emit('playCallInAudio')
  emit('playCallInAudio')
  expect(vibrationsIn(3000)).toBe(3)
  emit('playCallAudio')
  expect(vibrationsIn(2000)).toBe(2)
  emit('stopCallAudio')
  expect(sounds.stop).toHaveBeenCalledOnce()
  expect(vibrationsIn(3000)).toBe(0)

  emit('playCallAudio')
  expect(sounds.play).toHaveBeenLastCalledWith('/static/mp3/in.wav', true)
  expect(vibrationsIn(3000)).toBe(0)
  vi.useRealTimers()
})

test('the first tap prepares the ring, which an iPhone would refuse when a call comes in', () => {
  expect(sounds.prepare).not.toHaveBeenCalled()
  document.body.click()
  document.body.click()
  expect(sounds.prepare).toHaveBeenCalledOnce()
})
