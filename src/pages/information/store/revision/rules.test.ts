import { expect, it } from 'vitest'
import type { Adjustment, AdjustmentLine } from '@/api/erp/adjustment'
import { isIncrease, summarizeGoods, toForm, toRequest } from './rules'

const SIXTEEN = '一二三四五六七八九十一二三四五六'

it.each([
  [SIXTEEN, 3, SIXTEEN],
  [`${SIXTEEN}七`, 3, `${SIXTEEN}...等3种商品`],
  [`${SIXTEEN}七`, 1, `${SIXTEEN}...`],
  ['', 0, ''],
])('the goods "%s" of %i kinds read "%s"', (goodsDetail, count, text) => {
  expect(summarizeGoods({ goodsDetail, count })).toBe(text)
})

it.each([
  [{ isAdd: true, changeWeight: '0' }, true],
  [{ changeWeight: '0.5' }, true],
  [{ changeWeight: 0 }, false],
  [{ changeWeight: -12 }, false],
])('the line %o is an increase: %s', (line, expected) => {
  expect(isIncrease(line as AdjustmentLine)).toBe(expected)
})

it('a loaded adjustment goes back with its lines flat and its other fields unchanged', () => {
  const lines = [
    { id: 1, goodsId: 'a' },
    { id: 1, goodsId: 'b' },
    { id: 2, goodsId: 'a' },
  ]
  const kept = { id: '9', version: 3, createdTime: '2025-06-18 12:00:00' }
  const loaded = {
    ...kept,
    orderDetailVos: [{ goodDetailVos: lines.slice(0, 2) }, { goodDetailVos: lines.slice(2) }],
    attachmentList: [{ url: 'count.jpg' }],
  } as Adjustment
  expect(toRequest(toForm(loaded), 20, true)).toEqual({
    ...kept,
    inventoryChangeStatus: 20,
    isModify: 1,
    goodDetailList: lines,
    attachments: [{ url: 'count.jpg' }],
  })
})
