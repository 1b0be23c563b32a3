import { describe, expect, it } from 'vitest'
import { isEqual, isGreater, isLess, multiply, roundUp, subtract, sum } from './decimal'

describe('exact decimals', () => {
  it.each([
    [sum(['0.1', '0.2']), '0.3'],
    [sum([0.1, 0.7, null, '', undefined, ' ']), '0.8'],
    [sum([]), '0'],
    [subtract('1000', '0.1', 0.2), '999.7'],
    [multiply('3.5', '12.35'), '43.225'],
    [multiply('5', ''), '0'],
    // Twelve characters each: 24 digits that must all be there.
    [multiply('99999999999.9', '99999999999.9'), '9999999999980000000000.01'],
    [multiply('0.0000000001', '0.0000000001'), '0.00000000000000000001'],
    [sum(['.5', '5.']), '5.5'],
  ])('gives %s', (result, expected) => expect(result).toBe(expected))

  it.each(['1.2.3', '-', 'abc', '1e5', '0x1F', 'Infinity', '1,000'])('has no result for %s', text => {
    expect([sum(['1', text]), multiply(text, '0'), subtract('1', text), roundUp(text)]).toEqual(
      Array(4).fill(undefined),
    )
    expect([isGreater(text, 0), isLess(text, 0), isEqual(text, 0)]).toEqual([false, false, false])
  })

  it.each([
    ['1200', '1200.000'],
    ['1199.9991', '1200.000'],
    ['5.0001', '5.001'],
    ['599.7', '599.700'],
    ['-2.3456', '-2.345'],
    ['-0.0001', '0.000'],
    ['', '0.000'],
  ])('rounds %s up to %s', (value, expected) => expect(roundUp(value)).toBe(expected))

  it('compares values, not texts', () => {
    expect([isGreater('9', '10'), isGreater('10', '9'), isLess('', '0.001'), isEqual('1.50', 1.5)]).toEqual([
      false,
      true,
      true,
      true,
    ])
  })
})
