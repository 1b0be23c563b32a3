import { expect, it } from 'vitest'
import type { DrawnLine } from '@/api/erp/documents'
import type { SalesOrder } from '@/api/erp/salesOrder'
import { findFault } from '@/utils/checks'
import { openLines } from '../components/lines'
import { spotSale } from './salesForms'

const line = { goodsId: '1', isPackage: 0, goodsName: '牛腱子' } as const
const sold: DrawnLine = {
  ...line,
  changeWeight: '150',
  changeUnitAmount: '60',
  changeGoodsAmount: '9000',
  associatedDocumentDetails: [{ changeWeight: '100' }, { changeWeight: '50' }],
}
const order: SalesOrder = {
  customerId: null,
  customerName: '江湾路烤肉店',
  storageId: '7',
  storageName: '天津港东疆冷库',
  goodsInfo: [sold],
  orderDate: '2025-06-18',
  orderBusinessUserId: '20001',
  orderBusinessUserName: '沈国梁',
}
const DISCOUNT = '整单打折,请输入0-1之间的数字,精确到小数点后2位'
const AMOUNT = '销售数量或销售单价未填写或为0'
const CONTAINER = '格式错误，柜号格式为4位字母加7位数字,多个柜号以英文逗号间隔'

it.each<[Partial<SalesOrder>, string | undefined]>([
  [{}, undefined],
  [{ goodsInfo: [] }, undefined],
  [{ customerName: ' ', storageId: null, orderBusinessUserId: null, orderDiscount: '7' }, '请添加客户'],
  [{ storageId: null, orderBusinessUserId: null }, '请选择店仓'],
  [{ orderBusinessUserId: null, goodsInfo: [{ ...sold, changeGoodsAmount: '' }] }, '请选择业务员'],
  [{ goodsInfo: [sold, { ...sold, changeGoodsAmount: '0' }], cntrNo: 'X' }, AMOUNT],
  // The total is still that of the figures before.
  [{ goodsInfo: [{ ...sold, changeUnitAmount: '6.0.' }] }, AMOUNT],
  [{ goodsInfo: [{ ...sold, associatedDocumentDetails: [{ changeWeight: '1-5' }] }] }, AMOUNT],
  [{ cntrNo: 'MSCU1234567,sudu7654321' }, undefined],
  [{ cntrNo: 'MSCU1234567, SUDU7654321', orderDiscount: '7' }, ` SUDU7654321${CONTAINER}`],
  [{ cntrNo: 'MSCU1234567,' }, CONTAINER],
  ...['1', '0.05', '0.75', 0.7, '', null].map((orderDiscount): [Partial<SalesOrder>, undefined] => [
    { orderDiscount },
    undefined,
  ]),
  ...['0', '0.', '0.00', '1.0', '.5', '0.999', '7', '10'].map(
    (orderDiscount): [Partial<SalesOrder>, string] => [{ orderDiscount }, DISCOUNT],
  ),
])('a spot sale with %j: %s', (change, fault) => {
  expect(findFault(spotSale.checks, { ...order, ...change })).toBe(fault)
})

it('a saved sale may draw what is there, which the gateway counts without that sale', () => {
  const associatedDocumentDetails = [{ currentWeight: 70, changeWeight: 30 }]
  const [opened] = openLines([{ ...sold, associatedDocumentDetails }])
  expect(opened!.associatedDocumentDetails).toMatchObject([{ currentWeight: 70 }])
})
