import { expect, it } from 'vitest'
import type { GoodsRecord } from '@/api/erp/goods'
import { findFault } from '@/utils/checks'
import { findChecks, isRevalued, splitStandard, toRequest } from './rules'

const beef: GoodsRecord = { goodsName: '牛腱子', goodsCategory: '1', country: '1', plantNo: 'SIF 337' }

it.each<[string, Partial<GoodsRecord>, string | undefined]>([
  ['a complete record', {}, undefined],
  ['a blank name, before all others', { goodsName: ' ', country: null }, '请输入商品名称'],
  ['no plant where there are some', { plantNo: null }, '请输入厂号'],
  ['no plant where none are listed', { plantNo: null, country: 6 }, undefined],
  ['stock without its cost', { initialWeight: '1000' }, '请输入初始成本'],
  ['a cost alone', { initialUnitAmount: '0.125' }, undefined],
  ['the longest figures', { initialWeight: '999999999.125', initialUnitAmount: 0 }, undefined],
  ...['01', '1234567890', '1.2345', '1.', '.5'].map(
    (initialWeight): [string, Partial<GoodsRecord>, string] => [
      `a stock of ${initialWeight}`,
      { initialWeight, initialUnitAmount: '1' },
      '初始库存请输入整数位不大于9位，小数位不大于3位的数',
    ],
  ),
])('checks %s', (_, change, fault) => {
  expect(findFault(findChecks(true, ['SIF 337']), { ...beef, ...change })).toBe(fault)
})

it('wants a number only when the user numbers the goods', () => {
  expect(findFault(findChecks(false, []), beef)).toBe('请输入商品货号或编号')
  expect(findFault(findChecks(false, []), { ...beef, goodsNo: 'A1' })).toBeUndefined()
})

it('compares stock and cost by value', () => {
  const loaded = { ...beef, initialWeight: 1000, initialUnitAmount: null }
  expect(isRevalued({ ...loaded, initialWeight: '1000.0', initialUnitAmount: '' }, loaded)).toBe(false)
  expect(isRevalued({ ...loaded, initialUnitAmount: '1' }, loaded)).toBe(true)
})

it.each([
  ['谷饲 100天', ['谷饲', '100天']],
  ['去骨 -', ['去骨', '-']],
  ['谷饲 150 天', []],
  [null, []],
])('reads the levels of "%s"', (standard, levels) => expect(splitStandard(standard)).toEqual(levels))

it('sends the levels of a long specification without cutting it', () => {
  expect(toRequest({ ...beef, standard: '谷饲 150 天', onSale: true })).toMatchObject({
    type: 0,
    onSale: 1,
    attachmentDtos: [],
    standard: '谷饲 150 天',
    firstStandard: '谷饲',
    secondaryStandard: '150',
  })
})
