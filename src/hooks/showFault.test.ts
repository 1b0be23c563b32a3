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
  '牛腱',
  '牛腱子',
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
  // What the gateway no longer has, or has too little of.
  ['店仓“外高桥”不存在或已被删除', ['出库店仓']],
  ['商品“牛腱子”不存在或已被删除', ['牛腱子']],
  ['JH20260101中“牛腱子”库存不足，剩余0kg', ['牛腱子']],
  ['请输入正确的数字', []],
  ['库存不足', []],
])('%s is about %j', (reason, found) => expect(findLabels(reason, labels)).toEqual(found))
