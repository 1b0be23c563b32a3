import { expect, it } from 'vitest'
import type { PackageRecord } from '@/api/erp/package'
import { findFault } from '@/utils/checks'
import { findChecks, isRecomposed } from './rules'

const toParts = (shares: (string | number)[]) =>
  shares.map((percent, index) => ({ id: String(index), goodsName: '牛腩', goodsNo: 'SP1', percent }))

const madeOf = (...shares: (string | number)[]): PackageRecord => ({
  packageName: '牛前套餐',
  packageCategory: '1',
  country: '1',
  plantNo: 'SIF 337',
  erpArchivesPackageGoodsDtoList: toParts(shares),
})

it.each<[string, PackageRecord, string | undefined]>([
  ['shares that floats would not add up', madeOf(...Array<string>(10).fill('9.9'), '1'), undefined],
  ['too little', madeOf('60', '30'), '商品比例相加要等于100%'],
  ['no parts', madeOf(), '商品比例相加要等于100%'],
  ['an empty share', madeOf('100', ''), '商品比例不能为0%'],
  ['a negative share', madeOf('-10', '110'), '商品比例不能为0%'],
  ['no plant where there are some', { ...madeOf(100), plantNo: null }, '请输入厂号'],
  ['no plant in the country without plants', { ...madeOf(100), plantNo: null, country: 6 }, undefined],
])('checks %s', (_, record, fault) => expect(findFault(findChecks(true, ['SIF 337']), record)).toBe(fault))

it.each([
  [['60.0', '40'], false],
  [['40', '60'], true],
  [['60', '30', '10'], true],
])('shares %j after 60 and 40 are a change: %s', (shares, isChanged) => {
  expect(isRecomposed({ ...madeOf(...shares), erpArchivesPackageGoodsVos: toParts([60, 40]) })).toBe(
    isChanged,
  )
})
