import { expect, it } from 'vitest'
import { chooseHsCode, computeFigures, type CostedContract } from './landedCost'

const worth = (...dollars: (string | null)[]) => ({
  goodsInfo: dollars.map(amount => ({ purchaseWeight: '0.1', foreignCurrencyPurchaseAmount: amount })),
})
const contract: CostedContract = {
  ...worth('50'),
  isExactAmount: 0,
  currentRate: 6.8,
  tariffRate: 12,
  vatRate: 9,
  depositAmount: '100',
  finalPaymentAmount: '300',
  tax: '50.5',
  otherFeeAmount: null,
}
const exact = { isExactAmount: 1 } as const

it.each<[string, Partial<CostedContract>, inForm: number | undefined, inSupplement?: number]>([
  ['tariff on the goods, VAT on both', worth('600', null, '400'), 8301.44],
  ['415.072 is rounded', {}, 415.07],
  ['a half goes up, exactly', { ...worth('1.005'), currentRate: 1, tariffRate: 0, vatRate: '' }, 1.01],
  ['the fee is not taxed', { otherFeeAmount: '100' }, 515.07],
  ['an estimated fee below 0 is none', { otherFeeAmount: '-20' }, 415.07],
  ['without a rate only the fee is left', { currentRate: '', otherFeeAmount: 20 }, 20],
  ['no lines', worth(), 0],
  ['exact amounts replace the estimate', { ...exact, otherFeeAmount: '20' }, 470.5],
  ['a missing amount is 0', { ...exact, tax: null }, 400],
  ['an exact fee below 0 counts in a supplement', { ...exact, otherFeeAmount: '-20' }, 450.5, 430.5],
  ['an unreadable rate is not 0', { tariffRate: '1..2' }, undefined],
  ['nor is it sent while it is hidden', { ...exact, currentRate: '7,1' }, undefined],
])('%s', (_, fields, inForm, inSupplement = inForm) => {
  const changed = { ...contract, ...fields }
  expect(computeFigures(changed)?.orderAmountPayment).toBe(inForm)
  expect(computeFigures(changed, { isSupplement: true })?.orderAmountPayment).toBe(inSupplement)
})

it('sums the weights exactly', () => {
  expect(computeFigures({ ...contract, ...worth('1', '1', '1') })?.orderWeight).toBe('0.3')
})

it.each([
  [[3, 2], '0204420000'],
  [['4', '3'], '0203290090'],
  [[9, 4], '0207142200'],
  [[4, 1], '0202300090'],
  [[9, undefined], '0202300090'],
])('goods of the categories %j are taxed as %s', (categories, code) => {
  expect(chooseHsCode(categories.map(goodsCategory => ({ goodsCategory })))).toBe(code)
})
