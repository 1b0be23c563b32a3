import { expect, it } from 'vitest'
import type { FuturesStageRecord, Stage } from '@/api/erp/futures'
import { checkStages, findSupplementOffer, listStages, openStages, recordsUpToTarget } from './stages'

it('only a financed contract is redeemed', () => {
  expect([listStages(false).at(-1), listStages(true).at(-1)]).toEqual([80, 90])
})

it('opens at the last stage reached, with the amounts of the contract', () => {
  const loaded = [
    { stageType: 10, id: 'a', attachmentInfo: [] },
    { stageType: 20, id: 'b', attachmentInfo: [], marginAmount: 500 },
    { stageType: 30, id: 'c', attachmentInfo: [], depositAmount: 7 },
  ] satisfies FuturesStageRecord[]
  const change = openStages(loaded, { depositAmount: '', finalPaymentAmount: '300' })
  expect(change).toMatchObject({ reached: 30, target: 30 })
  expect(recordsUpToTarget({ ...change, target: 20 }).map(({ id }) => id)).toEqual(['a', 'b'])
  expect(recordsUpToTarget({ ...change, target: 50 })).toMatchObject([
    { stageType: 10, attachmentInfo: [] },
    { marginAmount: 500 },
    { id: 'c', depositAmount: null },
    { stageType: 40, shipDate: null, depositAmount: null },
    { stageType: 50, finalPaymentAmount: '300' },
  ])
})

const day = '2025-06-18'
const facts: [Stage, Partial<FuturesStageRecord>][] = [
  [40, { shipDate: day }],
  [60, { arrivalDate: day }],
  [70, { customsClearanceDate: day }],
  [80, { storageDate: day }],
  [80, { storageId: '7', storageName: '天津港东疆冷库' }],
]

it.each<[target: Stage, given: number, fault: string | undefined]>([
  [30, 0, undefined],
  [90, 0, '发货日期未填写'],
  [50, 1, undefined],
  [60, 1, '到港日期未填写'],
  [80, 2, '清关日期未填写'],
  [70, 3, undefined],
  [80, 3, '入库日期未填写'],
  [80, 4, '入库店仓未填写'],
  [90, 5, undefined],
])('stage %i with the first %i facts: %s', (target, given, fault) => {
  const change = { ...openStages([], {}), target }
  for (const [stage, fact] of facts.slice(0, given)) Object.assign(change.records[stage / 10 - 1]!, fact)
  expect(checkStages(change)).toBe(fault)
})

it.each<[Stage, Stage, string | undefined]>([
  [10, 30, undefined],
  [30, 40, '发货'],
  [30, 60, '发货'],
  [40, 60, undefined],
  [10, 70, '清关'],
  [60, 70, '清关'],
  [70, 70, undefined],
  [10, 80, '入库'],
  [70, 90, '入库'],
  [80, 90, undefined],
  [80, 40, undefined],
])('from %i to %i the supplement is offered for %s', (reached, target, step) => {
  expect(findSupplementOffer({ reached, target })?.title).toBe(step && `订单即将“${step}”`)
})
