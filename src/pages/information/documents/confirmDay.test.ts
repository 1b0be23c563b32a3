import { expect, it, vi } from 'vitest'
import { confirmDay } from './confirmDay'

it.each([
  ['a draft of this month keeps its day unasked', '2026-03-01', undefined, true, '2026-03-01'],
  ['one of last month keeps it when the user says so', '2026-02-28', false, true, '2026-02-28'],
  ['or becomes today’s', '2026-02-28', true, true, '2026-03-02'],
  ['one of last December is none of this year', '2025-12-31', true, true, '2026-03-02'],
  ['and is not posted when he closes the question', '2026-02-28', undefined, false, '2026-02-28'],
])('%s', async (_, orderDate, answer, isPosted, day) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 2, 7, 30) })
  const draft = { orderDate }
  expect([await confirmDay(draft, 'orderDate', async () => answer), draft.orderDate]).toEqual([isPosted, day])
})
