import { expect, it } from 'vitest'
import { findLabels } from './showFault'

const labels = [
  '',
  '客户类型',
  '类型',
  '出库店仓',
  '供应商',
  '身份证号码',
  '销售数量（kg）',
  '销售单价（￥/kg）',
  '添加商品',
]

it.each([
  ['请选择店仓', ['出库店仓']],
  ['请输入供应商名称', ['供应商']],
  ['请输入正确的身份证号码', ['身份证号码']],
  ['销售单价不可为空', ['销售单价（￥/kg）']],
  ['销售数量或销售单价未填写或为0', ['销售数量（kg）', '销售单价（￥/kg）']],
  ['请选择商品', ['添加商品']],
  // The whole name counts before a part of it.
  ['请选择类型', ['类型']],
  ['请输入正确的数字', []],
  ['库存不足', []],
])('%s is about %j', (reason, found) => expect(findLabels(reason, labels)).toEqual(found))
