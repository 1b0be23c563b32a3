import { expect, it } from 'vitest'
import type { BillRow } from '@/api/erp/bills'
import type { SettledOrder, Settlement } from '@/api/erp/settlement'
import type { Figure } from '@/api/erp/shared'
import { findFault } from '@/utils/checks'
import { collection } from './kinds'
import {
  addBills,
  checksOf,
  computeArrears,
  describeSplit,
  startOver,
  warnOfExcess,
  withLines,
  withSplit,
  withTypedTotal,
} from './rules'

const line = (originAmount: Figure, settledAmount: Figure, orderId = '7') =>
  ({ orderId, originAmount, settledAmount }) as SettledOrder
const record = (fields: Partial<Settlement>) => ({ ...startOver(true), ...fields }) as Settlement
const dropped = { accountDtos: [], amountOff: 0 }

it.each([
  ['in exact decimals', [line(0.1, 0.1), line(0.2, '0.2')], 0.3, 0.3],
  ['no more than is due', [line(100, '150'), line(50, '20')], 150, 120],
  ['an emptied amount as 0', [line(100, '')], 100, 0],
  ['no lines as 0', [], 0, 0],
])('lines add up %s, and drop the split', (_, lines, dueAmount, totalAmount) => {
  expect(withLines(lines)).toMatchObject({ dueAmount, totalAmount, ...dropped })
})

it('new documents start fully settled, after those that are there, each once', () => {
  const bills = [
    { orderId: 7, originAmount: 100 },
    { orderId: 8, originAmount: 40.5, isSales: 1 },
  ] as BillRow[]
  expect(addBills([line(100, '30')], bills)).toMatchObject({
    settledOrders: [{ settledAmount: '30' }, { orderId: 8, settledAmount: 40.5, isSales: true }],
    dueAmount: 140.5,
    totalAmount: 70.5,
  })
})

it.each([
  [true, '50', 80, '20'],
  [true, '', 80, '20'],
  [true, '120.5', '120.5', '-20.5'],
  [false, '50', '50', '50'],
])(
  'by document: %s, a typed total of "%s" is %s and leaves %s',
  (isOrderRel, typed, totalAmount, arrears) => {
    const before = record({
      isOrderRel,
      settledOrders: [line(100, 80)],
      dueAmount: 100,
      totalAmount: typed,
      amountOff: 5,
    })
    const after = { ...before, ...withTypedTotal(before) }
    expect([after, computeArrears(after)]).toMatchObject([{ totalAmount, ...dropped }, arrears])
  },
)

it.each([
  ['300', 300, undefined],
  ['0.3', '0.1', '多出￥0.20。'],
  ['80', -50, '多出￥80.00。'],
  ['80', -50, undefined, false],
  ['80', 0, '多出￥80.00。', false],
])('a total of %s against a debt of %s is warned of: %s', (totalAmount, owed, text, isCustomer = true) => {
  const warning = warnOfExcess(collection, record({ partnerName: '陈记', totalAmount, isCustomer }), owed)
  expect(warning?.desc?.slice(0, text?.length)).toBe(text)
})

it('only an advance starts with what is proposed', () => {
  expect(
    [startOver(false, 500), startOver(false, null), startOver(true, 500)].map(
      ({ totalAmount }) => totalAmount,
    ),
  ).toEqual([500, 0, 0])
})

it('a split keeps the accounts that carry an amount', () => {
  const list = [
    { id: 1, accountName: '', amount: '0' },
    { id: 2, accountName: '', amount: '95' },
    { id: 3, accountName: '', amount: null },
  ]
  const split = withSplit({ list, discount: '5' })
  expect(split).toEqual({ accountDtos: [{ accountId: 2, amount: '95' }], amountOff: 5 })
  expect(describeSplit(record(split), { 1: '现金', 2: '微信' })).toBe('微信,优惠')
})

it.each<[Partial<Settlement>, string | undefined]>([
  [{}, '请添加付款方'],
  [{ partnerId: 1, totalAmount: '0.0' }, '请添加收款总金额'],
  [{ partnerId: 1, totalAmount: 5 }, '请添加收款账户'],
  [{ partnerId: 1, totalAmount: 5, amountOff: 5 }, '请添加业务员'],
  [{ partnerId: 1, totalAmount: 5, amountOff: 5, businessUserId: '2' }, undefined],
])('%j lacks %s', (fields, fault) => {
  expect(findFault(checksOf({ word: '收款', partner: '付款方' }), record(fields))).toBe(fault)
})
