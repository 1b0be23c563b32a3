import { expect, it } from 'vitest'
import type { FuturesPurchase, FuturesPurchaseLine } from '@/api/erp/futuresPurchase'
import { findFault } from '@/utils/checks'
import { contractChecks, supplementChecks } from './checks'

const line = { purchaseWeight: '10', foreignCurrencyUnitPrice: '5' } as FuturesPurchaseLine
const contract = {
  supplierName: '澳牧源国际食品',
  country: '3',
  orderBusinessUserId: '20001',
  goodsInfo: [line],
  isExactAmount: 1,
  depositAmount: '100',
  finalPaymentAmount: 300,
  tax: '26.5',
  orderAmountPayment: 426.5,
} as FuturesPurchase
const unpriced = { goodsInfo: [line, { ...line, foreignCurrencyUnitPrice: null }] }
const LINES = '商品必须填写进货数量和进货单价'
const CONTAINERS = '柜号格式为4位字母加7位为数字'
type Case = [Partial<FuturesPurchase>, string | undefined]

it.each<Case>([
  [{ cntrNo: 'MSCU1234567,tghu7654321' }, undefined],
  [{ supplierName: ' ', country: null }, '请输入供应商'],
  [{ country: null, orderBusinessUserId: null }, '请选择期货来源'],
  [{ orderBusinessUserId: null, cntrNo: 'X' }, '请选择业务员'],
  [{ cntrNo: 'MSC1234567', ...unpriced }, CONTAINERS],
  [{ cntrNo: 'MSCU1234567, TGHU7654321' }, CONTAINERS],
  [{ ...unpriced, orderAmountPayment: 0 }, LINES],
  [{ goodsInfo: [{ ...line, purchaseWeight: '0' }] }, LINES],
  [{ goodsInfo: [], orderAmountPayment: null }, '应付金额不能小于等于0'],
  [{ goodsInfo: [] }, '请选择商品'],
  [{ isExactAmount: 0, currentRate: null }, '请输入实时汇率'],
])('a contract with %j: %s', (fields, fault) => {
  expect(findFault(contractChecks, { ...contract, ...fields })).toBe(fault)
})

it.each<Case>([
  ...['0', 0.5, '999999999.999'].map((depositAmount): Case => [{ depositAmount }, undefined]),
  ...['1000000000', '1.2345', '012', '-1'].map((depositAmount): Case => [
    { depositAmount },
    '"订单定金"请输入整数位不大于9位，小数位不大于3位的数',
  ]),
  [{ finalPaymentAmount: '', tax: null }, '请输入订单尾款'],
  [{ tax: null, ...unpriced }, '请输入税款'],
  [{ paidAmount: 426.5 }, undefined],
  [{ paidAmount: 426.51, ...unpriced }, '应付金额不能小于已付金额 426.51'],
  [unpriced, LINES],
  [{ isExactAmount: 0, tax: null, paidAmount: 500, orderAmountPayment: 0, goodsInfo: [] }, undefined],
])('a supplement with %j: %s', (fields, fault) => {
  expect(findFault(supplementChecks, { ...contract, ...fields })).toBe(fault)
})
