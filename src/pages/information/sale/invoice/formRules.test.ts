import { expect, it } from 'vitest'
import type { DrawnLine } from '@/api/erp/documents'
import { followSources } from './formRules'

const lineFrom = (cntrNo?: string) => ({ associatedDocumentDetails: [{ cntrNo }] }) as DrawnLine
const [first, second] = ['MSCU1234567', 'SUDU7654321']

it.each([
  ['nothing typed yet', '', undefined, `${first},${second}`],
  ['numbers of earlier sources', first, first, `${first},${second}`],
  ['numbers of the user’s own', 'TRIU1111111', first, 'TRIU1111111'],
  ['the field emptied, with the same sources', '', `${first},${second}`, ''],
])('%s', (_, cntrNo, sourceContainers, expected) => {
  const sale = { cntrNo, sourceContainers, goodsInfo: [first, second, first, undefined].map(lineFrom) }
  followSources(sale)
  expect(sale.cntrNo).toBe(expected)
})
