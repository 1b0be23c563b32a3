import { setImmediate } from 'node:timers'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { openPhone, serviceNames, startEachTestAfresh, world, type Phone } from '../../testing/chatPhones'
import { walkService, type Caller } from './walk'

const caller = (userId: string, { kit, messages }: Phone): Caller => ({
  userId,
  kit: kit as unknown as Caller['kit'],
  events: async () => messages as Awaited<ReturnType<Caller['events']>>,
})
const file = (type: string) => `data:${type};base64,AAAA`
const samples = { picture: file('image/png'), voice: file('audio/mp4'), video: file('video/mp4') }

describe.each(serviceNames)('%s', service => {
  startEachTestAfresh(service)

  test('does all that the app asks of a messaging service', async () => {
    const [one, other] = [await openPhone('20001'), await openPhone('20013')]
    expect(await walkService(caller('20001', one), caller('20013', other), samples)).toEqual([])
  })

  test('is named for each kind of file that finds no way to it', async () => {
    const [one, other] = [await openPhone('20001'), await openPhone('20013')]
    vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
    world.uploadMs = 1e9
    onTestFinished(() => {
      world.uploadMs = undefined
      vi.useRealTimers()
    })
    const walks: string[][] = []
    void walkService(caller('20001', one), caller('20013', other), samples).then(faults => walks.push(faults))
    while (!walks.length) {
      await vi.advanceTimersByTimeAsync(50)
      await new Promise(resolve => setImmediate(resolve))
    }
    const late = 'no answer within a minute'
    expect(walks).toEqual([[`picture: ${late}`, `voice note: ${late}`, `video: ${late}`]])
  })
})
