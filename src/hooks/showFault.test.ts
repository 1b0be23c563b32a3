import { expect, it } from 'vitest'
import { findLabel } from './showFault'

it.each([
  ['请选择店仓', '出库店仓'],
  ['请输入供应商名称', '供应商'],
  ['请输入正确的身份证号码', '身份证号码'],
  ['重量不可为空', '重量'],
  // The whole name counts before a part of it.
  ['请选择类型', '类型'],
  ['请输入正确的数字', undefined],
  ['库存不足', undefined],
])('%s is about %s', (reason, label) =>
  expect(findLabel(reason, ['', '客户类型', '类型', '出库店仓', '供应商', '身份证号码', '重量'])).toBe(label),
)
