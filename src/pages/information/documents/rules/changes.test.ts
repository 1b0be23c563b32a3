/*
 * Checks which differences between two states of a document count as a change by the user. Each
 * row lays one change over the same base document and compares the fingerprints of both.
 */
import { expect, it } from 'vitest'
import { fingerprint } from './changes'

const line = { goodsId: '1', changeUnitAmount: '', associatedDocumentDetails: [{ changeWeight: 30 }] }
const document = { memo: '', customerId: null, orderDate: '2025-06-18', feeInfo: [], goodsInfo: [line] }

// Entries of the user count, such as remarks, prices, draws and fees. Derived sums, display flags
// and fields set while saving do not, and null equals an empty remark.
it.each<[string, object, boolean]>([
  ['a typed remark', { memo: '周五前送到' }, true],
  ['a removed line', { goodsInfo: [] }, true],
  ['a price', { goodsInfo: [{ ...line, changeUnitAmount: '60' }] }, true],
  ['a draw', { goodsInfo: [{ ...line, associatedDocumentDetails: [{ changeWeight: '31' }] }] }, true],
  ['a fee', { feeInfo: [{ feeType: '装卸费', fee: '45' }] }, true],
  ['a remark that was taken back', { memo: null }, false],
  ['sums', { orderWeight: '30', orderOriginAmount: '0', orderAmountInfund: '0.000', totalCost: 0 }, false],
  ['an unfolded line', { goodsInfo: [{ ...line, isMore: true, detailInfo: [] }] }, false],
  ['an earlier try to save', { scenes: 2, confirmTheSameNameFlag: true }, false],
])('%s', (_, change, isChange) => {
  expect(fingerprint({ ...document, ...change }) !== fingerprint(document)).toBe(isChange)
})
