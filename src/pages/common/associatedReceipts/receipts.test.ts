import { expect, it } from 'vitest'
import { collectDraws, toProduct } from './receipts'

it('hands back what is drawn, and nothing else', () => {
  const rows = [
    { orderId: '1', orderNo: 'JH1', cntrNo: 'MSCU1234567', currentWeight: 500, changeWeight: '120.5' },
    { orderId: '2', orderNo: 'JH2', currentWeight: 500, changeWeight: '0' },
    { orderId: '3', orderNo: 'JH3', currentWeight: 500, changeWeight: '' },
  ]
  const drawn = [{ ...rows[0], originOrderId: '1' }]
  const initial = { orderNo: null, supplierName: '初始库存', changeWeight: 20, currentWeight: 100 }
  expect(collectDraws(rows, { draw: '', weight: 100 })).toEqual(drawn)
  expect(collectDraws(rows, { draw: '20', weight: 100 })).toEqual([...drawn, initial])
  expect(collectDraws([])).toEqual([])
})

it('gives a combination the names of goods', () => {
  const attachmentDtos = [{ url: '/a.jpg' }, { url: '/b.jpg' }]
  const record = { id: '7', packageCategory: 1, country: 1, packageNo: 'ZH01', packageName: '火锅拼箱' }
  expect(toProduct({ ...record, attachmentDtos }, 1, 2)).toMatchObject({
    goodsId: '7',
    goodsName: '火锅拼箱',
    goodsNo: 'ZH01',
    isPackage: 1,
    scenes: 2,
    url: '/a.jpg',
  })
})
