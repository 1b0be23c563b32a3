import { expect, it } from 'vitest'
import { formatBankCard } from './rules'

it.each([
  ['62 2202 123', '6222 0212 3'],
  ['62220212', '6222 0212'],
  ['DE1234567', 'DE1234 567'],
  [null, ''],
])('groups the bank account %j', (typed, shown) => expect(formatBankCard(typed)).toBe(shown))
