import { expect, test } from 'vitest'
import type { EditRow } from '@/api/erp/offerSheet'
import { mergeChanges } from '@/utils/merge'
import { deriveRemoved, findLookAlikes, findSheetFault, toAddedRow, totalsOf, type SheetDraft } from './rules'

const row = (fields: Partial<EditRow> = {}): EditRow => ({
  id: '1',
  goodsId: 'g1',
  goodsType: 0,
  goodsName: '牛腩',
  country: 1,
  guidePrice: 50,
  offerFormGoodsAmount: 100,
  ...fields,
})

test.each<[Partial<EditRow>[], string | undefined]>([
  [[{}], undefined],
  [[{ offerFormGoodsAmount: -20 }], '数量'],
  [[{ guidePrice: '5,5' }], '指导价'],
  [[{ offerFormGoodsAmount: '' }, { guidePrice: '0' }], '指导价'],
  [[{ guidePrice: null }, { offerFormGoodsAmount: '' }], '数量'],
])('the last failed check of %j names %s', (rows, word) => {
  expect(findSheetFault(rows.map(row))).toEqual(word && expect.stringContaining(word))
})

test('totals are exact, and missing while a field holds no number', () => {
  const rows = [
    row({ guidePrice: '12.3455', offerFormGoodsAmount: '1' }),
    row({ guidePrice: '', offerFormGoodsAmount: 0.2 }),
  ]
  expect(totalsOf(rows)).toEqual({ amount: '12.346', weight: '1.2' })
  expect(totalsOf([row({ guidePrice: '1..5' })])).toEqual({ amount: undefined, weight: '100' })
})

test('look-alikes are other goods with the same looks, named once', () => {
  expect(findLookAlikes([row(), row({ id: '2' }), row({ goodsId: 'g2', plantNo: 'SIF 42' })])).toEqual([])
  const rows = [row({ standard: null }), row({ id: '2', goodsId: 'g2', standard: '', country: '1' })]
  expect(findLookAlikes(rows)).toEqual([rows[0]])
})

test('a record without a goods number is a combination', () => {
  expect(toAddedRow({ id: 'p1', packageName: '牛前套餐', currentWeight: 30 })).toMatchObject({
    id: '',
    goodsId: 'p1',
    goodsType: 1,
    goodsName: '牛前套餐',
    guidePrice: '',
    offerFormGoodsAmount: 30,
  })
})

test('a removed row goes, also when a colleague has changed its price', () => {
  const rows = (first: EditRow[]): SheetDraft => ({
    offerId: '1',
    version: 1,
    dto: [...first, row({ id: '2', goodsId: 'g2' })],
    ids: [],
    savedIds: ['1', '2'],
  })
  const sheet = mergeChanges(rows([row()]), rows([]), rows([row({ guidePrice: 55 })]))
  deriveRemoved(sheet)
  expect(sheet.ids).toEqual(['1'])
})
