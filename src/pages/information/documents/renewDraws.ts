/** What a new document draws on, as it is now: others have bought and sold meanwhile. */
import { isSameId } from '@/api/envelope'
import type { DrawnLine } from '@/api/erp/documents'
import type { FuturesSale } from '@/api/erp/futuresSale'
import * as goods from '@/api/erp/goods'
import * as combinations from '@/api/erp/package'
import * as purchaseOrders from '@/api/erp/purchaseOrder'
import { DrawScenes, purchases, sales, type SourceQuery, type SourceRow } from '@/api/erp/sourceDocuments'
import { accepted } from '@/utils/refusals'
import { isOverdrawn } from '../components/lines'

type Scope = Pick<SourceQuery, 'scenes' | 'customerId' | 'storageId' | 'supplierId'>

interface DrawingDocument extends Partial<Omit<Scope, 'scenes'>> {
  goodsInfo: DrawnLine[]
}

const silent = { isSilent: true }

/** What the warehouse has left of the goods that were there at the start. */
async function readInitialRest({ goodsId, isPackage }: DrawnLine, { storageId }: Scope) {
  const { load } = isPackage ? combinations : goods
  const answer = await accepted<{ initialWeight?: unknown }>(
    load(goodsId, { storageId: storageId ?? undefined }),
    silent,
  )
  return answer && Number(answer.result.initialWeight ?? 0)
}

/** Asked by its number: a product may lie in more documents than one page lists. */
async function readRest({ goodsId }: DrawnLine, { originOrderId, ...row }: SourceRow, scope: Scope) {
  const list = scope.scenes === DrawScenes.salesReturn ? sales : purchases
  const keyword = row.orderNo || row.purchaseOrderNo || row.salesOrderNo
  const answer = await accepted(list({ ...scope, goodsId, keyword, pageNum: 1, pageSize: 100 }), silent)
  return (
    answer && (answer.result.list.find(other => isSameId(other.orderId, originOrderId))?.currentWeight ?? 0)
  )
}

async function renewLine(line: DrawnLine, scope: Scope): Promise<DrawnLine> {
  const renewRow = async (row: SourceRow): Promise<SourceRow> => {
    const rest = await (row.originOrderId ? readRest(line, row, scope) : readInitialRest(line, scope))
    return { ...row, currentWeight: rest ?? row.currentWeight }
  }
  const rows = await Promise.all(line.associatedDocumentDetails.map(renewRow))
  return { ...line, isMore: line.isMore || rows.some(isOverdrawn), associatedDocumentDetails: rows }
}

export const renewDraws =
  (scenes: DrawScenes) =>
  async ({ goodsInfo, customerId, storageId, supplierId }: DrawingDocument) => {
    const scope = { scenes, customerId, storageId, supplierId }
    return { goodsInfo: await Promise.all(goodsInfo.map(line => renewLine(line, scope))) }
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
