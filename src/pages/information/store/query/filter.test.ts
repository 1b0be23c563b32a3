import { expect, it } from 'vitest'
import { emptyFilter, toQuery } from './filter'

it('asks from the first day to the last, and reads an empty choice as all', () => {
  const chosen = { createTime: ['2026-01-05', '2026-03-31'], category: '', warehouse: '7', state: 0 as const }
  expect(toQuery({ ...emptyFilter(), ...chosen })).toMatchObject({
    createTimeStart: '2026-01-05',
    createTimeEnd: '2026-03-31',
    goodsCategorys: [],
    storageIds: ['7'],
    onSale: 0,
  })
})
