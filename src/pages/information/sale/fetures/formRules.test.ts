import { expect, it } from 'vitest'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import { offerPapers, takeFacts } from './formRules'

it('a futures sale takes from its contracts what it lacks, and keeps what was typed', () => {
  const contracts = ['MNBU1', 'SUDU2'].map(cntrNo => ({ cntrNo, produceDate: '2026-01' }) as FuturesPurchase)
  expect(takeFacts({ cabinetNo: 'TRIU3', produceDate: '' }, contracts)).toMatchObject({
    cabinetNo: 'TRIU3',
    produceDate: '2026-01,2026-01',
  })
  expect(takeFacts({ cabinetNo: null }, contracts).cabinetNo).toBe('MNBU1,SUDU2')
})

it('the papers of a contract are offered to its sale, not put into it', () => {
  const category = (type: number, ...urls: string[]) => ({
    futuresPurchaseOrderAttachmentType: type,
    futuresPurchaseOrderStage: 70,
    attachmentInfo: urls.map(url => ({ url })),
  })
  const contract = { attachmentInfo: [category(4, 'a'), category(5, 'b', 'c')] } as FuturesPurchase
  const sale = { attachmentInfo: [category(4, 'a'), category(5, 'b')] }
  const { papers, names } = offerPapers(sale, [contract])
  expect(names).toBe('检疫证')
  expect(offerPapers({ attachmentInfo: papers }, [contract]).names).toBe('')
})
