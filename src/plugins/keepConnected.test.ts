import { afterEach, expect, test, vi } from 'vitest'
import { connectInMemory } from '../../sandbox/im/memorySocket'
import { keepConnected } from './keepConnected'

afterEach(() => void vi.useRealTimers())

function connect(beatMs: number) {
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
    beatMs,
  })
  return { connection, lines, onLost, silence: () => void (isAlive = false) }
}

test('a connection that dies without a word is replaced; one that answers stays', async () => {
  const { connection, lines, onLost, silence } = connect(1000)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(lines).toHaveLength(1)
  silence()
  await vi.advanceTimersByTimeAsync(2500)
  expect(onLost).toHaveBeenCalledOnce()
  expect(lines).toHaveLength(2)
  connection.close()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(lines).toHaveLength(2)
})

test('a silent connection is found in seconds when the network is back, and a living one is kept', async () => {
  const { connection, lines, silence } = connect(20_000)
  dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(4000)
  expect(lines).toHaveLength(1)
  silence()
  dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(4000)
  expect(lines).toHaveLength(2)
  connection.close()
})
