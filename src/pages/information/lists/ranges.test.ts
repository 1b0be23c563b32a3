import { expect, it } from 'vitest'
import { checkAmountRange, checkStockRange } from './ranges'

const incomplete = '金额为区间筛选，请填写完整'
const faultOfMin = '最小值请输入整数位不大于9位，小数位不大于3位的数'
const faultOfMax = '最大值请输入整数位不大于9位，小数位不大于3位的数'

it.each([
  ['', '', undefined, undefined],
  ['5', '', incomplete, incomplete],
  ['', '5', incomplete, incomplete],
  ['9', '10', undefined, undefined],
  ['3', '3', undefined, '最小值不能等于或大于最大值'],
  ['5', '3', '最小值不能大于最大值', '最小值不能等于或大于最大值'],
  ['0', '0.125', undefined, undefined],
  ['00', '1', faultOfMin, undefined],
  ['1', '1.2345', faultOfMax, undefined],
  ['-1', '1', faultOfMin, undefined],
  ['1', '1234567890', faultOfMax, undefined],
  ['1.2.3', '5', faultOfMin, '最小值不能等于或大于最大值'],
])('from "%s" to "%s"', (min, max, amountFault, stockFault) => {
  expect(checkAmountRange('金额', min, max)).toBe(amountFault)
  expect(checkStockRange('金额', min, max)).toBe(stockFault)
})
