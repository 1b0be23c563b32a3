import { describe, expect, it } from 'vitest'
import type { DrawnLine } from '@/api/erp/documents'
import type { SourceRow } from '@/api/erp/sourceDocuments'
import {
  checkDraw,
  checkInitialDraw,
  checkQuantity,
  checkUnitPrice,
  computeLineTotal,
  deriveDrawnLine,
  setDrawLimits,
  sumDraws,
  sumLines,
} from './lines'

const line = (changeWeight: string, changeUnitAmount: string, sources: SourceRow[] = []): DrawnLine => ({
  goodsId: '1',
  isPackage: 0,
  goodsName: '牛腱子',
  changeWeight,
  changeUnitAmount,
  changeGoodsAmount: computeLineTotal({ changeWeight, changeUnitAmount }) ?? '',
  associatedDocumentDetails: sources,
})

describe('lines of a document', () => {
  it.each([
    ['1.25', '12.345', '15.43125'],
    ['10', '33.33333', '333.3333'],
    ['500', '31.25163728', '15625.82'],
    ['1,5', '31.25163728', undefined],
  ])('%s kg at %s make %s', (changeWeight, changeUnitAmount, total) => {
    expect(computeLineTotal({ changeWeight, changeUnitAmount })).toBe(total)
  })

  it('adds up exactly', () => {
    const lines = [line('3.5', '12.35'), line('0.2', '0.1'), line('', '40')]
    expect(sumLines(lines)).toEqual({ orderWeight: '3.7', orderOriginAmount: '43.245' })
    expect(sumLines([])).toEqual({ orderWeight: '0', orderOriginAmount: '0' })
    expect(sumDraws([{ changeWeight: '0.1' }, { changeWeight: 0.2 }, { changeWeight: '' }])).toBe('0.3')
  })

  it.each([
    [
      'a colleague’s weight beside my price',
      { changeUnitAmount: '60', changeGoodsAmount: '6000' },
      '80',
      '4800',
    ],
    ['no price yet', { changeUnitAmount: '', changeGoodsAmount: '6000' }, '80', ''],
    ['a price half typed', { changeUnitAmount: '6.0.', changeGoodsAmount: '6000' }, '80', '6000'],
  ])('a line comes to what stands in it: %s', (_, typed, changeWeight, changeGoodsAmount) => {
    const drawn = { ...line('100', '50', [{ changeWeight: 50 }, { changeWeight: '30' }]), ...typed }
    deriveDrawnLine(drawn)
    expect(drawn).toMatchObject({ changeWeight, changeGoodsAmount })
  })

  it.each([
    [checkDraw('9', 10), undefined],
    [checkDraw('10', 10), undefined],
    [checkDraw('10.001', '10'), '调用库存不能大于剩余库存'],
    [checkDraw('10.001', 10, 3), '调用库存不能大于销售数量'],
    [checkDraw('-1', 10), '调用库存需大于0kg'],
    [checkDraw('0', 10), undefined],
    [checkInitialDraw('120', 100), '初始调用库存不能大于初始库存'],
    [checkInitialDraw('-1', 100), '初始调用库存不能小于0kg'],
    [checkQuantity('120', 100), '销售数量不能大于剩余数量'],
    [checkQuantity('120'), undefined],
    [checkQuantity('-0.5'), '数量不能小于0kg'],
    [checkUnitPrice('-0.5'), '单价不能小于0'],
    [checkUnitPrice(''), undefined],
  ])('a typed figure is refused with its reason: %s', (reason, expected) => expect(reason).toBe(expected))

  it.each([
    ['a saved return', { currentWeight: 70, changeWeight: 30 }, true, 100],
    ['a new return', { currentWeight: 70, changeWeight: 30 }, false, 70],
    ['lines of a purchase, without its stock', { changeWeight: 30 }, false, 30],
    ['a saved return, without the stock', { currentWeight: null, changeWeight: 30 }, true, 30],
  ])('sets the limit of a draw for %s', (_, source, hasDrawn, limit) => {
    const lines = [line('30', '1', [source])]
    setDrawLimits(lines, hasDrawn)
    expect(lines[0]?.associatedDocumentDetails?.[0]?.currentWeight).toBe(limit)
  })
})
