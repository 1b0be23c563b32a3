import { expect, it } from 'vitest'
import { checkEntry, toAdjustedPurchase, type Entry } from './changes'

const entry = (isAdd: boolean, changeWeight: string, currentWeight = 100.3): Entry => ({
  goodsId: 1,
  goodsType: 0,
  countryDesc: '巴西',
  purchaseUnitAmount: 52.1,
  currentWeight,
  isAdd,
  changeWeight,
})
const DIGITS = '请输入12位整数，3位小数'

it.each([
  [false, '', undefined],
  [false, '100.300', undefined],
  [false, '100.301', '减少数量不能大于剩余数量'],
  [true, '999999999999.999', undefined],
  [true, '1000000000000', DIGITS],
  [true, '1.2345', DIGITS],
  [true, '-500', DIGITS],
  [false, '-1', DIGITS],
  [true, '1e3', DIGITS],
  [true, '52,5', DIGITS],
  [true, '.', DIGITS],
])('an entry (increase: %s) of "%s" → %s', (isAdd, typed, fault) => {
  expect(checkEntry(entry(isAdd, typed))).toBe(fault)
})

it('the filled entries become lines with exact, signed figures', () => {
  const purchase = { id: 7, supplierName: '北仑港畜产', orderNo: 'JH1' }
  expect(toAdjustedPurchase(purchase, [entry(true, '')])).toBeNull()

  const entries = [entry(false, '0.1'), entry(true, ''), entry(true, '0.2', 0.1), entry(false, '0', 5)]
  expect(toAdjustedPurchase(purchase, entries)).toMatchObject({
    supplierNo: 'JH1',
    originChangeWeight: 105.4,
    afterWeight: 105.5,
    goodDetailVos: [
      {
        id: 7,
        country: '巴西',
        changeWeight: -0.1,
        changeWeightDesc: '0.1',
        afterWeight: 100.2,
        changeGoodsAmount: -5.21,
        changeGoodsAmountDesc: '5.21',
      },
      { changeWeight: 0.2, afterWeight: 0.3, changeGoodsAmount: 10.42 },
      { isAdd: false, changeWeight: 0, afterWeight: 5 },
    ],
  })
})
