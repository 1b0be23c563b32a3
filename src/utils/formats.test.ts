import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/shell/feedback'
import { _thousandBitSeparator, formateTime, formatMoney, numFixed, numToMyriad, numVerity } from './numbers'
import { showTimePipe } from './showTimePipe'
import { showFigure, showSum } from './figures'
import { vertify } from './vertify'

test.each([
  ['12.345', false],
  ['1234.5', true],
  ['12345', false],
  ['-123', true],
  ['-1234', false],
  ['1.2.3', false],
  ['', true],
  ['12.', true],
  ['3吨', false],
])('%j within four and two digits: %s', (value, passes) => expect(numVerity(value)).toBe(passes))

test.each([
  [numToMyriad(12345), '1.2W'],
  [numToMyriad(99999), '10.0W'],
  [numToMyriad(150_000_000), '1.5亿'],
  [numToMyriad(-20000), '-2.0W'],
  [numToMyriad(0), '0.00'],
  [numToMyriad(''), '--'],
  [numFixed('2.5'), '2.500'],
  [formatMoney(304155), '304,155.00'],
  [formatMoney('-1234.500'), '-1,234.50'],
  [formatMoney('0.125'), '0.125'],
  [formatMoney(null), ''],
  [showSum('6000.000'), '￥6,000.00'],
  [showSum('0.000'), '-'],
  [showSum('1344.419889'), '￥1,344.42'],
  [showFigure('1234567.80'), '1,234,567.80'],
  [showFigure('1,234,567.80'), '1,234,567.80'],
  [showFigure(null), '0'],
  [_thousandBitSeparator(1234567.5), '1,234,567.5'],
  [_thousandBitSeparator('-1234567'), '-1,234,567'],
  [_thousandBitSeparator('1234.5678'), '1,234.5678'],
  [_thousandBitSeparator(999), '999'],
  [_thousandBitSeparator(0), '0'],
  [_thousandBitSeparator(''), ''],
  [formateTime(59), '00:00:59'],
  [formateTime(3660), '01:01:00'],
  [formateTime(3725), '01:02:05'],
  [formateTime(360_000), '100:00:00'],
])('%s', (shown, expected) => expect(shown).toBe(expected))

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 11, 26, 10, 30) }))
afterEach(() => void vi.useRealTimers())

test.each([
  [new Date(2026, 11, 26), '0:00'],
  [new Date(2026, 11, 26, 23, 5), '23:05'],
  [new Date(2026, 11, 25, 23, 59), '昨天 23:59'],
  [new Date(2026, 11, 24, 9, 5), '前天 9:05'],
  [new Date(2026, 11, 20), '星期天 0:00'],
  [new Date(2026, 11, 19, 23, 59), '12月19日 23:59'],
  [new Date(2026, 11, 27), '2026年12月27日 0:00'],
  [new Date(2025, 5, 1, 8), '2025年6月1日 8:00'],
  [new Date(0), ''],
])('%s reads %s', (date, label) => expect(showTimePipe(date.getTime())).toBe(label))

test.each([
  ['   ', false, '不允许只输入空格'],
  [[], false, '请选择商品'],
  ['', false, '请选择商品'],
  [0, true, undefined],
  ['牛腱子', true, undefined],
])('a field holding %j', (name, passes, said) => {
  Object.assign(feedback, { notice: undefined })
  expect(vertify({ name }, [{ prop: 'name', placeholder: '请选择商品' }])).toBe(passes)
  expect(feedback.notice?.title).toBe(said)
})
