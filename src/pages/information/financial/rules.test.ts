import { expect, it } from 'vitest'
import type { BillRow } from '@/api/erp/bills'
import type { SettledOrder, Settlement } from '@/api/erp/settlement'
import type { Figure } from '@/api/erp/shared'
import { findFault } from '@/utils/checks'
import { collection } from './kinds'
import {
  addBills,
  checksOf,
  describeSplit,
  settle,
  startOver,
  warnOfExcess,
  warnOfRest,
  withSplit,
  type SettlementDraft,
} from './rules'

const line = (originAmount: Figure, settledAmount: Figure, orderId = '7') =>
  ({ orderId, originAmount, settledAmount }) as SettledOrder
const record = (fields: Partial<SettlementDraft>) =>
  ({ ...startOver(true), typed: 'lines', ...fields }) as SettlementDraft

const split = (amount: Figure) => ({
  accountDtos: [{ accountId: 1, accountName: '现金', amount }],
  amountOff: 5,
})
const settled = (draft: Partial<SettlementDraft>) => {
  const after = record({ ...split(0), ...draft })
  settle(after)
  return after
}

const sales = [line(30, 30), line(25, 25, '8')]

it.each<[string, Partial<SettlementDraft>, Figure, Figure[], Figure]>([
  ['exact decimals', { settledOrders: [line(0.1, 0.1), line(0.2, '0.2')] }, 0.3, [0.1, '0.2'], 0.3],
  [
    'more than is due on a line',
    { settledOrders: [line(100, '150'), line(50, '20')] },
    150,
    [100, '20'],
    120,
  ],
  ['an emptied amount', { settledOrders: [line(100, '')] }, 100, [''], 0],
  ['no number on a line', { settledOrders: [line(100, '52,5')] }, 100, ['52,5'], 0],
  [
    'a part as the total',
    { settledOrders: sales, typed: 'total', totalAmount: '50.5' },
    55,
    [30, 20.5],
    '50.5',
  ],
  ['money beyond them', { settledOrders: sales, typed: 'total', totalAmount: '60' }, 55, [30, 25], '60'],
  ['an emptied total', { settledOrders: sales, typed: 'total', totalAmount: '' }, 55, [30, 25], 55],
  [
    'no number as the total',
    { settledOrders: sales, typed: 'total', totalAmount: '52,5' },
    55,
    [30, 25],
    '52,5',
  ],
  ['a saved record', { typed: undefined, settledOrders: [line(100, 15)], totalAmount: 90 }, 100, [15], 90],
  [
    'one with a smaller debt by now',
    { typed: undefined, settledOrders: [line(80, 90)], totalAmount: 90 },
    80,
    [80],
    90,
  ],
])('%s: what is due, settled and changes hands', (_, draft, due, amounts, total) => {
  const { dueAmount, settledOrders, totalAmount } = settled(structuredClone(draft))
  expect([dueAmount, settledOrders.map(({ settledAmount }) => settledAmount), totalAmount]).toEqual([
    due,
    amounts,
    total,
  ])
})

it.each<[string, Partial<SettlementDraft>, number]>([
  ['a total had cut short are due in full again', { typed: 'total', totalAmount: 5 }, 63],
  ['were typed stay', { settledOrders: [line(30, 5), line(25, 0, '8')] }, 13],
])('when the total is emptied, amounts that %s', (_, draft, total) => {
  const before = settled(structuredClone({ settledOrders: sales, ...draft }))
  const settledOrders = [...before.settledOrders, line(8, 8, '9')]
  const after = settled({ ...before, settledOrders, typed: 'lines' })
  expect([before.totalAmount, after.totalAmount]).toEqual([5, 13])
  expect(settled({ ...after, typed: 'total', totalAmount: '' }).totalAmount).toBe(total)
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
  expect(addBills([], bills.slice(0, 1), [line(130, 30)])).toEqual([line(130, 30)])
})

it.each([
  ['300.99', 300, undefined],
  ['1.3', '0.1', '多出￥1.20。'],
  ['80', -50, '多出￥80.00。'],
  ['80', -50, undefined, false],
  ['80', 0, '多出￥80.00。', false],
])('a total of %s against a debt of %s is warned of: %s', (totalAmount, owed, text, isCustomer = true) => {
  const warning = warnOfExcess(collection, record({ partnerName: '陈记', totalAmount, isCustomer }), owed)
  expect(warning?.desc?.slice(0, text?.length)).toBe(text)
})

it.each<[Partial<SettlementDraft>, string | undefined]>([
  [{ settledOrders: sales, totalAmount: 55.014 }, undefined],
  [{ settledOrders: sales, totalAmount: 55.02 }, '收款多于所选单据'],
  [{ totalAmount: 60 }, '未选择结算单据'],
  [{ totalAmount: 60, isOrderRel: false }, undefined],
])('money that pays no document is told: %j', (draft, title) => {
  expect(warnOfRest(collection, record(draft))?.title).toBe(title)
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
