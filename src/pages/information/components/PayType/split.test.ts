import { expect, it } from 'vitest'
import type { Figure } from '@/api/erp/shared'
import { checkSplit, takeRemainder } from './split'

const split = (amounts: Figure[], discount: Figure = null) => ({
  list: amounts.map((amount, id) => ({ id, accountName: '', amount })),
  discount,
})
const UNEQUAL = '支付总金额必须等于付款总金额，请修改'

it.each<[Figure[], Figure, Figure, string | undefined]>([
  [['0.1', 0.2, ''], null, '0.3', undefined],
  [[null], '100', '100.000', undefined],
  [['60'], '30', '100', UNEQUAL],
  [['1..5'], null, '0', UNEQUAL],
  [['150', '-50'], null, '100', '金额不能小于0，请修改'],
  [['150'], '-50', '100', '金额不能小于0，请修改'],
])('%j and a discount of %s for a total of %s: %s', (amounts, discount, total, fault) => {
  expect(checkSplit(split(amounts, discount), total, '付款总金额')).toBe(fault)
})

it.each<[Figure[], Figure]>([
  [[null, null], 95],
  [[null, '30.1'], 64.9],
  [['10', '30'], 65],
  [[null, '95'], null],
  [['20', '200'], '20'],
])('of 100 with a discount of 5 and %j, the first account takes %s', (amounts, taken) => {
  expect(takeRemainder(split(amounts, 5), 100, amounts[0]!)).toBe(taken)
})
