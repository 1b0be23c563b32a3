import { expect, it } from 'vitest'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import { takeFacts } from './formRules'

it('a futures sale takes from its contracts what it lacks, and keeps what was typed', () => {
  const contracts = ['MNBU1', 'SUDU2'].map(cntrNo => ({ cntrNo, produceDate: '2026-01' }) as FuturesPurchase)
  expect(takeFacts({ cabinetNo: 'TRIU3', produceDate: '' }, contracts)).toMatchObject({
    cabinetNo: 'TRIU3',
    produceDate: '2026-01,2026-01',
  })
  expect(takeFacts({ cabinetNo: null }, contracts).cabinetNo).toBe('MNBU1,SUDU2')
})
