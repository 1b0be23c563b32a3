import { expect, it } from 'vitest'
import type { BillRow } from '@/api/erp/bills'
import type { SettledOrder, Settlement } from '@/api/erp/settlement'
import type { Figure } from '@/api/erp/shared'
import { findFault } from '@/utils/checks'
import { collection } from './kinds'
import {
  addBills,
  checksOf,
  deriveTotals,
  describeSplit,
  startOver,
  surplusOf,
  warnOfExcess,
  withSplit,
  type SettlementDraft,
} from './rules'

const line = (originAmount: Figure, settledAmount: Figure, orderId = '7') =>
  ({ orderId, originAmount, settledAmount }) as SettledOrder
const record = (fields: Partial<SettlementDraft>) => ({ ...startOver(true), ...fields }) as SettlementDraft

const split = (amount: Figure) => ({
  accountDtos: [{ accountId: 1, accountName: '现金', amount }],
  amountOff: 5,
})
const settled = (draft: Partial<SettlementDraft>, isTyping = false) => {
  const after = record({ ...split(0), ...draft })
  deriveTotals(after, isTyping)
  return after
}

it.each<[string, SettledOrder[], Partial<SettlementDraft>, Figure, Figure[], Figure]>([
  ['exact decimals', [line(0.1, 0.1), line(0.2, '0.2')], {}, 0.3, [0.1, '0.2'], 0.3],
  ['more than is due on a line', [line(100, '150'), line(50, '20')], {}, 150, [100, '20'], 120],
  ['an emptied amount', [line(100, '')], {}, 100, [''], 0],
  ['a part payment as the total', [line(267_500, 267_500)], { totalAmount: '5000' }, 267_500, [5000], '5000'],
  ['the same for two sales', [line(30, 30), line(25, 25)], { totalAmount: '50.5' }, 55, [30, 20.5], '50.5'],
  ['an emptied total', [line(100, 80)], { totalAmount: '' }, 100, [80], 80],
  ['money beyond the documents', [line(100, 80)], { totalAmount: '120.5' }, 100, [80], '120.5'],
  ['no number as the total', [line(100, 80)], { totalAmount: '52,5' }, 100, [80], '52,5'],
  ['no number on a line', [line(100, '52,5')], {}, 100, ['52,5'], 0],
])('%s: what is due, settled and changes hands', (_, settledOrders, typed, due, amounts, total) => {
  const surplus = 'totalAmount' in typed ? surplusOf({ ...record(typed), settledOrders }) : 0
  const after = settled({ settledOrders, ...typed, surplus })
  expect([
    after.dueAmount,
    after.settledOrders.map(({ settledAmount }) => settledAmount),
    after.totalAmount,
  ]).toEqual([due, amounts, total])
})

it('no other figure changes while one is typed', () => {
  const typing = { settledOrders: [line(100, '150')], surplus: '-148', totalAmount: '2' }
  expect(settled(typing, true)).toMatchObject(typing)
})

it.each([
  ['of this total', 100, 95],
  ['of another total', 80, undefined],
])('a split %s', (_, settledAmount, kept) => {
  const { accountDtos, amountOff } = settled({ settledOrders: [line(100, settledAmount)], ...split(95) })
  expect([accountDtos[0]?.amount, amountOff]).toEqual([kept, kept ? 5 : 0])
})

it('new documents start fully settled, after those that are there, each once', () => {
  const bills = [
    { orderId: 7, originAmount: 100 },
    { orderId: 8, originAmount: 40.5, isSales: 1 },
  ] as BillRow[]
  expect(addBills([line(100, '30')], bills)).toMatchObject([
    { settledAmount: '30' },
    { orderId: 8, settledAmount: 40.5, isSales: true },
  ])
})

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
    { id: 2, accountName: '微信', amount: '95' },
    { id: 3, accountName: '', amount: null },
  ]
  const chosen = withSplit({ list, discount: '5' })
  expect(chosen).toEqual({ accountDtos: [{ accountId: 2, accountName: '微信', amount: '95' }], amountOff: 5 })
  expect(describeSplit(record(chosen))).toBe('微信,优惠')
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
