import { expect, it } from 'vitest'
import { accountIconOf } from '../statement/accountIcon'
import { joinNames, keepNames } from './filters'

it('a filter names two of what is chosen', () => {
  expect([[], ['甲'], ['甲', '乙'], ['甲', '乙', '丙']].map(joinNames)).toEqual([
    '',
    '甲',
    '甲、乙',
    '甲、乙等',
  ])
})

it('what stayed ticked out of sight keeps its name', () => {
  const before = [
    { id: '1', name: '甲' },
    { id: '2', name: '乙' },
  ]
  expect(keepNames([{ id: '3', name: '丙' }, { id: '2' }], before).map(({ name }) => name)).toEqual([
    '丙',
    '乙',
  ])
})

it.each([
  ['现金', 'cash'],
  ['支付宝', 'aili'],
  ['工商银行基本户', 'bank'],
  ['备用现金', undefined],
])('the picture of the account %s', (name, picture) => {
  expect(accountIconOf(name)).toBe(picture && `/static/icon/balance/${picture}.png`)
})
