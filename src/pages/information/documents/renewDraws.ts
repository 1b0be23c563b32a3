/** What a new document draws on, as it is now: others have bought and sold meanwhile. */
import { isSameId } from '@/api/envelope'
import type { DrawnLine } from '@/api/erp/documents'
import type { FuturesSale } from '@/api/erp/futuresSale'
import * as purchaseOrders from '@/api/erp/purchaseOrder'
import { DrawScenes, purchases, sales, type SourceQuery, type SourceRow } from '@/api/erp/sourceDocuments'
import { accepted } from '@/utils/refusals'
import { isOverdrawn } from '../components/lines'

interface DrawingDocument extends Partial<Pick<SourceQuery, 'customerId' | 'storageId' | 'supplierId'>> {
  goodsInfo: DrawnLine[]
}

const silent = { isSilent: true }

async function renewLine(line: DrawnLine, query: Omit<SourceQuery, 'goodsId'>): Promise<DrawnLine> {
  const list = query.scenes === DrawScenes.salesReturn ? sales : purchases
  const answer = await accepted(list({ ...query, goodsId: line.goodsId, pageNum: 1, pageSize: 100 }), silent)
  if (!answer) return line
  const { list: found, total, hasNextPage } = answer.result
  const isWhole = hasNextPage === false || found.length === total
  const renewRow = (row: SourceRow): SourceRow => {
    // What was there at the start is no document.
    if (!row.originOrderId) return row
    const source = found.find(({ orderId }) => isSameId(orderId, row.originOrderId))
    return { ...row, currentWeight: source?.currentWeight ?? (isWhole ? 0 : row.currentWeight) }
  }
  const rows = line.associatedDocumentDetails.map(renewRow)
  return { ...line, isMore: line.isMore || rows.some(isOverdrawn), associatedDocumentDetails: rows }
}

export const renewDraws =
  (scenes: DrawScenes) =>
  async ({ goodsInfo, customerId, storageId, supplierId }: DrawingDocument) => {
    const query = { scenes, customerId, storageId, supplierId }
    return { goodsInfo: await Promise.all(goodsInfo.map(line => renewLine(line, query))) }
  }

/** For a sale of goods at sea: what its contracts have left. */
export async function renewRests({ purchaseOrderId, goodsInfo }: FuturesSale) {
  const ids = (purchaseOrderId ?? '').split(',').filter(Boolean)
  const answers = await Promise.all(ids.map(id => accepted(purchaseOrders.load(id), silent)))
  const offered = answers.flatMap(answer => answer?.result.goodsInfo ?? [])
  const restOf = ({ goodsId, orderId }: DrawnLine) =>
    offered.find(line => isSameId(line.goodsId, goodsId) && isSameId(line.orderId, orderId))?.remainingWeight
  const renewed = goodsInfo.map(line => ({ ...line, remainingWeight: restOf(line) ?? line.remainingWeight }))
  return { goodsInfo: renewed }
}
