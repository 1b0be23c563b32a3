import { beforeEach, expect, it } from 'vitest'
import { get, setTransport } from '@/api/endpoint'
import type { ApiEnvelope } from '@/api/envelope'
import { heldGateway, onPage, settled } from '../../../../testing/page'
import { feedback } from '@/shell/feedback'
import { endSession } from '@/shell/sessionEnd'
import { useFigures } from './useFigures'

type Answer = ApiEnvelope<{ sum?: string } | null>

/** A card whose requests are answered by hand. */
function openCard() {
  const requests: { period: number; answer: (answer: Partial<Answer>) => void; fail: () => void }[] = []
  const load = (period: number) =>
    new Promise<Answer>((resolve, reject) =>
      requests.push({
        period,
        answer: answer => resolve({ code: 200, message: '', result: null, ...answer }),
        fail: () => reject(new Error('offline')),
      }),
    )
  const [card, page] = onPage(() => useFigures<number, { sum?: string }>(1, load))
  return { requests, page, ...card }
}

beforeEach(endSession)

it('shows the newest period only, whichever answer comes last', async () => {
  const { state, read, requests } = openCard()
  const asked = [read(2), read(3)]
  requests[1]!.answer({ result: { sum: 'quarter' } })
  requests[0]!.answer({ result: { sum: 'month' } })
  await Promise.all(asked)
  expect(state).toMatchObject({ chosen: 3, answered: 3, figures: { sum: 'quarter' } })
})

it('goes back to the period of its figures when there is no answer for another', async () => {
  const { state, read, requests } = openCard()
  const first = read(1)
  requests[0]!.answer({ result: { sum: 'day' } })
  await first

  const refused = read(2)
  expect(state.chosen).toBe(2)
  requests[1]!.answer({ code: 500, message: '没有权限' })
  await refused
  expect(feedback.notice?.title).toBe('没有权限')
  expect(state).toMatchObject({ chosen: 1, figures: { sum: 'day' } })

  const lost = read(4)
  requests[2]!.fail()
  await expect(lost).rejects.toThrow('offline')
  expect(state).toMatchObject({ chosen: 1, figures: { sum: 'day' } })
})

it('says that its figures could not be read, until they are, and shows no 0 for them', async () => {
  const { state, read, textOf, requests } = openCard()
  for (const [period, code, isFailed, text] of [
    [1, 500, true, '-'],
    [1, 200, false, '0'],
    // Another period fails: the figures shown are still right.
    [2, 500, false, '0'],
    [1, 500, true, '0'],
  ] as const) {
    const asked = read(period)
    requests.at(-1)!.answer({ code, result: {} })
    await asked
    expect([state.isFailed, textOf('sum')]).toEqual([isFailed, text])
  }
})

it('opens with the figures that it showed last, pale until the new ones come, until the user leaves', async () => {
  const { asked, request } = heldGateway<{ sum: string }>()
  setTransport(request)
  const load = get<[period: number], { sum: string }>('/figures/:period')
  const openCards = () =>
    onPage(() => Array.from({ length: 3 }, () => useFigures<number, { sum?: string }>(1, load)))[0]

  const [first, second, third] = openCards()
  void first!.read(1)
  await asked[0]!.accept({ sum: '622,965.00' })
  void second!.read(1)
  expect(second!.state).toMatchObject({ figures: { sum: '622,965.00' }, isWaiting: true })
  expect(localStorage).toHaveLength(0)

  await endSession()
  await asked[1]!.accept({ sum: '700,000.00' })
  void third!.read(1)
  expect(third!.state.figures).toBeUndefined()
})

it.each(['return', 'show'] as const)('reads the chosen period anew on each %s', async way => {
  const { read, page, requests } = openCard()
  const asked = read(2)
  requests[0]!.answer({ result: { sum: 'month' } })
  await asked
  for (const hook of page.hooks[way]) await Promise.race([hook(), settled()])
  expect(requests.map(({ period }) => period)).toEqual([2, 2])
})
