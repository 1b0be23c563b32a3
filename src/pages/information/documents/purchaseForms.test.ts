/*
 * Checks the form definitions of spot purchases and purchase returns as plain objects, without
 * opening a page. Partial documents are laid over one valid header and run through the field
 * checks, the line derivation, the totals and the question about unpriced goods. What a form would
 * ask the user is replaced by a function that refuses.
 */
import { expect, it, vi } from 'vitest'
import type { PurchaseOrder } from '@/api/erp/purchaseOrder'
import type { PurchaseReturn } from '@/api/erp/purchaseReturn'
import { findFault } from '@/utils/checks'
import { purchaseReturn, spotPurchase } from './purchaseForms'
import { toNewLines } from './rules/purchaseLines'

const product = { goodsId: '1', isPackage: 0 } as const
/**
 * This header passes with `supplierId` null, because the checks demand the supplier's name and not
 * its id.
 */
const head = {
  supplierId: null,
  supplierName: '澳牧源国际食品',
  storageId: '7',
  storageName: '天津港东疆冷库',
  orderDate: '2025-06-18',
  orderBusinessUserId: '20001',
  orderBusinessUserName: '沈国梁',
  orderAmountPayment: '700',
}
const unpriced = { ...product, purchaseWeight: '5', purchaseUnitAmount: null, purchaseGoodsAmount: null }
const DISCOUNT = '整单打折,请输入0-1之间的数字,精确到小数点后2位'
type Case = [Partial<PurchaseOrder>, string | undefined]

// Rows with several faults pin the order of the checks: lines first, then the amount due, then the
// fields, then the containers. '0.' passes since the pattern allows no digits after the point.
it.each<Case>([
  [{}, undefined],
  [{ storageId: 7 as never }, undefined],
  [{ goodsInfo: [], orderAmountPayment: '0', supplierName: null }, '请选择商品'],
  [{ orderAmountPayment: '-0.01', supplierName: null }, '应付金额必须大于0'],
  [{ supplierName: ' ', cntrNo: 'X' }, '请输入供应商'],
  [{ cntrNo: 'MSCU1234567,' }, '格式错误，柜号格式为4位字母加7位数字,多个柜号以英文逗号间隔'],
  ...['0', '0.', '0.75', '1', 0.5].map((orderDiscount): Case => [{ orderDiscount }, undefined]),
  ...['1.0', '.5', '00', '0,5'].map((orderDiscount): Case => [{ orderDiscount }, DISCOUNT]),
])('a spot purchase with %j: %s', (change, fault) => {
  expect(findFault(spotPurchase.checks, { ...head, goodsInfo: [unpriced], ...change })).toBe(fault)
})

// Of the source 100 are left. The posted return already holds 30 of its own, so it may draw up to
// 130; the draft stays at 100.
it.each([
  ['a posted return gets its own draw back', 20, 130],
  ['a draft has drawn nothing', 10, 100],
] as const)('%s', (_, purchaseOrderStatus, limit) => {
  const associatedDocumentDetails = [{ currentWeight: 100, changeWeight: 30 }]
  const line = { ...product, changeWeight: 30, changeUnitAmount: 50, changeGoodsAmount: 1500 }
  const saved: PurchaseReturn = {
    ...head,
    purchaseOrderStatus,
    goodsInfo: [{ ...line, associatedDocumentDetails }],
  }
  expect(purchaseReturn.open!(saved).goodsInfo![0]!.associatedDocumentDetails![0]!.currentWeight).toBe(limit)
})

// Each line is 1234.5 × 38.55 = 47589.975. Rounding both to cents first would give 95179.96.
it('a purchase comes to the sum of its lines, of which none is rounded', () => {
  const line = {
    ...product,
    purchaseWeight: '1234.5',
    purchaseUnitAmount: '38.55',
    purchaseGoodsAmount: null,
  }
  const order = { ...head, goodsInfo: [{ ...line }, { ...line }] }
  spotPurchase.derive(order)
  expect(spotPurchase.totalsOf(order.goodsInfo).orderOriginAmount).toBe('95179.95')
})

it('adds a chosen product once, and knows a combination', () => {
  // The numeric id 1 matches the existing `goodsId` '1', so that product is dropped.
  const chosen = [{ id: 1 }, { id: '2', goodsName: '牛腩' }, { id: '3', packageName: '火锅拼箱' }]
  expect(toNewLines(chosen as never, [product])).toMatchObject([
    { goodsId: '2', isPackage: 0 },
    { goodsId: '3', isPackage: 1 },
  ])
})

const free = { ...unpriced, purchaseUnitAmount: 0 }
const named = { ...unpriced, goodsName: '牛腩' }
const combination = { ...unpriced, packageName: '火锅拼箱' }
// A price of 0 counts as filled in, so of the five lines in the last row four are blank.
it.each([
  ['goods may be free', [free], undefined],
  ['a missing price is asked about', [free, combination], '火锅拼箱没有填写数量或单价'],
  [
    'of many, three are named',
    [combination, named, free, named, named],
    '火锅拼箱、牛腩、牛腩等4种商品没有填写数量或单价',
  ],
])('%s', async (_, goodsInfo, question) => {
  const refuse = vi.fn(async () => false)
  const purchase = { ...head, goodsInfo } as unknown as PurchaseOrder
  expect(await spotPurchase.confirmLines!(purchase, refuse)).toBe(!question)
  const asked = [expect.objectContaining({ desc: expect.stringMatching(`^${question}`) })]
  expect(refuse.mock.calls).toEqual(question ? [asked] : [])
})
