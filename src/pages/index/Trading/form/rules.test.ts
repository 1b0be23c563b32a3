import { expect, test } from 'vitest'
import type { OfferSheetRow } from '@/api/erp/offerSheet'
import type { BusinessGoods, BusinessPost, PostDraft } from '@/api/social/business'
import { findFault } from '@/utils/checks'
import { buy, offer } from '../sides'
import { checksOf, draftOf, emptyPost, emptyRow, plantsOf, rowFromSheet } from './rules'

const goods = { ...emptyRow(), ...plantsOf(['SIF 42']), country: 1, goodsName: '牛腩', weight: '27' }
const post = (...rows: Partial<BusinessGoods>[]): PostDraft => ({
  ...emptyPost(offer),
  goodsCategory: 1,
  businessCategory: 2,
  addressProvinceId: '31',
  addressCityId: '3115',
  businessGoodsDTOS: rows.map(row => ({ ...goods, ...row })),
})

test.each<[Partial<BusinessGoods>, string | undefined]>([
  [{ amount: '' }, undefined],
  [{ amount: null }, undefined],
  [{ amount: '9999.99', weight: '.5' }, undefined],
  [{ amount: '0' }, '报价不能小于等于0'],
  [{ amount: '10000', weight: '' }, '报价请输入4位整数，两位小数'],
  [{ amount: '52,5' }, '报价请输入4位整数，两位小数'],
  [{ weight: '' }, '重量不可为空'],
  [{ weight: '-1' }, '重量不能小于等于0'],
  [{ weight: '1.234' }, '重量请输入4位整数，两位小数'],
  [{ goodsName: '  ' }, '不允许只输入空格'],
  [{ goodsName: '', plantNo: [] }, '请选择厂号'],
  [{ country: '6', plantNo: [] }, undefined],
])('a second row with %j: %s', (row, reason) => {
  expect(findFault(checksOf(offer), post({}, row))).toBe(reason)
})

test('a buy request speaks of its own place and price', () => {
  expect(findFault(checksOf(buy), { ...post({}), addressCityId: '' })).toBe('请选择接货地')
  expect(findFault(checksOf(buy), post({ amount: '0' }))).toBe('求购价不能小于等于0')
})

test('a row of the sheet brings only what it has', () => {
  const bare = {
    goodsName: '套餐',
    country: '3',
    plantNo: '',
    guidePrice: 50,
    offerFormGoodsAmount: 5000,
  } as OfferSheetRow
  expect(rowFromSheet(bare)).toMatchObject({
    plantNo: [],
    firstStandard: '',
    amount: '',
    weight: '',
    attachmentDTOS: [],
  })
  expect(
    rowFromSheet({ ...bare, plantNo: 'EST 7', standard: '草饲 去骨', goodsPhotoUrl: '/a.jpg' }),
  ).toMatchObject({
    plantNo: [{ plantNo: 'EST 7' }],
    secondaryStandard: '去骨',
    attachmentDTOS: [{ url: '/a.jpg' }],
  })
})

test('an edit names the post and its goods, each with its own version', () => {
  const record = { id: '1', version: 3, goodId: '7', goodVersion: 5, plantNo: [], attachments: [], tag: [] }
  expect(draftOf(record as unknown as BusinessPost)).toMatchObject({
    id: '1',
    version: 3,
    businessGoodsDTOS: [{ id: '7', version: 5 }],
  })
})
