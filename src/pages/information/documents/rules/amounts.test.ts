/*
 * Checks the amount due for each kind of document as a table of decimal strings, with the fees
 * summed first as a form would need them. The results are compared as text, so the number of
 * decimals counts too.
 */
import { expect, it } from 'vitest'
import { computeAmountDue, computeFeeTotal, type AmountKind } from './amounts'

// The first sale: 1000 × 0.7 − 100 − 0.3 = 599.700; a sales return adds the fees instead, giving
// 600.300. Sales round up, so −12.3456 becomes −12.345. A purchase return with discount 0 ignores
// the 12.5 off: 1000 + 30 = 1030.000.
it.each<[AmountKind, string, string | null, string | null, (string | null)[], string | undefined]>([
  ['salesOrder', '1000', '0.7', '100', ['0.1', '0.2'], '599.700'],
  ['salesOrder', '100', null, null, ['0.1', '0.7'], '99.200'],
  ['salesOrder', '1234.5', '', '', [], '1234.500'],
  ['salesOrder', '599.7001', null, null, [], '599.701'],
  ['salesOrder', '0', null, '12.3456', [], '-12.345'],
  ['salesOrder', '1000', '0', null, [], '0.000'],
  ['salesOrder', '1000', '0..7', null, [], undefined],
  ['salesOrder', '1000', null, '1.2.3', [], undefined],
  ['salesReturn', '1000', '0.7', '100', ['0.1', '0.2'], '600.300'],
  ['purchaseOrder', '1000', '0.7', '50', ['30', '20'], '700'],
  ['purchaseOrder', '453.1255', '0', null, [null], '453.1255'],
  ['purchaseOrder', '1000', '0', '50', [], '950'],
  ['salesReturn', '333.3333', '0.3', null, [], '100.000'],
  ['salesReturn', '0', null, '10', ['20'], '10.000'],
  ['purchaseReturn', '1000', null, '12.5', [], '987.500'],
  ['purchaseReturn', '1000', '0', '12.5', ['30'], '1030.000'],
  ['purchaseReturn', '100.0004', '1', null, [], '100.000'],
  ['purchaseReturn', '100.0005', '', null, [], '100.001'],
  ['purchaseReturn', '1000', null, '1..5', [], undefined],
])(
  '%s of %s, discount %s, off %s, fees %j: %s',
  (kind, orderOriginAmount, orderDiscount, orderAmountOff, fees, due) => {
    const totalCost = computeFeeTotal(fees.map(fee => ({ fee })))
    expect(computeAmountDue(kind, { orderOriginAmount, orderDiscount, orderAmountOff, totalCost })).toBe(due)
  },
)
