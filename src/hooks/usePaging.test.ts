import { expect, it, vi } from 'vitest'
import type { ApiEnvelope, PageResult } from '@/api/envelope'
import { usePaging, type Page } from './usePaging'

type Row = { id: number }
type Answer = ApiEnvelope<PageResult<Row> | null>

const rowsFrom = (first: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({ id: first + index }))
const page = (list: Row[]): Answer => ({ code: 200, message: '', result: { list } })
const refusal: Answer = { code: 500, message: '服务繁忙', result: null }

/** A gateway that answers when the test says so. */
function slowGateway() {
  const asked: { page: Page; answer: (answer: Answer) => void; fail: () => void }[] = []
  const load = (page: Page) =>
    new Promise<Answer>((resolve, reject) => asked.push({ page, answer: resolve, fail: () => reject('err') }))
  return { asked, load }
}

it('reads page after page until a short one', async () => {
  const load = vi.fn(async ({ pageNum, pageSize }: Page) =>
    page(rowsFrom((pageNum - 1) * pageSize, pageNum === 3 ? 4 : pageSize)),
  )
  const list = usePaging(load)
  for (let turn = 0; turn < 5; turn++) await list.loadNext()
  expect(list.rows.map(({ id }) => id)).toEqual(rowsFrom(0, 24).map(({ id }) => id))
  expect(list.state).toBe('complete')
  expect(load).toHaveBeenCalledTimes(3)
})

it('shows a row once when others have pushed it on to the next page', async () => {
  const list = usePaging(async ({ pageNum }) => page(rowsFrom((pageNum - 1) * 9, 10)))
  await list.loadNext()
  await list.loadNext()
  expect(list.rows).toEqual(rowsFrom(0, 19))
  expect(list.state).toBe('waiting')
})

it('skips no row after one was dropped from an earlier page', async () => {
  let stored = rowsFrom(0, 25)
  const list = usePaging(async ({ pageNum, pageSize }) =>
    page(stored.slice((pageNum - 1) * pageSize, pageNum * pageSize)),
  )
  await list.loadNext()
  stored = stored.filter(({ id }) => id !== 3)
  list.drop(({ id }) => id === 3)
  expect(list.rows).toEqual(stored.slice(0, 9))
  await list.loadNext()
  await list.loadNext()
  expect(list.rows).toEqual(stored)
})

it('shows the newest answer only, and reads totals from no other', async () => {
  const { asked, load } = slowGateway()
  const totals: number[] = []
  const list = usePaging(load, {
    read: result => {
      totals.push(result!.list.length)
      return result!.list
    },
  })
  const first = list.reload()
  const second = list.reload()
  asked[1]!.answer(page(rowsFrom(50, 2)))
  asked[0]!.answer(page(rowsFrom(0, 10)))
  await Promise.all([first, second])
  expect(list.rows).toEqual(rowsFrom(50, 2))
  expect(totals).toEqual([2])
})

it('asks a failed page again, and keeps what was read', async () => {
  const answers = [page(rowsFrom(0, 10)), refusal, 'err', page(rowsFrom(10, 1))]
  const load = vi.fn(async (_page: Page) => {
    const answer = answers.shift()!
    return typeof answer === 'string' ? Promise.reject<Answer>(answer) : answer
  })
  const list = usePaging(load)
  await list.loadNext()
  for (let turn = 0; turn < 2; turn++) {
    await list.loadNext()
    expect([list.state, list.rows.length]).toEqual(['failed', 10])
  }
  await list.loadNext()
  expect([list.state, list.rows.length]).toEqual(['complete', 11])
  expect(load.mock.calls.map(([{ pageNum }]) => pageNum)).toEqual([1, 2, 2, 2])
})

it('refreshes all that was read in one request; a failure keeps the rows, and is told until they are read anew', async () => {
  const { asked, load } = slowGateway()
  const list = usePaging(load)
  const answerNext = (answer: Answer) => asked.shift()!.answer(answer)
  for (const first of [0, 10]) {
    const done = list.loadNext()
    answerNext(page(rowsFrom(first, 10)))
    await done
  }
  const { edition } = list

  const refreshed = list.refresh()
  expect(asked.map(({ page }) => page)).toEqual([{ pageNum: 1, pageSize: 20 }])
  answerNext(page(rowsFrom(5, 13)))
  await refreshed
  expect(list.rows).toEqual(rowsFrom(5, 13))
  expect([list.state, list.edition]).toEqual(['complete', edition])

  for (const [answer, isStale] of [
    [refusal, true],
    [page(rowsFrom(5, 13)), false],
  ] as const) {
    const done = list.refresh()
    answerNext(answer)
    await done
    expect([list.rows.length, list.state, list.isStale]).toEqual([13, 'complete', isStale])
  }
})

it('knows that its rows are those of another query until the new ones come, whoever asks meanwhile', async () => {
  const { asked, load } = slowGateway()
  const list = usePaging(load)
  const first = list.loadNext()
  asked[0]!.answer(page(rowsFrom(0, 3)))
  await first
  expect(list.isOutdated).toBe(false)
  void list.reload()
  expect([list.isOutdated, list.rows.length]).toEqual([true, 3])
  const refreshed = list.refresh()
  asked[2]!.answer(refusal)
  await refreshed
  expect([list.isOutdated, list.rows.length, list.state]).toEqual([true, 0, 'failed'])
})

it('does not leave the rows of another query standing', async () => {
  const answers = [page(rowsFrom(0, 3)), refusal, refusal]
  const list = usePaging(async () => answers.shift()!)
  await list.loadNext()
  await list.reload(true)
  expect(list.rows).toHaveLength(3)
  await list.reload()
  expect([list.rows.length, list.state]).toEqual([0, 'failed'])
})

it.each([
  { rows: 10, hasNextPage: false, state: 'complete' },
  { rows: 4, hasNextPage: true, state: 'waiting' },
])('believes hasNextPage $hasNextPage over a page of $rows rows', async ({ rows, hasNextPage, state }) => {
  const list = usePaging(async () => ({
    code: 200,
    message: '',
    result: { list: rowsFrom(0, rows), hasNextPage },
  }))
  await list.loadNext()
  expect(list.state).toBe(state)
})
