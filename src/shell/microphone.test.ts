import { expect, test, vi } from 'vitest'
import { findMicrophoneProblem } from './microphone'
import { startRecording } from './recorder'

const withDevices = (...kinds: string[]) => ({ enumerateDevices: async () => kinds.map(kind => ({ kind })) })

test.each([
  ['plain http', undefined, '通过 https 地址打开才能使用麦克风'],
  ['no microphone', withDevices('videoinput', 'audiooutput'), '没有找到麦克风'],
  ['a microphone', withDevices('audioinput'), undefined],
])('%s', async (_name, mediaDevices, problem) => {
  vi.stubGlobal('navigator', { mediaDevices })
  expect(await findMicrophoneProblem()).toBe(problem)
  vi.unstubAllGlobals()
})

test('one that opens after the finger has gone is closed again, and records nothing', async () => {
  const close = vi.fn()
  let open = () => {}
  const opening = new Promise(resolve => (open = () => resolve({ getTracks: () => [{ stop: close }] })))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: () => opening } })
  const recording = startRecording()
  recording.stop()
  open()
  expect(await recording.finished).toBeNull()
  expect(close).toHaveBeenCalledOnce()
  vi.unstubAllGlobals()
})
