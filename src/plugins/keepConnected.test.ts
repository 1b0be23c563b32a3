import { expect, test, vi } from 'vitest'
import { connectInMemory } from '../../sandbox/im/memorySocket'
import { keepConnected } from './keepConnected'

test('a connection that dies without a word is replaced; one that answers stays', async () => {
  vi.useFakeTimers()
  const lines: ReturnType<typeof connectInMemory>[] = []
  const onLost = vi.fn()
  let isAlive = true
  const connection = keepConnected({
    open() {
      const line = connectInMemory()
      lines.push(line)
      line.service.addEventListener('message', () => isAlive && line.service.send('here'))
      return line.phone
    },
    onOpen: socket => socket.send('hello'),
    onMessage: () => undefined,
    onLost,
    ping: () => lines.at(-1)!.phone.send('there?'),
    beatMs: 1000,
  })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(lines).toHaveLength(1)
  isAlive = false
  await vi.advanceTimersByTimeAsync(2500)
  expect(onLost).toHaveBeenCalledOnce()
  expect(lines).toHaveLength(2)
  connection.close()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(lines).toHaveLength(2)
  vi.useRealTimers()
})
