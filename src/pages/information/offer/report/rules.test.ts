import { expect, test } from 'vitest'
import type { ReportRow, SalesReport, SalesReportLine } from '@/api/erp/offerReport'
import type { OfferSheetRow } from '@/api/erp/offerSheet'
import { findFault } from '@/utils/checks'
import { findBadField, headingOf, newReport, reportChecks, withTotals } from './rules'

type Typed = [weight: string, price: string]

const line = ([reportNumber, reportAmount]: Typed): SalesReportLine => ({
  id: '1',
  offerFormGoodsAmount: 100,
  reportNumber,
  reportAmount,
})
const report = (lines: Typed[], customerId = 'c1'): SalesReport => ({
  ...newReport([]),
  customerId,
  goodsListDto: lines.map(line),
})

test.each<[SalesReport, string | undefined]>([
  [report([['100', '50']]), undefined],
  [report([]), '提报商品不能为空'],
  [report([['100', '50']], ''), '请选择客户'],
  [report([['100.001', '50']]), '不得大于商品剩余数量'],
  [report([['', '']]), '数量需要大于0'],
  [
    report([
      ['101', '50'],
      ['1', '0'],
    ]),
    '单价需要大于0',
  ],
])('check %#', (typed, reason) => {
  expect(findFault(reportChecks, typed)).toEqual(reason && expect.stringContaining(reason))
})

test('a new report names no price, not even the one that guides the staff', () => {
  const row = { id: '7', goodsName: '牛腱子', guidePrice: 52 } as OfferSheetRow
  expect(newReport([row]).goodsListDto).toEqual([
    expect.objectContaining({ id: '7', goodsName: '牛腱子', reportNumber: '', reportAmount: '' }),
  ])
})

test('each line is rounded, and the report adds them exactly', () => {
  expect(
    withTotals(
      report([
        ['3', '12.3456'],
        ['0.1', '1'],
        ['0.2', '1'],
        ['', ''],
      ]),
    ),
  ).toMatchObject({
    reportNumber: '3.3',
    reportAmount: '37.337',
    goodsListDto: ['37.037', '0.1', '0.2', ''].map(totalReportAmount => ({ totalReportAmount })),
  })
})

test.each<[Typed, string | undefined]>([
  [['12.5', '0'], undefined],
  [['', ''], undefined],
  [['12.', '.5'], 'reportNumber'],
  [['1', '1,5'], 'reportAmount'],
  [['-1', '1'], 'reportNumber'],
])('of %j the bad field is %s', (typed, field) => expect(findBadField(line(typed))).toBe(field))

test.each([
  ['牛腱子', 1, ['牛腱子'], '牛腱子'],
  ['牛腱子,牛腩', 2, [], '牛腱子等2种商品'],
  ['', 0, ['牛腩', '牛腱子'], '牛腩等2种商品'],
  ['', 0, [], '-'],
])('a report on "%s", %i kinds and the lines %j is headed "%s"', (goodsName, goodsCount, names, heading) => {
  const offerGoodsVoList = names.map(name => ({ goodsName: name }))
  expect(headingOf({ goodsName, goodsCount, offerGoodsVoList } as ReportRow)).toBe(heading)
})
