import { expect, it } from 'vitest'
import { timings, toRequest, type Filter } from './documentQuery'
import { spotPurchases } from './purchases'
import { futuresSales } from './sales'

const dates = ['2025-06-01', '2025-06-18']
const confirmed = {
  keyword: '',
  sortFlag: null,
  dates,
  chosen: { stageTypeFlag: [], status: [], customerIds: [] },
}
const panel: Filter = { dates: [], chosen: { stageTypeFlag: [2], status: [10], customerIds: [] } }

it.each([
  [
    'sales',
    'load',
    futuresSales,
    { businessDateStart: dates[0], stageTypeFlag: null, status: [], customerIds: null },
  ],
  [
    'sales',
    'confirm',
    futuresSales,
    { businessDateStart: undefined, stageTypeFlag: 2, status: [10], customerIds: [] },
  ],
  ['purchases', 'load', spotPurchases, { businessDateStart: dates[0], status: [10] }],
  ['purchases', 'confirm', spotPurchases, { businessDateStart: '', status: [10] }],
] as const)('what a list of %s takes from its panel on %s', (_, moment, kind, request) => {
  expect(toRequest(kind, { ...confirmed, ...timings[kind.timing][moment](panel) })).toMatchObject(request)
})
