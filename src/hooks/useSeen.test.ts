import { beforeEach, expect, it } from 'vitest'
import { ref, type Ref } from 'vue'
import { get, setTransport } from '@/api/endpoint'
import type { PageResult } from '@/api/envelope'
import { endSession } from '@/shell/sessionEnd'
import { useUserInfo } from '@/store/modules/userInfo'
import { heldGateway, onPage, settled } from '../../testing/page'
import { useOptions } from './useOptions'
import { usePaging } from './usePaging'
import { useRecord } from './useRecord'
import { useStatistic } from './useStatistic'

interface Sale {
  id: number
  amount: string
}
const load = get<[id: number], Sale>('/sales/:id')
const list = get<[{ day?: number; pageNum?: number }], PageResult<Sale>>('/sales')
const sale = (amount: string) => ({ id: 1, amount })

/** The same screen, opened twice: it has been answered `first` the first time. */
async function openAgain<Hook>(use: () => Hook, start: (hook: Hook) => unknown, first: unknown) {
  const { asked, request } = heldGateway()
  setTransport(request)
  const [hooks] = onPage(() => [use(), use()] as const)
  start(hooks[0])
  await settled()
  for (const { accept } of asked.splice(0)) await accept(first)
  start(hooks[1])
  return { hook: hooks[1], asked }
}

beforeEach(endSession)

const openList = (query = {}) =>
  openAgain(
    () => usePaging(page => list({ ...query, ...page }), { isAutomatic: false }),
    paging => paging.loadNext(),
    { list: [sale('60.00')], hasNextPage: false },
  )

it('a list stands at once, outdated until the new answer', async () => {
  const { hook, asked } = await openList()
  expect(hook).toMatchObject({ rows: [sale('60.00')], isOutdated: true, state: 'loading' })
  await asked[0]!.accept({ list: [sale('75.00')], hasNextPage: false })
  expect(hook).toMatchObject({ rows: [sale('75.00')], isOutdated: false, state: 'complete' })
})

it('who changes such a list and comes back before its answer finds it as he left it', async () => {
  const { hook, asked } = await openList()
  await settled()
  const { edition } = hook
  hook.drop(() => true)
  await settled()
  void hook.refresh()
  expect(hook).toMatchObject({ rows: [], isOutdated: true, edition })
  await asked[1]!.accept({ list: [sale('60.00')], hasNextPage: false })
  await asked[2]!.accept({ list: [sale('75.00')], hasNextPage: false })
  expect(hook).toMatchObject({ rows: [sale('75.00')], edition })
})

it('who searches such a list, and comes back before the answer, is left with no rows of another query', async () => {
  const query = { day: 1 }
  const { hook, asked } = await openList(query)
  query.day = 2
  void hook.reload()
  await settled()
  void hook.refresh()
  await asked[2]!.refuse()
  expect(hook).toMatchObject({ rows: [], state: 'failed' })
})

it.each([
  ['a refusal takes it away', 'refuse', { rows: [], state: 'failed', isStale: false }],
  [
    'without an answer it stays, and says so',
    'fail',
    { rows: [sale('60.00')], state: 'complete', isStale: true },
  ],
] as const)('%s', async (_, end, left) => {
  const { hook, asked } = await openList()
  await asked[0]![end]()
  expect(hook).toMatchObject(left)
})

it.each([
  ['stands at once, and has failed after a refusal', true, 'refuse', ['60.00', 'seen', 'failed']],
  ['is stale without an answer', true, 'fail', ['60.00', 'seen', 'stale']],
  ['that is edited starts with the new answer', false, 'refuse', [undefined, 'loading', 'failed']],
] as const)('a record %s', async (_, isReadOnly, end, states) => {
  const amounts: string[] = []
  const open = () => {
    const record = useRecord(
      () => load(1),
      ({ amount }) => amounts.push(amount),
      { isReadOnly } as { isReadOnly: true },
    )
    return { ...record, load: () => record.load().catch(() => undefined) }
  }
  const { hook, asked } = await openAgain(open, record => record.load(), sale('60.00'))
  const atOnce = [amounts[1], hook.state.value]
  await asked[0]![end]()
  expect([...atOnce, hook.state.value]).toEqual(states)
})

it.each([
  [
    'figures',
    (day: Ref<number>) => useStatistic(list, () => ({ day: day.value })),
    [
      { result: { list: [sale('1')] }, state: 'loading' },
      { result: { list: [sale('2')] }, state: 'loading' },
    ],
  ],
  [
    'options',
    (day: Ref<number>) =>
      useOptions(
        () => day.value,
        async asked => (await list({ day: asked })).result?.list,
      ),
    [
      { list: [sale('1')], state: 'ready' },
      { list: [sale('2')], state: 'loading' },
    ],
  ],
] as const)(
  '%s of a day stand at once when it is chosen again, until the session ends',
  async (_, use, [seen, other]) => {
    const { asked, request } = heldGateway()
    setTransport(request)
    const day = ref(1)
    const [hook] = onPage(() => use(day))
    const choose = async (chosen: number) => {
      day.value = chosen
      await settled()
    }
    await asked[0]!.accept({ list: [sale('1')] })
    await choose(2)
    await asked[1]!.accept({ list: [sale('2')] })
    await choose(1)
    expect(hook).toMatchObject(seen)
    await choose(2)
    await endSession()
    await choose(1)
    expect(hook).toMatchObject(other)
  },
)

it('rows of the company that was left never stand in the next one', async () => {
  const companies = ['601', '602']
  const { hook } = await openAgain(
    () => usePaging(page => list({ ...page }), { isAutomatic: false }),
    paging => {
      useUserInfo().groupId = companies.shift()!
      return paging.loadNext()
    },
    { list: [sale('60.00')], hasNextPage: false },
  )
  expect(hook.rows).toEqual([])
})

it('figures that were seen go when the gateway refuses them now', async () => {
  const { asked, request } = heldGateway()
  setTransport(request)
  const day = ref(1)
  const [figures] = onPage(() => useStatistic(list, () => ({ day: day.value })))
  await asked[0]!.accept({ list: [sale('60.00')] })
  day.value = 2
  await settled()
  day.value = 1
  await settled()
  await asked[2]!.refuse()
  expect(figures).toMatchObject({ result: null, state: 'failed' })
})
