import { expect, it } from 'vitest'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import type { PurchaseOrder } from '@/api/erp/purchaseOrder'
import type { SalesOrder } from '@/api/erp/salesOrder'
import { deriveDrawnLine } from '../../components/lines'
import { returnPurchase, returnSale, returnSpotPurchase } from './returns'

const order = { id: '9', orderNo: 'NO9', memo: '周五前送到', feeDetailInfo: [{ feeType: '装卸费', fee: 45 }] }

it.each([
  ['is what is left times its price', { remainingWeight: 40, purchaseUnitAmount: 52.5 }, 52.5, '2100'],
  ['is nothing where nothing is left', { remainingWeight: 0, purchaseUnitAmount: 52.5 }, 52.5, '0'],
  ['never takes dollars for yuan', { remainingWeight: 40, foreignCurrencyUnitPrice: 6.1 }, '', ''],
])('the amount of a returned purchase %s', (_, line, changeUnitAmount, changeGoodsAmount) => {
  const goodsInfo = [{ purchaseWeight: 100, finalPurchaseGoodsAmount: 5250, ...line }]
  const left = line.remainingWeight
  const lines = returnPurchase({ ...order, goodsInfo } as unknown as FuturesPurchase).goodsInfo!
  lines.forEach(deriveDrawnLine)
  expect(lines).toMatchObject([
    {
      changeUnitAmount,
      changeGoodsAmount,
      associatedDocumentDetails: [{ originOrderId: '9', changeWeight: left, currentWeight: left }],
    },
  ])
})

it('a returned sale draws on the sale, not on its purchases, and leaves number, fees and memo behind', () => {
  const goodsInfo = [
    { changeWeight: 30, orderId: '9', associatedDocumentDetails: [{ purchaseOrderId: '4' }] },
  ]
  const fields = returnSale({ ...order, orderDiscount: 0.9, orderAmountOff: 50, goodsInfo } as SalesOrder)
  expect(fields).toMatchObject({
    orderDiscount: 0.9,
    orderAmountOff: 50,
    goodsInfo: [{ associatedDocumentDetails: [{ originOrderId: '9', orderNo: 'NO9', currentWeight: 30 }] }],
  })
  for (const field of ['orderNo', 'memo', 'feeDetailInfo']) expect(fields).not.toHaveProperty(field)
})

it('a returned purchase is claimed back at what was paid, not at the price before its discount', () => {
  const purchase = { ...order, orderDiscount: 0.9, orderAmountOff: 50, goodsInfo: [] }
  expect(returnSpotPurchase(purchase as unknown as PurchaseOrder)).toMatchObject({
    orderDiscount: 0.9,
    orderAmountOff: 50,
  })
})
