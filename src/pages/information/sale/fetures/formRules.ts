import type { BillRow } from '@/api/erp/bills'
import type { ProductLine } from '@/api/erp/documents'
import type { AttachmentCategory } from '@/api/erp/futures'
import type { FuturesPurchase } from '@/api/erp/futuresPurchase'
import type { FuturesSale } from '@/api/erp/futuresSale'
import { addPapers } from '../../components/papers'

const join = <Row extends object>(rows: Row[], field: keyof Row) =>
  rows
    .map(row => row[field])
    .filter(Boolean)
    .join(',')

/** What the purchases say of the goods on their way. */
export const joinFacts = (purchases: { cntrNo?: string | null; produceDate?: string | null }[]) => ({
  cabinetNo: join(purchases, 'cntrNo'),
  produceDate: join(purchases, 'produceDate'),
})

/** What a futures sale takes from the purchases that it sells from; quantities and prices are still to be typed. */
export const linkPurchases = (bills: BillRow[], lines: ProductLine[]): Partial<FuturesSale> => ({
  purchaseOrderId: join(bills, 'orderId'),
  purchaseOrderNo: join(bills, 'orderNo'),
  ...joinFacts(bills),
  goodsInfo: lines.map(line => ({
    ...line,
    changeWeight: '',
    changeUnitAmount: '',
    changeGoodsAmount: '',
    associatedDocumentDetails: [],
  })),
})

/** What the contracts tell by now, where the sale has nothing yet. */
export function takeFacts(
  { cabinetNo, produceDate }: Partial<FuturesSale>,
  contracts: FuturesPurchase[],
): Partial<FuturesSale> {
  const facts = joinFacts(contracts)
  return { cabinetNo: cabinetNo || facts.cabinetNo, produceDate: produceDate || facts.produceDate }
}

/** The sale's papers with those of its contracts that it lacks, and the names of what came in. */
export function offerPapers({ attachmentInfo = [] }: Partial<FuturesSale>, contracts: FuturesPurchase[]) {
  const papers = addPapers(
    attachmentInfo,
    contracts.flatMap(contract => contract.attachmentInfo ?? []),
  )
  const countIn = (list: AttachmentCategory[], type: number) =>
    list.find(other => other.futuresPurchaseOrderAttachmentType === type)?.attachmentInfo.length ?? 0
  const names = papers
    .filter(
      ({ futuresPurchaseOrderAttachmentType: type }) => countIn(papers, type) > countIn(attachmentInfo, type),
    )
    .map(({ name }) => name)
  return { papers, names: names.join('、') }
}
